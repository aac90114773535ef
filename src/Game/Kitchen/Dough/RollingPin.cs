using Corvel.QZB;

namespace Corvel;

/// <summary>Rolled up and down between two heights, one way at a time.</summary>
public class RollingPin : ApplianceTool
{
    const float Up = 1, Down = -1, MovingCheckIntervalTime = 0.2f, StandsStill = 0.1f;

    [Authored] BakingTouchableObject? _touchReceiver;
    [Authored] float _maxHeight = 150, _minHeight = -150;
    [Authored] DirectionalArrowHint? _hint;
    [Authored] AudioLoop _audioLoop = new();
    float _direction = Up, _lastYPosition, _time, _lastYTouchInterval;

    float Height => _touchReceiver == null ? 0 : _touchReceiver!.Transform.Position.Y;
    void SetVisualPosition(float y) { if (_touchReceiver != null) _touchReceiver!.Transform.Position = _touchReceiver.Transform.Position.WithY(y); }
    void Activate(bool active) { if (_touchReceiver != null) _touchReceiver!.IsActive = active; }

    protected override void OnWake() => _lastYPosition = Height;
    protected override void OnStart()
    {
        base.OnStart();
        if (_touchReceiver == null) return;
        _touchReceiver!.IsDraggable = false; // only a stroke in the right direction moves it
        _touchReceiver.RegisterObserver(this);
    }
    protected override void OnDestroyed()
    {
        _audioLoop.Stop();
        base.OnDestroyed();
    }

    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        _lastYPosition = Height; // it slid in from elsewhere
        Activate(true);
        ResumeHint();
    }
    public void DisableInteraction()
    {
        Activate(false);
        StopHints();
    }
    public void StopHints() { if (_hint != null) _hint!.Hide(); }
    public void ResumeHint() { if (_hint != null && _touchReceiver is { IsDestroyed: false, IsActive: true }) _hint!.Show(); }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not BakingTouchableObject pin || argument is not TouchableComponentState phase) return;
        if (phase == TouchableComponentState.TouchBegan) OnTouchBegin();
        else if (phase == TouchableComponentState.TouchMoved) OnTouchMoved(pin.LastTouchWorldPosition.Y);
        else if (phase == TouchableComponentState.TouchEnded) OnTouchEnd();
    }

    public void OnTouchBegin() => StopHints();
    public void OnTouchMoved(float touchY)
    {
        if ((touchY - _lastYPosition) * _direction > 0)
        {
            Roll(touchY);
            _audioLoop.PLay(Owner.Name);
        }
        else SetVisualPosition(_lastYPosition);
    }
    public void OnTouchEnd()
    {
        if (!MarkedAsHiding) ResumeHint();
        _audioLoop.Stop();
    }

    public void Roll(float touchY)
    {
        float was = _direction, limit = was > 0 ? _maxHeight : _minHeight;
        bool isAtLimit = was * (touchY - limit) >= 0;
        if (isAtLimit)
        {
            _direction = was > 0 ? Down : Up;
            if (_hint != null) _hint!.ReverseDirection();
        }
        SetVisualPosition(_lastYPosition = isAtLimit ? limit : touchY);
        RollingPinRollEvent.Send(_lastYPosition, isAtLimit ? RollingPinRollEvent.eState.ReachedLimit : RollingPinRollEvent.eState.Rolling, was > 0 ? RollingPinRollEvent.eDirection.Up : RollingPinRollEvent.eDirection.Down);
    }

    /// <summary>A finger that holds still makes no sound.</summary>
    protected override void OnFrame()
    {
        if ((_time -= Time.Delta) > 0) return;
        if (MathF.Abs(Height - _lastYTouchInterval) < StandsStill) _audioLoop.Stop();
        (_time, _lastYTouchInterval) = (Time.Delta + MovingCheckIntervalTime, Height);
    }
}

/// <summary>The grain of the wood turns as the pin moves.</summary>
public class MaskedTextureRolling : Component
{
    static readonly int s_maskCenter = Shaders.Property("_MaskCenter");

    [Authored] Transform? _maskAnchor;
    [Authored] Renderer? _maskedRenderer;
    [Authored] float _textureRollingCoefficiant;
    Material? _maskedMaterial;
    float _textureXOffset;

    protected override void OnWake()
    {
        _maskedMaterial = _maskedRenderer?.OwnMaterial;
        _textureXOffset = _maskedMaterial?.MainOffset.X ?? 0;
    }
    protected override void OnLateFrame()
    {
        if (_maskedMaterial is null || _maskAnchor == null) return;
        var at = _maskAnchor!.Position;
        _maskedMaterial.SetVector(s_maskCenter, new Vector4(at.X, at.Y, at.Z, 0));
        _maskedMaterial.MainOffset = new Vector2(_textureXOffset, at.Y * _textureRollingCoefficiant);
    }
}
