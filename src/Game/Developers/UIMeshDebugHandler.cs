/*
 * Switches the listed renderers off and on when the DebugService asks. Registering on waking hides
 * them at once if the interface is already hidden, and unregistering on destruction shows them
 * again.
 */
namespace Corvel.QZB.Debugging;

/// <summary>Hides pictures with the rest of the interface.</summary>
public sealed class UIMeshDebugHandler : Component, IUIDebugHandler
{
    [Authored]
    List<Renderer> _renderers = [];

    protected override void OnWake() => CoreServices.Get<DebugService>()?.Register(this);

    protected override void OnDestroyed() => CoreServices.Get<DebugService>()?.Unregister(this);

    public void HideUI() => Show(false);

    public void RevealUI() => Show(true);

    void Show(bool isShown)
    {
        foreach (var renderer in _renderers)
            renderer.Live?.Enabled = isShown;
    }
}
