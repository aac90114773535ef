/*
 * Moves a rolling pin with the finger between two heights, and turns its wood grain to match.
 * OnTouchMoved lets only movement in the current direction through to Roll, which clamps it, turns
 * the direction round at a limit and sends RollingPinRollEvent. MaskedTextureRolling works apart
 * from this: it reads its anchor's position every late frame and writes it into the material.
 */
using Corvel.QZB;

namespace Corvel;

/// <summary>Rolled up and down between two heights, one way at a time.</summary>
public class RollingPin : ToAndFroTool
{
    const float Up = 1;
    const float Down = -1;

    [Authored]
    float _maxHeight = 150;

    [Authored]
    float _minHeight = -150;

    float _direction = Up;
    float _lastYPosition;

    protected override float Along(Vector3 place) => place.Y;

    void SetVisualPosition(float y)
    {
        if (_touchReceiver != null)
            _touchReceiver.Transform.Position = _touchReceiver.Transform.Position.WithY(y);
    }

    protected override void OnWake() => _lastYPosition = Place;

    public override void OnItemDisplayed()
    {
        _lastYPosition = Place; // it slid in from elsewhere
        base.OnItemDisplayed();
    }

    public override void OnTouchMoved(float touchY)
    {
        // The product is positive only for movement the allowed way. Going up from 100, a touch at
        // 120 gives 20 and rolls; one at 80 gives -20 and the pin is put back at 100.
        if ((touchY - _lastYPosition) * _direction > 0)
        {
            Roll(touchY);
            _audioLoop.PLay(Owner.Name);
        }
        else
            SetVisualPosition(_lastYPosition);
    }

    public void Roll(float touchY)
    {
        // Kept because the direction may flip below, while the event must tell which way this
        // stroke went.
        float was = _direction;
        float limit = was > 0 ? _maxHeight : _minHeight;
        // The sign makes one test serve both ends. With limits of 150 and -150, a touch at 160
        // going up gives 10, and one at -160 going down also gives 10: both are at the limit.
        bool isAtLimit = was * (touchY - limit) >= 0;
        if (isAtLimit)
        {
            _direction = was > 0 ? Down : Up;
            _hint.Live?.ReverseDirection();
        }
        // At a limit the pin stops exactly there, so the way back is measured from the limit and
        // not from a finger beyond it.
        SetVisualPosition(_lastYPosition = isAtLimit ? limit : touchY);
        RollingPinRollEvent.Send(
            _lastYPosition,
            isAtLimit ? RollingPinRollEvent.eState.ReachedLimit : RollingPinRollEvent.eState.Rolling,
            was > 0 ? RollingPinRollEvent.eDirection.Up : RollingPinRollEvent.eDirection.Down
        );
    }
}

/// <summary>The grain of the wood turns as the pin moves.</summary>
public class MaskedTextureRolling : Component
{
    static readonly int s_maskCenter = Shaders.Property("_MaskCenter");

    [Authored]
    Transform? _maskAnchor;

    [Authored]
    Renderer? _maskedRenderer;

    [Authored]
    float _textureRollingCoefficiant;

    Material? _maskedMaterial;
    float _textureXOffset;

    protected override void OnWake()
    {
        _maskedMaterial = _maskedRenderer?.OwnMaterial;
        _textureXOffset = _maskedMaterial?.MainOffset.X ?? 0;
    }

    protected override void OnLateFrame()
    {
        if (_maskedMaterial is null || _maskAnchor == null)
            return;
        var at = _maskAnchor.Position;
        _maskedMaterial.SetVector(s_maskCenter, new Vector4(at.X, at.Y, at.Z, 0));
        // Computed from the height itself and not added up, so the grain returns exactly when the
        // pin does.
        _maskedMaterial.MainOffset = new Vector2(_textureXOffset, at.Y * _textureRollingCoefficiant);
    }
}
