/*
 * Inverts byte colours: 200 becomes 55, and alpha stays unless includeAlpha is set.
 */
namespace Corvel.Extensions;

public static class Color32Extensions
{
    public static Color32 Invert(this Color32 self, bool includeAlpha = false) =>
        new((byte)(255 - self.R), (byte)(255 - self.G), (byte)(255 - self.B), includeAlpha ? (byte)(255 - self.A) : self.A);
}
