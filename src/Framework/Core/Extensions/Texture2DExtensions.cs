/*
 * Collects a texture's distinct colours, wraps it in a sprite or writes it to a file. Both palette
 * methods check the mip level through Check, and the set they build merges equal colours.
 */
namespace Corvel.Extensions;

public static class Texture2DExtensions
{
    static void Check(Texture self, int mipLevel)
    {
        Need.Alive(self, nameof(self));
        if (mipLevel < 0 || mipLevel >= self.MipLevels)
            throw new ArgumentOutOfRangeException(nameof(mipLevel));
    }

    public static HashSet<Color> GetPalette(this Texture self, int mipLevel = 0)
    {
        Check(self, mipLevel);
        return [.. self.GetColors(mipLevel)];
    }

    public static HashSet<Color32> GetPalette32(this Texture self, int mipLevel = 0)
    {
        Need.Alive(self, nameof(self));
        // An unreadable texture is reported before a bad mip level.
        if (!self.IsReadable)
            throw new ArgumentException("self");
        Check(self, mipLevel);
        return [.. self.GetColors32(mipLevel)];
    }

    /// <summary>
    /// Each call makes a new sprite.
    /// </summary>
    public static Sprite ToSprite(this Texture self)
    {
        Need.Alive(self, nameof(self));
        return new Sprite(self);
    }

    public static void WriteFile(this Texture self, string path, Func<Texture, byte[]?> encoder)
    {
        Need.Alive(self, nameof(self));
        ArgumentNullException.ThrowIfNull(path);
        ArgumentNullException.ThrowIfNull(encoder);
        // An encoder that returns null means no file is written and no exception is thrown; an
        // empty array still goes to Write.
        if (encoder(self) is { } bytes)
            SafeFile.Write(path, bytes);
    }
}
