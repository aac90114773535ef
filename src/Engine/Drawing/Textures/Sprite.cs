namespace Corvel.Engine;

/// <summary>A part of a texture for canvas images.</summary>
public sealed class Sprite(Texture texture, Area rect, Vector2 pivot, float pixelsPerUnit = 1) : Asset
{
    public Sprite(Texture texture)
        : this(texture, new Area(0, 0, texture.Width, texture.Height), new Vector2(0.5f, 0.5f)) => Name = texture.Name;

    public Texture Texture { get; } = texture;

    /// <summary>In the texture's drawn size, from the bottom left.</summary>
    public Area Rect { get; } = rect;
    public Vector2 Pivot { get; } = pivot;
    public float PixelsPerUnit { get; } = pixelsPerUnit;

    /// <summary>Borders that stay when it is stretched: left, bottom, right, top.</summary>
    public Vector4 Border { get; set; }

    /// <summary>Drawn in greys that stand for three tones.</summary>
    public bool IsTinted { get; set; }

    protected internal override Asset Duplicate() =>
        new Sprite(Texture, Rect, Pivot, PixelsPerUnit)
        {
            Name = Name,
            Border = Border,
            IsTinted = IsTinted,
        };
}
