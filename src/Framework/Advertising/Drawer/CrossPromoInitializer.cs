using Corvel.Initialization;

namespace Corvel.CorvelNetwork;

/// <summary>Makes the drawer that the title page may show.</summary>
public class CrossPromoInitializer : ModuleInitializer
{
    [Authored]
    SceneObject? _crossPromoControllerPrefab;

    public override bool IsModuleInitialized => !CrossPromoDrawer.IsInstanceNull;

    protected override void InitializeModule()
    {
        CrossPromoDrawer.Instance.Load(_crossPromoControllerPrefab);
        Succeed();
    }
}
