/*
 * Paints a render target in one colour or reads it back as a texture.
 */
namespace Corvel.Extensions;

public static class RenderTextureExtensions
{
    public static void Clear(
        this TargetTexture self,
        bool clearDepth = true,
        bool clearColor = true,
        Color backgroundColor = default,
        float depth = 1
    )
    {
        Need.Alive(self, nameof(self));
        if (clearColor)
            Paint.Clear(self, backgroundColor);
    }

    public static Texture ToTexture2D(this TargetTexture self, bool mipChain = true)
    {
        Need.Alive(self, nameof(self));
        // The area starts at 0, 0 and spans the full pixel size, so the whole target is read.
        return self.Read(new AreaInt(0, 0, self.PixelWidth, self.PixelHeight), mipChain);
    }
}
