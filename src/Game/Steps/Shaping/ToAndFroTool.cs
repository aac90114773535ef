namespace Corvel.QZB;

/// <summary>
/// A tool that is pushed one way and then the other. Left alone by a hand that lets go or turns back, it runs on to the end of its stroke:
/// children rub in short strokes, and the way back must be open to them. A finger that holds still makes no sound.
/// </summary>
public abstract class ToAndFroTool : ApplianceTool
{
    const float MovingCheckIntervalTime = 0.2f;
    const float StandsStill = 0.1f;
    const float WayBack = 15;
    const float PartThatRunsOn = 0.05f;
    const float RunsOnFor = 0.25f;

    [Authored]
    protected BakingTouchableObject? _touchReceiver;

    [Authored]
    protected DirectionalArrowHint? _hint;

    [Authored]
    protected AudioLoop _audioLoop = new();

    float _time;
    float _lastPlace;
    float _finger;
    float _wayBack;
    float? _runsOnTo;

    /// <summary>The part of a place in which the tool moves.</summary>
    protected abstract float Along(Vector3 place);
    protected abstract Vector3 MovedTo(float place, Vector3 from);
    protected float Place
    {
        get => _touchReceiver == null ? 0 : Along(_touchReceiver.Transform.Position);
        set
        {
            if (_touchReceiver != null)
                _touchReceiver.Transform.Position = MovedTo(value, _touchReceiver.Transform.Position);
        }
    }

    /// <summary>The limits between which it is pushed now.</summary>
    protected abstract (float From, float To) Stroke { get; }
    float StepByItself => MathF.Abs(Stroke.To - Stroke.From) * Time.Delta / RunsOnFor;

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
        if (argument is TouchableComponentState.TouchBegan)
            (_finger, _wayBack) = (Along(held.LastTouchWorldPosition), 0);
        else if (argument is TouchableComponentState.TouchMoved)
            Push(Along(held.LastTouchWorldPosition));
        else if (argument is TouchableComponentState.TouchEnded)
            OnTouchEnd();
    }

    void Push(float finger)
    {
        var (from, to) = Stroke;
        float sign = MathF.Sign(to - from);
        float lead = MathF.Max(0, (_finger - Place) * sign - StepByItself); // it glides to a finger that is ahead of it
        float way = finger - _finger;
        _finger = finger;
        _wayBack = way * (to - from) > 0 ? 0 : _wayBack + MathF.Abs(way);
        if (_wayBack > WayBack)
            RunOn();
        float was = Place;
        OnTouchMoved((finger - to) * sign < 0 ? finger - lead * sign : finger);
        if (Stroke.To != to)
            _runsOnTo = to; // a quick finger leaves it behind
        else if (Place != was)
            _runsOnTo = null;
    }

    public abstract void OnTouchMoved(float touch);

    public void OnTouchEnd()
    {
        Silence();
        RunOn();
    }

    void RunOn()
    {
        var (from, to) = Stroke;
        if ((Place - from) / (to - from) > PartThatRunsOn)
            _runsOnTo ??= to;
    }

    protected virtual void Silence() => _audioLoop.Stop(this);

    protected override void OnFrame()
    {
        if (_runsOnTo is { } end && !PauseManager.Instance.IsPaused)
        {
            float step = StepByItself;
            if (end == Stroke.To)
                OnTouchMoved(Place + MathF.CopySign(step, end - Place));
            else if (MathF.Abs(end - Place) > step)
                Place += MathF.CopySign(step, end - Place);
            else
                (Place, _runsOnTo) = (end, null);
        }
        if ((_time -= Time.Delta) > 0)
            return;
        if (MathF.Abs(Place - _lastPlace) < StandsStill)
            Silence();
        (_time, _lastPlace) = (Time.Delta + MovingCheckIntervalTime, Place);
    }
}
