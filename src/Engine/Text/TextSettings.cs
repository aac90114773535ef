namespace Corvel.Engine;

public enum TextAnchor
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

/// <summary>How the lines of a text stand to each other.</summary>
public enum TextAlignment
{
    LikeAnchor,
    Left,
    Center,
    Right,
}

/// <summary>How a text is set; copied field by field.</summary>
[Authored]
public sealed class TextSettings
{
    public Font? Font;
    public float Size = 32;
    public FontStyle Style;
    public float LineSpacing = 1;
    public bool RichText = true;
    public bool BestFit;
    public bool Wraps = true;
    public bool Truncates;

    /// <summary>What stands at the anchor: the drawn letters, or else the room that their lines keep.</summary>
    public bool AlignsByGeometry;
    public int SmallestSize = 10;
    public int LargestSize = 40;
    public TextAnchor Anchor;
    public TextAlignment Alignment;
    public Color Color = Color.White;

    public TextSettings Copy() => (TextSettings)MemberwiseClone();
}
