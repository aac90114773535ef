using System.Collections;
using Corvel.AssetDelivery.Services;
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Views;

/// <summary>Waits for the asset packs and shows how far they are, then opens the game's first scene.</summary>
public sealed class PreloadView : Component
{
    const string FirstScene = "Initialization";

    [Authored]
    AssetDeliveryService? m_AssetDeliveryService;

    /// <summary>They appear one after the other, the last when all has come.</summary>
    [Authored]
    SceneObject[] _steps = [];

    protected override void OnStart() => StartRoutine(Preload());

    IEnumerator Preload()
    {
        if (m_AssetDeliveryService is { } service && service != null)
        {
            service.Owner.Keep();
            CoreServices.Set<IAssetDeliveryService>(service);
            yield return service.DownloadAssetPacks();
        }
        string? scene = PreloadSettings.Instance?.InitialScene;
        Scenes.Load(string.IsNullOrEmpty(scene) ? FirstScene : scene);
    }

    protected override void OnFrame()
    {
        if (m_AssetDeliveryService == null)
            return;
        float reached = m_AssetDeliveryService.Progress * _steps.Length;
        for (int i = 0; i < _steps.Length; i++)
            if (reached > i + 0.99f)
                _steps[i].Active = true;
    }
}
