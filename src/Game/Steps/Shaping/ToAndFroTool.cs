namespace Corvel.QZB;

/// <summary>
/// A tool that is pushed one way and then the other, by itself or by a hand that rubs what it works on. A tap is a whole stroke. A finger that
/// holds still makes no sound.
/// </summary>
public abstract class ToAndFroTool : ApplianceTool
{
    const float MovingCheckIntervalTime = 0.2f;
    const float StandsStill = 0.1f;
    const float Slack = 40;
    const float StrokeTime = 0.45f;

    [Authored]
    protected BakingTouchableObject? _touchReceiver;

    [Authored]
    BakingTouchableObject? _workedOn;

    [Authored]
    protected DirectionalArrowHint? _hint;

    [Authored]
    protected AudioLoop _audioLoop = new();

    float _time;
    float _lastPlace;
    float _fromFinger;
    BakingTouchableObject? _held;
    Tween? _stroke;

    /// <summary>The part of a place in which the tool moves.</summary>
    protected abstract float Along(Vector3 place);
    protected float Place => _touchReceiver == null ? 0 : Along(_touchReceiver.Transform.Position);

    /// <summary>Where the present stroke ends.</summary>
    protected abstract float End { get; }

    protected void Activate(bool active)
    {
        _touchReceiver.Live?.IsActive = active;
        _workedOn.Live?.IsActive = active;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (_touchReceiver == null)
            return;
        _touchReceiver.IsDraggable = false; // only a stroke in the right direction moves it
        _touchReceiver.RegisterObserver(this);
        _workedOn.Live?.IsDraggable = false;
        _workedOn.Live?.RegisterObserver(this);
        _hint.Live?.ShowWhile(() => _touchReceiver is { IsDestroyed: false, IsActive: true });
    }

    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        Activate(true);
    }

    public void DisableInteraction() => Activate(false);

    public void StopHints() => _hint.Live?.Hide();

    public void ResumeHint() => _hint.Live?.Show();

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not BakingTouchableObject thing || argument is not TouchableComponentState phase)
            return;
        if (phase == TouchableComponentState.TouchBegan)
            Take(thing);
        else if (thing != _held)
            return;
        else if (phase == TouchableComponentState.TouchMoved)
            Follow(Along(thing.LastTouchWorldPosition));
        else if (phase == TouchableComponentState.TouchEnded)
            LetGo(thing);
    }

    void Take(BakingTouchableObject thing)
    {
        if (_held is { IsDestroyed: false, IsHeld: true } && _held != thing)
            return;
        _held = thing;
        _fromFinger = thing == _workedOn ? Place - Along(thing.LastTouchWorldPosition) : 0;
    }

    void Follow(float finger)
    {
        _stroke?.Kill();
        _stroke = null;
        OnTouchMoved(finger + _fromFinger);
        if (_held != _workedOn)
            return;
        float ahead = finger + _fromFinger - Place;
        _fromFinger -= ahead - Math.Clamp(ahead, -Slack, Slack); // a hand that comes back need not find the place where it turned
    }

    void LetGo(BakingTouchableObject thing)
    {
        _held = null;
        if (!thing.IsTapped || !thing.IsActive)
            OnTouchEnd();
        else if (_stroke is not { IsActive: true })
            _stroke = Tweens.Value(Place, End + MathF.Sign(End - Place), StrokeTime, OnTouchMoved, this);
    }

    public abstract void OnTouchMoved(float touch);

    public virtual void OnTouchEnd() => Silence();

    protected virtual void Silence() => _audioLoop.Stop(this);

    protected override void OnFrame()
    {
        if ((_time -= Time.Delta) > 0)
            return;
        if (MathF.Abs(Place - _lastPlace) < StandsStill)
            Silence();
        (_time, _lastPlace) = (Time.Delta + MovingCheckIntervalTime, Place);
    }
}
