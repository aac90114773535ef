/*
 * Turns the press callbacks of a button into sprites, sounds, events and notifications. OnWake
 * makes the ButtonComponent and registers it for touch, and OnStart takes the icon's resting place
 * and shows the first sprites. The down, up, cancel and fire methods set the state through Tell,
 * raise their event and then call NotifyObservers, which sends the state and puts it back to idle.
 * Listeners must therefore read the state while they are being called, not later.
 */
using Corvel.Analytics;
using Corvel.Audio;
using Corvel.Sprites;
using Corvel.TouchInput;

namespace Corvel.UI.Components;

public delegate void UIButtonResponse();

/// <summary>A button of the scene: a face, sounds, and a state that its observers see while they are told.</summary>
public class UIButton : BaseTouchable, IButton, IChecked
{
    public CorvelSprite? Sprite;
    public CorvelSprite? IconSprite;
    public Transform? IconObject;
    public bool IsEnabled = true;
    public int UIButtonID;
    public SoundClip? ButtonFireSFX;
    public SoundClip? ButtonDownSFX;
    public bool IsPlaySFXOneShot = true;
    public bool TelemetryEnabled;
    public bool MuteSFX;
    public string ButtonUpSpriteName = "";
    public string ButtonDownSpriteName = "";
    public string ButtonDisableSpriteName = "";
    public string IconEnableSpriteName = "";
    public string IconDisableSpriteName = "";
    public bool SwallowsTouches = true;
    public bool UseMultiTouches = true;
    public bool CancelPreviousTouches;
    public string ActionKey = "";
    /// <summary>
    /// Null until OnWake; until then no state is kept and NotifyObservers sends no button state.
    /// </summary>
    protected ButtonComponent? ButtonCtrl;
    public Vector3 IconObjectDownOffset;
    protected Vector3 IconObjectInitialPosition;
    /// <summary>
    /// True from a ButtonDown until another state is told, which limits the down sound to one per
    /// press.
    /// </summary>
    bool _isPressed;

    [Authored]
    TouchPriority _touchPriority = TouchPriority.Lowest;

    [Authored]
    float _cancelThreshold;

    public event UIButtonResponse? ButtonDownResponse;
    public event UIButtonResponse? ButtonUpResponse;
    public event UIButtonResponse? ButtonFiredResponse;
    public event UIButtonResponse? ButtonCancelResponse;

    public TouchPriority TouchPriority
    {
        get => _touchPriority;
        set => SetTouchPriority(value);
    }
    public float CancelThreshold
    {
        get => _cancelThreshold;
        set
        {
            _cancelThreshold = value;
            ButtonCtrl?.CancelThreshold = value;
        }
    }
    /// <summary>
    /// Reads idle without a controller, and idle again as soon as the observers have been told.
    /// </summary>
    public ButtonComponentState ButtonComponentState => ButtonCtrl?.CurrentButtonState ?? ButtonComponentState.ButtonIdle;
    public TouchHandler? TouchHandler => ButtonCtrl?.TouchHandler;

    /// <summary>
    /// The field is kept even before OnWake, which registers with it; from then on the handler gets
    /// the value directly.
    /// </summary>
    public void SetTouchPriority(TouchPriority priority)
    {
        _touchPriority = priority;
        TouchHandler?.Priority = priority;
    }

    public void SetSwallowsTouches(bool swallows)
    {
        // Without a handler the call changes nothing; until OnWake the SwallowsTouches field is
        // what counts.
        if (TouchHandler is not { } handler)
            return;
        SwallowsTouches = handler.SwallowsTouches = swallows;
    }

    protected override void OnWake()
    {
        ButtonCtrl = new ButtonComponent(this) { CancelThreshold = _cancelThreshold };
        ButtonCtrl.RegisterTouchComponent(_touchPriority);
        var handler = ButtonCtrl.TouchHandler;
        handler.SwallowsTouches = SwallowsTouches;
        handler.HandleMultipleTouch = UseMultiTouches;
        handler.ShouldCancelPreviousTouches = CancelPreviousTouches;
    }

    protected override void OnStart()
    {
        // PlaceIcon counts from this place, so a move made to the icon later is undone by the next
        // press.
        if (IconObject != null)
            IconObjectInitialPosition = IconObject.LocalPosition;
        RefreshVisualStartState();
    }

    public virtual void SwitchSprite(string name)
    {
        // An empty name leaves the face as it is, so a state without a sprite of its own needs no
        // special case.
        if (Sprite != null && !string.IsNullOrEmpty(name))
            Sprite.CurrentSprite = name;
    }

    public virtual void SwitchIconSprite(string name)
    {
        if (IconSprite != null && !string.IsNullOrEmpty(name))
            IconSprite.CurrentSprite = name;
    }

    /// <summary>
    /// Changes the flag and the sprites only. A press in progress is not cancelled; it is the next
    /// OnButtonDown that refuses.
    /// </summary>
    public virtual void SetEnabled(bool isEnabled)
    {
        IsEnabled = isEnabled;
        SwitchSprite(isEnabled ? ButtonUpSpriteName : ButtonDisableSpriteName);
        SwitchIconSprite(isEnabled ? IconEnableSpriteName : IconDisableSpriteName);
    }

    public virtual void RefreshVisualStartState()
    {
        if (Sprite == null)
            Sprite = GetInChildren<CorvelSprite>(true);
        SetEnabled(IsEnabled);
    }

    public void CancelButton()
    {
        if (ButtonCtrl is null)
            return;
        // The claims go before the cancel is told, so a listener that looks at them finds none.
        ButtonCtrl.TouchHandler.Claims.Clear();
        OnButtonCancel();
    }

    public virtual bool OnButtonDown()
    {
        // Refused before Tell, so a button that is off leaves state, sprite and listeners
        // untouched.
        if (!IsActive || !IsEnabled)
            return false;
        // Must be read before Tell sets _isPressed. The first call finds false and plays the
        // sound; repeated calls find true and skip it, but still raise the event and notify.
        bool isNew = !_isPressed; // a finger that moves on the button presses it again in each frame
        Tell(ButtonComponentState.ButtonDown, BaseTouchableState.IsActive);
        SwitchSprite(ButtonDownSpriteName);
        if (isNew)
            Play(ButtonDownSFX);
        ButtonDownResponse?.Invoke();
        NotifyObservers(null);
        PlaceIcon(IconObjectDownOffset);
        return true;
    }

    public virtual void OnButtonUp()
    {
        // The touchable state is handed back unchanged: going up neither activates nor
        // deactivates, unlike cancel and fire.
        Tell(ButtonComponentState.ButtonUp, State);
        SwitchSprite(ButtonUpSpriteName);
        ButtonUpResponse?.Invoke();
        PlaceIcon(default);
        NotifyObservers(null);
    }

    public virtual void OnButtonCancel()
    {
        Tell(ButtonComponentState.ButtonCancel, BaseTouchableState.IsDeactive);
        // A disabled button keeps its present sprite, or a cancel would put the up face over the
        // disabled one.
        if (IsEnabled)
            SwitchSprite(ButtonUpSpriteName);
        ButtonCancelResponse?.Invoke();
        PlaceIcon(default);
        NotifyObservers(null);
    }

    public virtual void OnButtonFire()
    {
        SwitchSprite(ButtonUpSpriteName);
        // A button named Buy in a context named Shop logs "Shop.Buy_Tapped"; without a context it
        // logs "Buy_Tapped".
        if (TelemetryEnabled)
            CorvelTelemetry.LogEvent(
                (CorvelTelemetry.GetCurrentContext() is { } context ? context.ContextName + "." : "") + Name + "_Tapped"
            );
        // Without a controller neither the event nor the observers hear of the fire, but sound and
        // icon still follow.
        if (ButtonCtrl is not null)
        {
            Tell(ButtonComponentState.ButtonFire, BaseTouchableState.IsDeactive);
            ButtonFiredResponse?.Invoke();
            NotifyObservers(null);
        }
        // Comes after the listeners, so one that sets MuteSFX while it is told also silences this
        // sound.
        Play(ButtonFireSFX);
        PlaceIcon(default);
    }

    /// <summary>
    /// Has to run before the event and NotifyObservers, because both let listeners see
    /// CurrentButtonState.
    /// </summary>
    void Tell(ButtonComponentState state, BaseTouchableState touchable)
    {
        ButtonCtrl?.CurrentButtonState = state;
        State = touchable;
        _isPressed = state == ButtonComponentState.ButtonDown;
    }

    void Play(SoundClip? clip)
    {
        if (!MuteSFX)
            AudioManager.Instance?.PlayUISFX(clip, IsPlaySFXOneShot);
    }

    /// <summary>
    /// The offset counts from the resting place, not from the present one, so repeated downs do not
    /// add up: rest at y 10 with offset -4 gives 6 each time, and the default offset gives 10
    /// again.
    /// </summary>
    void PlaceIcon(Vector3 offset) => IconObject.Live?.LocalPosition = IconObjectInitialPosition + offset;

    public override void NotifyObservers(object? argument)
    {
        // Other arguments pass through unchanged and leave the state alone. Null or a button state
        // takes the second branch, where the controller's current state is sent in place of the
        // argument.
        if (argument is not null and not TouchInput.ButtonComponentState)
            base.NotifyObservers(argument);
        else if (ButtonCtrl is { } component)
        {
            base.NotifyObservers(Boxed<ButtonComponentState>.Of(component.CurrentButtonState));
            // Reset only after the base call, since observers may read the state from the button
            // while they are told.
            component.CurrentButtonState = ButtonComponentState.ButtonIdle;
        }
    }

    static bool Tells(object? argument, ButtonComponentState state) => argument is ButtonComponentState told && told == state;

    /// <summary>
    /// Subject and state must both match, so an observer of several buttons can ask each one in
    /// turn about the same notification.
    /// </summary>
    bool Is(ISubject? subject, object? argument, ButtonComponentState state) => ReferenceEquals(subject, this) && Tells(argument, state);

    public bool IsFired(ISubject? subject, object? argument) => Is(subject, argument, ButtonComponentState.ButtonFire);

    public bool IsDown(ISubject? subject, object? argument) => Is(subject, argument, ButtonComponentState.ButtonDown);

    public bool IsUp(ISubject? subject, object? argument) => Is(subject, argument, ButtonComponentState.ButtonUp);

    public bool IsCanceled(ISubject? subject, object? argument) => Is(subject, argument, ButtonComponentState.ButtonCancel);

    IEnumerable<string> IChecked.FindFaults() =>
        Get<Collider>() is null ? ["A button needs a collider on its object, or no finger finds it."] : [];
}

/// <summary>
/// C# prefers an instance method to an extension with the same signature. The calls in these bodies
/// therefore reach UIButton's own methods and do not recurse, and a plain button.IsFired(...) goes
/// there directly too.
/// </summary>
public static class UIButtonExtensions
{
    public static bool IsFired(this UIButton button, ISubject? subject, object? argument) => button.IsFired(subject, argument);

    public static bool IsDown(this UIButton button, ISubject? subject, object? argument) => button.IsDown(subject, argument);

    public static bool IsUp(this UIButton button, ISubject? subject, object? argument) => button.IsUp(subject, argument);

    public static bool IsCanceled(this UIButton button, ISubject? subject, object? argument) => button.IsCanceled(subject, argument);
}

public enum SceneLoadMode
{
    Single,
    Additive,
}
