/*
 * Keeps an on/off value and shows it by animation or sprite, with an optional icon. Initialize
 * does its work once, from OnStart or from an earlier SetButtonOn, and sets up touch and the
 * sprites. A press previews the on look, up and cancel take it back, and fire turns ButtonOn over.
 * These steps report through Tell, and NotifyObservers puts the state back to idle afterwards.
 */
using Corvel.Audio;
using Corvel.Sprites;
using Corvel.Sprites.Animations;
using Corvel.TouchInput;

namespace Corvel.UI.Components;

/// <summary>On or off; each tap turns it over.</summary>
public class UIToggleButton : BaseTouchable, IButton
{
    public int UIButtonID;
    public SoundClip? ButtonFireSFX;
    public SoundClip? ButtonIsDownSFX;
    public int ButtonOnAnimationId;
    public int ButtonOffAnimationId = 1;
    public string ButtonOnSpriteName = "";
    public string ButtonOffSpriteName = "";
    public TouchPriority TouchPriority = TouchPriority.Lowest;
    public bool SwallowsTouches = true;
    public bool UseMultiTouches = true;
    public bool ButtonOn = true;
    public CorvelSprite? IconSprite;
    public string ButtonOnIconSpriteName = "";
    public string ButtonOffIconSpriteName = "";
    /// <summary>
    /// When false, the look stays as it is during a press and changes only with the value.
    /// </summary>
    public bool UseButtonPressState = true;
    public bool SwitchIconOnButtonPress;
    public CorvelSprite? Sprite;
    protected ButtonComponent? ButtonCtrl;
    protected CorvelAnimatedSprite? AnimatedSprite;
    protected bool Initialized;

    protected override void OnStart()
    {
        // An earlier SetButtonOn has already initialized the toggle and shown its value, so the
        // look is not applied a second time.
        if (!Initialized)
            SetButtonOn(ButtonOn);
        Initialize();
    }

    public virtual void Initialize()
    {
        if (Initialized)
            return;
        // Keeps later calls out, which would otherwise make a second controller and register it
        // for touch again.
        Initialized = true;
        ButtonCtrl = new ButtonComponent(this);
        ButtonCtrl.RegisterTouchComponent(TouchPriority);
        ButtonCtrl.TouchHandler.SwallowsTouches = SwallowsTouches;
        ButtonCtrl.TouchHandler.HandleMultipleTouch = UseMultiTouches;
        AnimatedSprite = Get<CorvelAnimatedSprite>();
        if (Sprite == null)
            Sprite = Get<CorvelSprite>();
    }

    public virtual void SetButtonOn(bool on)
    {
        // Callers may come before OnStart, and Show needs the sprites that Initialize finds.
        Initialize();
        ButtonOn = on;
        Show(on);
        ShowIcon(on);
    }

    void Show(bool on)
    {
        // An animated sprite takes precedence and the sprite names are then not used. Without one,
        // an empty name leaves the present sprite.
        if (AnimatedSprite != null)
            AnimatedSprite.Play(on ? ButtonOnAnimationId : ButtonOffAnimationId);
        else if (Sprite != null && (on ? ButtonOnSpriteName : ButtonOffSpriteName) is { Length: > 0 } name)
            Sprite.CurrentSprite = name;
    }

    void ShowIcon(bool on)
    {
        if (IconSprite != null && (on ? ButtonOnIconSpriteName : ButtonOffIconSpriteName) is { Length: > 0 } name)
            IconSprite.CurrentSprite = name;
    }

    void Preview(bool on)
    {
        // Only a toggle that is off has a preview, as one that is on already shows that look.
        // ButtonOn itself does not change here, so Preview(false) can return to the off look.
        if (!UseButtonPressState || ButtonOn)
            return;
        Show(on);
        if (SwitchIconOnButtonPress)
            ShowIcon(on);
    }

    /// <summary>
    /// A null lock leaves IsTouchLocked as it was: down locks, cancel and fire unlock, up does not
    /// touch it. The lock is set before the notification, so observers see the new value.
    /// </summary>
    void Tell(ButtonComponentState state, bool? locked)
    {
        if (ButtonCtrl is null)
            return;
        ButtonCtrl.CurrentButtonState = state;
        if (locked is { } l)
            IsTouchLocked = l;
        NotifyObservers(state);
    }

    public virtual void CancelButton()
    {
        if (ButtonCtrl is null)
            return;
        // Cleared first, so observers of the cancel find no claims left on the handler.
        ButtonCtrl.TouchHandler.Claims.Clear();
        OnButtonCancel();
    }

    public virtual bool OnButtonDown()
    {
        if (!IsActive)
            return false;
        Preview(true);
        Tell(ButtonComponentState.ButtonDown, true);
        return true;
    }

    public virtual void OnButtonUp()
    {
        Preview(false);
        Tell(ButtonComponentState.ButtonUp, null);
    }

    public virtual void OnButtonCancel()
    {
        Preview(false);
        Tell(ButtonComponentState.ButtonCancel, false);
    }

    public virtual void OnButtonFire()
    {
        // Chosen by the value before the flip: a toggle that is on plays ButtonIsDownSFX while it
        // goes off.
        AudioManager.Instance?.PlayUISFX(ButtonOn ? ButtonIsDownSFX : ButtonFireSFX, true);
        SetButtonOn(!ButtonOn);
        // Told after the flip, so observers read the new ButtonOn and may set it again, as
        // ToggleButtonGroup does.
        Tell(ButtonComponentState.ButtonFire, false);
    }

    public override void NotifyObservers(object? argument)
    {
        base.NotifyObservers(argument);
        // Follows the base call so that the state can still be read during it; here any argument
        // leads to the reset.
        ButtonCtrl?.CurrentButtonState = ButtonComponentState.ButtonIdle;
    }
}
