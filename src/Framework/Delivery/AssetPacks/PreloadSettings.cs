using Corvel.Attributes;

namespace Corvel.AssetDelivery.Settings;

[ResourcePath("Initialization/PreloadSettings")]
public sealed class PreloadSettings : ScriptableSingleton<PreloadSettings>
{
    [Authored]
    string _initialScene = "Initialization";

    /// <summary>Opens when the asset packs are here, or will not come.</summary>
    public string InitialScene => _initialScene;
}
