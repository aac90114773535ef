/*
 * Turns sideways strokes of a finger into grated cheese. The touch receiver reports to OnNotify,
 * which hands moves to OnTouchMoved; that accepts only movement in the current _direction and
 * places the cheese itself. Crossing the far limit flips _direction and switches off the next
 * portion, until none is left and CheeseShreddedEvent goes out. OnWake puts the cheese at _maxX
 * because the first stroke runs left. OnFrame separately silences sound and shreds when the cheese
 * rests.
 */
namespace Corvel.QZB;

/// <summary>Cheese rubbed to and fro; each stroke uses up a piece.</summary>
public class CheeseGraterTool : ApplianceTool
{
    const float Right = 1, Left = -1, MovingCheckIntervalTime = 0.2f, StandsStill = 0.1f;

    [Authored] BakingTouchableObject? _touchReceiver;
    [Authored] float _maxX, _minX;
    [Authored] Particles? _shreddedCheeseParticleSystem;
    [Authored] List<SceneObject> _cheesePortions = [];
    [Authored] DirectionalArrowHint? _hint;
    [Authored] AudioLoop _audioLoop = new();
    float _direction = Left, _lastTouchedXPosition, _time, _lastXTouchInterval;
    int _cheesePortionIndex;

    float CheeseX
    {
        get => _touchReceiver == null ? 0 : _touchReceiver!.Transform.Position.X;
        set { if (_touchReceiver != null) _touchReceiver!.Transform.Position = _touchReceiver.Transform.Position.WithX(value); }
    }
    void Activate(bool active) { if (_touchReceiver != null) _touchReceiver!.IsActive = active; }

    protected override void OnWake()
    {
        StopShreds();
        CheeseX = _lastTouchedXPosition = _maxX;
    }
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
        Activate(true);
        if (_hint != null) _hint!.Show();
    }
    public void DisableInteraction()
    {
        Activate(false);
        StopHints();
    }
    public void StopHints() { if (_hint != null) _hint!.Hide(); }
    /// <summary>
    /// The IsActive test keeps the hint hidden after DisableInteraction, even if the finger lifts
    /// later and OnTouchEnd calls this.
    /// </summary>
    public void ResumeHint() { if (_hint != null && _touchReceiver is { IsDestroyed: false, IsActive: true }) _hint!.Show(); }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not BakingTouchableObject cheese || argument is not TouchableComponentState phase) return;
        if (phase == TouchableComponentState.TouchBegan) OnTouchBegin();
        else if (phase == TouchableComponentState.TouchMoved) OnTouchMoved(cheese.LastTouchWorldPosition.X);
        else if (phase == TouchableComponentState.TouchEnded) OnTouchEnd();
    }

    public void OnTouchBegin() => StopHints();
    public void OnTouchMoved(float touchX)
    {
        // Positive only when the finger has gone further the way _direction points: with Left, 3
        // to 2 gives (-1) * (-1) = 1. A new touch does not reset _lastTouchedXPosition, so the
        // last accepted place counts across touches.
        if ((touchX - _lastTouchedXPosition) * _direction <= 0 || _cheesePortionIndex >= _cheesePortions.Count) return;
        // The touch that crosses the limit only ends the stroke: the cheese stays at its last
        // place and no CheeseGratingEvent is sent.
        if (_direction * (touchX - (_direction == Right ? _maxX : _minX)) >= 0)
        {
            CheeseReachedLimits();
            return;
        }
        CheeseX = _lastTouchedXPosition = touchX;
        if (_shreddedCheeseParticleSystem is { IsDestroyed: false, IsPlaying: false } shreds) shreds.Play();
        _audioLoop.PLay(Owner.Name);
        CheeseGratingEvent.Send(GetCheeseRatio());
    }
    public void OnTouchEnd()
    {
        if (!MarkedAsHiding) ResumeHint();
        Silence();
    }

    public void CheeseReachedLimits()
    {
        _direction = -_direction;
        StopShreds();
        ShredCheese();
        if (_hint != null) _hint!.ReverseDirection();
    }
    public void ShredCheese()
    {
        if (_cheesePortionIndex >= _cheesePortions.Count) return;
        _cheesePortions[_cheesePortionIndex++].Active = false;
        if (_cheesePortionIndex == _cheesePortions.Count) CheeseShreddedEvent.Send();
    }
    /// <summary>
    /// Finished strokes plus the covered share of this one, over all portions. With limits -2 and
    /// 2, four portions, one used and the cheese at 0 going right: (1 + |(-2 - 0) / 4|) / 4 =
    /// 0.375.
    /// </summary>
    public float GetCheeseRatio() => (_cheesePortionIndex + MathF.Abs(((_direction == Left ? _maxX : _minX) - CheeseX) / (_maxX - _minX))) / _cheesePortions.Count;

    void StopShreds() { if (_shreddedCheeseParticleSystem != null) _shreddedCheeseParticleSystem!.Stop(); }
    void Silence()
    {
        _audioLoop.Stop();
        StopShreds();
    }

    /// <summary>A finger that holds still makes no sound.</summary>
    protected override void OnFrame()
    {
        if ((_time -= Time.Delta) > 0) return;
        // Compares with the place about 0.2 seconds ago; within a single frame even a moving
        // finger may shift less than 0.1.
        if (MathF.Abs(CheeseX - _lastXTouchInterval) < StandsStill) Silence();
        (_time, _lastXTouchInterval) = (Time.Delta + MovingCheckIntervalTime, CheeseX);
    }
}
