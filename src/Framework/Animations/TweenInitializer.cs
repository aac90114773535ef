/*
 * Reports the tween module as initialized from the start and succeeds at once.
 */
using Corvel.Initialization;

namespace Corvel.Tweening;

public sealed class TweenInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule() => Succeed();
}
