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
        set
        {
            if (text != value)
            {
                text = value ?? "";
                Changed();
            }
        }
    }

    /// <summary>Its font, or the engine's default one.</summary>
    [Authored]
    public Font? Font
    {
        get => font ?? Font.Default;
        set
        {
            if (font != value)
            {
                font = value;
                Changed();
            }
        }
    }

    [Authored]
    public int FontSize
    {
        get => fontSize;
        set
        {
            if (fontSize != value)
            {
                fontSize = value;
                Changed();
            }
        }
    }

    /// <summary>A factor to the font size.</summary>
    [Authored]
    public float CharacterSize
    {
        get => characterSize;
        set
        {
            if (characterSize != value)
            {
                characterSize = value;
                Changed();
            }
        }
    }

    [Authored]
    public float LineSpacing
    {
        get => settings.LineSpacing;
        set
        {
            if (settings.LineSpacing != value)
            {
                settings.LineSpacing = value;
                Changed();
            }
        }
    }

    [Authored]
    public FontStyle Style
    {
        get => settings.Style;
        set
        {
            if (settings.Style != value)
            {
                settings.Style = value;
                Changed();
            }
        }
    }

    [Authored]
    public TextAnchor Anchor
    {
        get => settings.Anchor;
        set
        {
            if (settings.Anchor != value)
            {
                settings.Anchor = value;
                Changed();
            }
        }
    }

    [Authored]
    public TextAlignment Alignment
    {
        get => settings.Alignment;
        set
        {
            if (settings.Alignment != value)
            {
                settings.Alignment = value;
                Changed();
            }
        }
    }

    [Authored]
    public bool RichText
    {
        get => settings.RichText;
        set
        {
            if (settings.RichText != value)
            {
                settings.RichText = value;
                Changed();
            }
        }
    }

    /// <summary>The colour of all letters without one of their own; its alpha counts for those too.</summary>
    [Authored]
    public Color Color
    {
        get => color;
        set => color = value;
    }

    void Changed() => isSet = false;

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
