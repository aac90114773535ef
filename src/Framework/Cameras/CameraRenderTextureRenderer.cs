/*
 * Hands a camera a replacement texture once it has drawn, and owns that texture.
 */
namespace Corvel.Cameras;

/// <summary>Shows a given texture in place of what the camera draws.</summary>
public sealed class CameraRenderTextureRenderer : Component
{
    TargetTexture? _renderTexture;
    public TargetTexture? RenderTexture => _renderTexture;

    public void SetRenderTexture(TargetTexture? target)
    {
        // Setting another texture, or null, destroys the one held before; setting the same one
        // again must leave it alive.
        if (_renderTexture != null && !ReferenceEquals(_renderTexture, target))
            Destroy(_renderTexture);
        _renderTexture = target;
    }

    protected override void OnCameraDrawn()
    {
        if (IsActiveAndEnabled && _renderTexture != null && Get<Camera>() is { } camera)
            camera.ShowInstead(_renderTexture);
    }
}
