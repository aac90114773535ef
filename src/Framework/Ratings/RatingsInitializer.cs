/*
 * Creates the RateThisAppManager instance, then initializes RateThisAppAnalytics, and counts as
 * initialized once the manager instance exists.
 */
using Corvel.Initialization;

namespace Corvel.Ratings;

public sealed class RatingsInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => !RateThisAppManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        RateThisAppManager.PrewarmInstance();
        RateThisAppAnalytics.Initialize();
        Succeed();
    }
}
