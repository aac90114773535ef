namespace Corvel.Engine;

/// <summary>Text in a scene. Its bounds are exact directly after any change.</summary>
public sealed class SceneText : Renderer
{
    static readonly Material plain = new() { Name = "Text" };

    readonly TextLayout layout = new();
    readonly TextSettings settings = new() { Wraps = false, Anchor = TextAnchor.MiddleCenter };
    readonly TextQuads quads = new();
    string text = "";
    Font? font;
    int fontSize = 32;
    float characterSize = 1;
    Color color = Color.White;
    bool isSet;

    public SceneText() => SharedMaterial = plain;

    [Authored]
    public string Text
    {
        get => text;
        set => Set(ref text, value ?? "");
    }

    /// <summary>Its font, or the engine's default one.</summary>
    [Authored]
    public Font? Font
    {
        get => font ?? Font.Default;
        set => Set(ref font, value);
    }

    [Authored]
    public int FontSize
    {
        get => fontSize;
        set => Set(ref fontSize, value);
    }

    /// <summary>A factor to the font size.</summary>
    [Authored]
    public float CharacterSize
    {
        get => characterSize;
        set => Set(ref characterSize, value);
    }

    [Authored]
    public float LineSpacing
    {
        get => settings.LineSpacing;
        set => Set(ref settings.LineSpacing, value);
    }

    [Authored]
    public FontStyle Style
    {
        get => settings.Style;
        set => Set(ref settings.Style, value);
    }

    [Authored]
    public TextAnchor Anchor
    {
        get => settings.Anchor;
        set => Set(ref settings.Anchor, value);
    }

    [Authored]
    public TextAlignment Alignment
    {
        get => settings.Alignment;
        set => Set(ref settings.Alignment, value);
    }

    [Authored]
    public bool RichText
    {
        get => settings.RichText;
        set => Set(ref settings.RichText, value);
    }

    /// <summary>The colour of all letters without one of their own; its alpha counts for those too.</summary>
    [Authored]
    public Color Color
    {
        get => color;
        set => color = value;
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        isSet = false;
    }

    TextLayout Layout
    {
        get
        {
            if (isSet)
                return layout;
            isSet = true;
            settings.Font = Font;
            settings.Size = fontSize * characterSize;
            layout.Set(text, settings, default);
            quads.Forget();
            return layout;
        }
    }

    /// <summary>The box around its letters, measured from its own origin.</summary>
    public Area LocalBounds => Layout.Ink;

    /// <summary>Measured as if the text stood upright.</summary>
    public override Box Bounds
    {
        get
        {
            var local = LocalBounds;
            var scale = Transform.WorldScale;
            return new Box(
                Transform.Position + new Vector3((local.X + local.Width / 2) * scale.X, (local.Y + local.Height / 2) * scale.Y),
                new Vector3(MathF.Abs(local.Width * scale.X), MathF.Abs(local.Height * scale.Y))
            );
        }
    }

    internal override void Write(Batch batch)
    {
        if (Drawn is not { } material || color.A <= 0)
            return;
        bool isPlain = ReferenceEquals(material, plain);
        quads.Write(batch, Layout, in Transform.World, isPlain ? color : color * material.Color, isPlain ? null : material);
    }
}
