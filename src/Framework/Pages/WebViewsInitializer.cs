using Corvel.Initialization;

namespace Corvel.WebViews;

/// <summary>Pages are there from the start; their manager comes with the first one.</summary>
public sealed class WebViewsInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule() => Succeed();
}
