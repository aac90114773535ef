/*
 * Inverts colours whose full channel is 1, so 0.25 becomes 0.75, and premultiplies them by alpha.
 */
namespace Corvel.Extensions;

public static class ColorExtensions
{
    public static Color Invert(this Color self, bool includeAlpha = false) =>
        new(1 - self.R, 1 - self.G, 1 - self.B, includeAlpha ? 1 - self.A : self.A);

    /// <summary>
    /// At alpha 0 the colour turns black and cannot be regained.
    /// </summary>
    public static Color Premultiply(this Color self) => new(self.R * self.A, self.G * self.A, self.B * self.A, self.A);
}
