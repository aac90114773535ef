/*
 * Turns touches into actions for as long as a subclass says that it is listening. TapTarget
 * registers the touch component on start, asks IsListening at each touch and passes an accepted
 * one to OnTapped. Subclasses call Listen whenever their state changes, which keeps the hint in
 * step with it. TapToInvoke follows its Enabled flag, while TapToSwitchSprite has a switch of its
 * own that starts off and goes off again after the last sprite.
 */
using Corvel.QZB.Hints;

namespace Corvel;

/// <summary>Takes taps while it is enabled, and reminds the child of it.</summary>
public abstract class TapTarget : Component, ITouchable
{
    [Authored]
    protected Hint? _tapHint;

    TouchableComponent? _touchableComponent;

    protected override void OnStart()
    {
        _touchableComponent = new TouchableComponent(this, false);
        _touchableComponent.RegisterTouchComponent(TouchPriority.Interface6);
        _touchableComponent.TouchHandler.SwallowsTouches = false;
        _touchableComponent.TouchHandler.HandleMultipleTouch = true;
        _touchableComponent.TouchHandler.ShouldCancelPreviousTouches = true;
    }

    protected override void OnDestroyed()
    {
        _touchableComponent?.Dispose();
        _touchableComponent = null;
    }

    /// <summary>
    /// Does not decide whether taps count, which IsListening does; it cancels running touches and
    /// switches the hint. It may run before OnStart, when there are no touches to cancel yet.
    /// </summary>
    protected void Listen(bool listens)
    {
        if (!listens)
            _touchableComponent?.TouchHandler.CancelAllTouches();
        if (_tapHint == null)
            return;
        if (listens)
            _tapHint.Enable();
        else
            _tapHint.Disable();
    }

    protected abstract bool IsListening { get; }
    protected abstract void OnTapped();

    public bool OnTouchBegan(TouchEvent evt)
    {
        if (!IsListening)
            return false;
        // Told before OnTapped, because the tap may be the last one and disable the hint.
        _tapHint.Live?.RegisterActivity();
        OnTapped();
        return true;
    }

    public void OnTouchMoved(TouchEvent evt) { }

    public void OnTouchEnded(TouchEvent evt) { }
}

/// <summary>Does what a scene binds to it.</summary>
public class TapToInvoke : TapTarget
{
    [Authored]
    AuthoredEvent _event = new();

    protected override bool IsListening => Enabled;

    protected override void OnEnabled() => Listen(true);

    protected override void OnDisabled() => Listen(false);

    protected override void OnTapped() => _event.Invoke();
}

/// <summary>A picture further with each tap, until the last.</summary>
public class TapToSwitchSprite : TapTarget
{
    [Authored]
    string[] _orderedSprites = [];

    [Authored]
    List<SoundClip> _orderedSFX = [];

    CorvelSprite? _sprite;
    int _currentSpriteIndex;
    bool _touchesEnabled;

    public event Action? FinalSpriteStateReached;

    public bool IsEnabled
    {
        get => _touchesEnabled;
        set
        {
            _touchesEnabled = value;
            Listen(value);
        }
    }
    protected override bool IsListening => _touchesEnabled;

    protected override void OnWake() => _sprite = Get<CorvelSprite>();

    protected override void OnTapped() => UpdateSprite();

    /// <summary>For a child who goes back to before the first tap.</summary>
    public void Reset()
    {
        _currentSpriteIndex = 0;
        if (_orderedSprites.Length > 0)
            _sprite?.SwitchSprite(_orderedSprites[0]);
        IsEnabled = false;
    }

    void UpdateSprite()
    {
        if (_orderedSprites.Length == 0)
            return;
        // With three sprites the taps lead from 0 to 1 to 2. With a single one the index stays 0,
        // and the first tap already counts as the last.
        int next = _currentSpriteIndex = Math.Min(_currentSpriteIndex + 1, _orderedSprites.Length - 1);
        _sprite?.SwitchSprite(_orderedSprites[next]);
        // Sound 0 belongs to the change from sprite 0 to sprite 1, so three sprites use two
        // sounds. With a shorter list the later taps are silent.
        if (next > 0 && next - 1 < _orderedSFX.Count && AudioManager.Instance is { } audio && !audio.IsSFXPlaying(_orderedSFX[next - 1]))
            audio.PlaySFX(_orderedSFX[next - 1]);
        if (next < _orderedSprites.Length - 1)
            return;
        // Taps go off before the handlers run, so a handler can set IsEnabled again without its
        // being undone here.
        IsEnabled = false;
        var reached = FinalSpriteStateReached;
        // Emptied before the call, so a handler hears of one completion only, and one that
        // subscribes again while it runs is kept for the next round.
        FinalSpriteStateReached = null;
        reached?.Invoke();
    }
}
