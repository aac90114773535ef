/*
 * Converts textures to readable ones and world positions to pixels, without keeping any state.
 */
namespace Corvel.Gameplay.Drawing;

public static class DrawingHelper
{
    public static Texture RenderTextureToTexture2D(TargetTexture renderTexture) => renderTexture.Read();

    public static Texture? TextureToTexture2D(Texture? texture) =>
        texture is TargetTexture painted ? RenderTextureToTexture2D(painted) : texture;

    /// <summary>The pixel under a place of the world, for a picture on a square of side 1. Places outside count as its edge.</summary>
    public static Vector2 WorldPositionToTexturePosition(
        Vector3 worldPosition,
        Camera? camera,
        out bool isInsideTexture,
        int textureWidth,
        int textureHeight,
        Vector2 textureScale,
        Renderer? renderer
    )
    {
        isInsideTexture = true;
        if (camera == null || renderer == null)
            return default;
        var bounds = renderer.Bounds;
        // Takes the depth of the picture, so that only x and y decide whether the place is inside.
        var at = worldPosition.WithZ(bounds.Center.Z);
        isInsideTexture = bounds.Contains(at);
        var local = renderer.Transform.ToLocal(at);
        // Local coordinates run from -0.5 to 0.5 across the picture. At scale 1 and width 256, a
        // local x of 0.25 becomes 0.75 and then pixel 192.
        return new Vector2(
            MathF.Floor(textureScale.X * Numbers.Clamp01(local.X + 0.5f) * textureWidth),
            MathF.Floor(textureScale.Y * Numbers.Clamp01(local.Y + 0.5f) * textureHeight)
        );
    }
}
