namespace Corvel.QZB;

/// <summary>A tool that is pushed one way and then the other. A finger that holds still makes no sound.</summary>
public abstract class ToAndFroTool : ApplianceTool
{
    const float MovingCheckIntervalTime = 0.2f;
    const float StandsStill = 0.1f;

    [Authored]
    protected BakingTouchableObject? _touchReceiver;

    [Authored]
    protected DirectionalArrowHint? _hint;

    [Authored]
    protected AudioLoop _audioLoop = new();

    float _time;
    float _lastPlace;

    /// <summary>The part of a place in which the tool moves.</summary>
    protected abstract float Along(Vector3 place);
    protected float Place => _touchReceiver == null ? 0 : Along(_touchReceiver.Transform.Position);

    protected override void OnStart()
    {
        base.OnStart();
        if (_touchReceiver == null)
            return;
        _touchReceiver.IsDraggable = false; // only a stroke in the right direction moves it
        _touchReceiver.RegisterObserver(this);
        _hint.Live?.ShowWhile(() => _touchReceiver is { IsDestroyed: false, IsActive: true });
    }

    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        _touchReceiver.Live?.IsActive = true;
    }

    public void DisableInteraction() => _touchReceiver.Live?.IsActive = false;

    public void StopHints() => _hint.Live?.Hide();

    public void ResumeHint() => _hint.Live?.Show();

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not BakingTouchableObject held)
            return;
        if (argument is TouchableComponentState.TouchMoved)
            OnTouchMoved(Along(held.LastTouchWorldPosition));
        else if (argument is TouchableComponentState.TouchEnded)
            OnTouchEnd();
    }

    public abstract void OnTouchMoved(float touch);

    public void OnTouchEnd() => Silence();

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
