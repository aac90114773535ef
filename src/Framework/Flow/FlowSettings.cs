/*
 * Holds the authored settings of the flow module. Values live in private fields, whose
 * initializers serve as defaults, and other code reads them through properties without setters.
 */
using Corvel.Flow.LoadingScreens;
using Corvel.Initialization;

namespace Corvel.Flow;

public sealed class FlowSettings : ModuleSettings
{
    [Authored]
    string _flowResourcePath = "XML/Flow";

    [Authored]
    string _flowOverridesResourcePath = "XML/FlowOverrides";

    [Authored]
    PlatformSpecificString _initialViewKey = new("SPLASH");

    [Authored]
    string _homeAction = "";

    [Authored]
    LoadingScreen? _loadingScreen;

    [Authored]
    SceneObject? _overlay;

    [Authored]
    bool _isCloudSyncOnSceneChangeEnabled = true;
    public string FlowResourcePath => _flowResourcePath;
    public string FlowOverridesResourcePath => _flowOverridesResourcePath;
    /// <summary>
    /// Unwraps the platform-specific value, so callers compare and pass on a plain string.
    /// </summary>
    public string InitialViewKey => _initialViewKey.Value;
    public string HomeAction => _homeAction;
    public LoadingScreen? LoadingScreen => _loadingScreen;
    public SceneObject? Overlay => _overlay;
    public bool IsCloudSyncOnSceneChangeEnabled => _isCloudSyncOnSceneChangeEnabled;
}
