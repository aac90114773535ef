using System.Runtime.CompilerServices;

namespace Corvel.QZB;

/// <summary>What the engine learns of this game before it reads the first document.</summary>
static class EngineSetUp
{
#pragma warning disable CA2255 // whoever reads documents needs it: the player, the content tool, tests
    [ModuleInitializer]
#pragma warning restore CA2255
    internal static void Run()
    {
        App.Introduce("Yuzette's Kitchen", "com.corvel.yuzetteskitchen", "YuzettesKitchen");
        KitchenShaders.Add();
    }
}
