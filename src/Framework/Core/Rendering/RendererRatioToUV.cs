/*
 * Sets the texture scale of the object's material once at wake. After a change of size or texture
 * property, ApplyTiling has to be called again.
 */
namespace Corvel.Rendering;

/// <summary>Tiles a texture by the object's proportions, so that it is not stretched.</summary>
public class RendererRatioToUV : Component
{
    public string TexturePropertyName = "_MainTex";
    public bool UseScaleInsteadOfBounds;

    protected override void OnWake() => ApplyTiling();

    public void ApplyTiling()
    {
        if (string.IsNullOrEmpty(TexturePropertyName) || Get<Renderer>() is not { } renderer)
            return;
        Vector2 size = UseScaleInsteadOfBounds ? Transform.WorldScale : renderer.Bounds.Size;
        // The longer side gets 1 and the shorter its share of it: a size of 4 by 2 gives (1, 0.5),
        // and 2 by 4 gives (0.5, 1).
        renderer.OwnMaterial?.SetTextureScale(
            TexturePropertyName,
            size.X > size.Y ? new Vector2(1, size.Y / size.X) : new Vector2(size.X / size.Y, 1)
        );
    }
}
