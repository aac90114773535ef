/*
 * Gives the canvas image a copy of its material on waking, so that what is later changed through
 * RendererMaterial reaches no other image that shares it.
 */
using Corvel.UI;

namespace Corvel.CorvelNetwork;

public class CorvelNetworkHubButtonCanvasUISparkle : CorvelNetworkHubButtonUISparkle
{
    [Authored]
    CUIImage? _imageRenderer;

    protected override Material? RendererMaterial => _imageRenderer.Live?.Material;

    /// <summary>Each one flashes alone.</summary>
    protected override void OnWake()
    {
        base.OnWake();
        if (_imageRenderer is { IsDestroyed: false, Material: { } shared })
            _imageRenderer.Material = new Material(shared);
    }
}
