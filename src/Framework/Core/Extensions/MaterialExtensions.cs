/*
 * Writes blend factors into a material's integer properties; they take effect only where its
 * shader reads these property names.
 */
namespace Corvel.Extensions;

public static class MaterialExtensions
{
    public static void SetSrcBlendMode(this Material self, BlendFactor factor)
    {
        Need.Alive(self, nameof(self));
        self.SetInt("_SrcBlend", (int)factor);
    }

    public static void SetDstBlendMode(this Material self, BlendFactor factor)
    {
        Need.Alive(self, nameof(self));
        self.SetInt("_DstBlend", (int)factor);
    }
}
