using Corvel.Advertising.Helpers;
using Corvel.Advertising.Views;
using Corvel.Initialization;
using Corvel.QZB.Debugging;
using Corvel.QZB.Inputs;
using Corvel.QZB.TouchInput;
using Corvel.Settings;
using Corvel.Settings.Configurations;

namespace Corvel.QZB;

/// <summary>What the game sets up itself, after all modules and before its first view.</summary>
public class LunchBoxInitializer : GameInitializer
{
    [Authored]
    SceneObject? _backgroundCamera;

    protected override void InitializeGame()
    {
        AdvertisementHelper.CanShowAdvertisements = () =>
            !AdvertisementHelper.ShouldRemoveAdvertisementOnAgeGateFail()
            || SaveManager.Instance.Load(AdvertisementAgeGate.PassedAdvertisementAgeGateKey, false);
        CustomSaveManager.Instance.Init();
        var input = new InputService();
        input.AddHandler(new TouchManagerInputHandler());
        CoreServices.Set<IInputService>(input);
        CoreServices.Set<IRewardsService>(new RewardsService());
        BeginSilently();
        CoreServices.Set<DebugService>(new DebugService());
        SettingsConfiguration.ResetHandler = new ResetHandler(GenericFunctions.ResetGame);
        BackgroundColorCameraManager.InitializeBackgroundCamera(_backgroundCamera, Color.White);
    }

    /// <summary>
    /// What a parent chose later stays. This is nobody's choice: the account server does not hear of it, or it would silence the
    /// family's other computers.
    /// </summary>
    static void BeginSilently()
    {
        if (UserPreferences.HasVoiceoversChoice || UserPreferences.VoiceoversEnabledKey is not { Length: > 0 } key)
            return;
        Preferences.Set(key, 0);
        UserPreferences.SetVoiceoversEnabled(false, saveState: false);
    }
}
