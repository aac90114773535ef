using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>Asks whether to leave the recipe, which stands still meanwhile.</summary>
public class QuitPopupView : View
{
    const string CLOSE = "CLOSE";
    const string PromotionLocation = "HomeButton";

    [Authored]
    List<CUIButton> _closeButtons = [];

    [Authored]
    CUIButton? _quitButton;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        foreach (var button in _closeButtons)
            button.Released += OnCloseButtonReleased;
        _quitButton.Live?.Released += OnQuitButtonReleased;
        PauseManager.Instance.Pause();
        AudioManager.Instance?.PlayUISFX("Interface/PauseOpen");
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        foreach (var button in _closeButtons)
            button.Released -= OnCloseButtonReleased;
        _quitButton.Live?.Released -= OnQuitButtonReleased;
        PauseManager.Instance.Resume();
        AudioManager.Instance?.PlayUISFX("Interface/PauseClose");
    }

    static void OnCloseButtonReleased(ICUIButton button) => FlowManager.Instance.TriggerAction(CLOSE);

    static void OnQuitButtonReleased(ICUIButton button)
    {
        AdvertisementHelper.PreloadAdvertisement(PromotionLocation);
        FlowManager.Instance.TriggerAction(CLOSE, new() { [StepNavigation.Key] = StepNavigation.Quit });
    }
}
