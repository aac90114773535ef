/*
 * Sizes a widget by setting axis 0 to X and axis 1 to Y; SetSizeWithCurrentAnchors does the same
 * through SetSize.
 */
namespace Corvel.Extensions;

public static class RectTransformExtensions
{
    /// <summary>Sets the size; the anchors stay.</summary>
    public static void SetSize(this WidgetRect self, Vector2 size)
    {
        Need.Alive(self, nameof(self));
        self.SetSize(0, size.X);
        self.SetSize(1, size.Y);
    }

    public static void SetSizeWithCurrentAnchors(this WidgetRect self, Vector2 size) => self.SetSize(size);
}
