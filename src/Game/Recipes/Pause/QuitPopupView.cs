using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>Asks whether to leave the recipe, which stands still meanwhile.</summary>
public class QuitPopupView : View
{
    const string CloseActionKey = "CLOSE", NavigationKey = "STEP_NAVIGATION_KEY", Quit = "QUIT_STEP", PromotionLocation = "HomeButton";

    [Authored] List<UIButton> _closeButtons = [];
    [Authored] UIButton? _quitButton;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        foreach (var button in _closeButtons) button.RegisterObserver(this);
        if (_quitButton != null) _quitButton!.RegisterObserver(this);
        PauseManager.Instance.Pause();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (_quitButton != null && _quitButton!.IsFired(subject, argument))
        {
            AdvertisementHelper.PreloadAdvertisement(PromotionLocation);
            FlowManager.Instance.TriggerAction(CloseActionKey, new() { [NavigationKey] = Quit });
        }
        else if (_closeButtons.Exists(b => b.IsFired(subject, argument))) FlowManager.Instance.TriggerAction(CloseActionKey);
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        foreach (var button in _closeButtons) button.UnregisterObserver(this);
        if (_quitButton != null) _quitButton!.UnregisterObserver(this);
        PauseManager.Instance.Resume();
    }
}
