/*
 * Passes the flow's settings to the FlowManager singleton, then looks up the initial view among
 * the loaded ones. The templates and the back button are set before the flow documents are read.
 */
using Corvel.Initialization;
using Corvel.Platforms;

namespace Corvel.Flow;

public sealed class FlowInitializer : ModuleInitializer<FlowSettings>
{
    /// <summary>
    /// True as soon as a FlowManager instance exists, whether or not its documents are loaded.
    /// </summary>
    public override bool IsModuleInitialized => !FlowManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        var (flow, settings) = (FlowManager.Instance, Settings!);
        flow.SetBackButton(CreateBackButton());
        flow.LoadingScreenTemplate = settings.LoadingScreen;
        flow.OverlayTemplate = settings.Overlay;
        flow.HomeAction = settings.HomeAction;
        flow.IsCloudSyncOnSceneChangeEnabled = settings.IsCloudSyncOnSceneChangeEnabled;
        flow.Initialize(settings.FlowResourcePath, settings.FlowOverridesResourcePath, settings.InitialViewKey);
        // Has to follow Initialize, which fills Views from the documents and the overrides.
        if (!flow.Views.ContainsKey(settings.InitialViewKey))
            Fail($"There is no view '{settings.InitialViewKey}'.");
        Succeed();
    }

    /// <summary>Makes the button that goes back. It lives as long as the flow, whatever scene is open.</summary>
    public static BackButton CreateBackButton()
    {
        var button = BackButton.Create();
        button.Owner.MoveUnder(FlowManager.Instance.Owner);
        return button;
    }
}
