/*
 * Groups the tones that CUIStyleResource copies into its grey material.
 */
namespace Corvel.UI;

/// <summary>The three tones of pictures that are drawn in greys.</summary>
[Authored]
public struct GrayscaleColorBlock(Color baseColor, Color highlightColor, Color outlineColor)
{
    [Authored]
    Color32 _baseColor = baseColor;

    [Authored]
    Color32 _highlightColor = highlightColor;

    [Authored]
    Color32 _outlineColor = outlineColor;

    /// <summary>
    /// Use this for a neutral start. A default value of the struct skips the constructor and its
    /// field initialisers, so its tones would be zero instead of white.
    /// </summary>
    public static GrayscaleColorBlock DefaultColorBlock => new(Color.White, Color.White, Color.White);

    public Color32 BaseColor
    {
        readonly get => _baseColor;
        set => _baseColor = value;
    }
    public Color32 HighlightColor
    {
        readonly get => _highlightColor;
        set => _highlightColor = value;
    }
    public Color32 OutlineColor
    {
        readonly get => _outlineColor;
        set => _outlineColor = value;
    }
}
