/*
 * Lays out a string in its rectangle and draws the lines as quads. Changed drops the finished
 * layout and marks the rectangle; Lines then builds the layout anew when it is next read, and both
 * drawing and LinkAt go through it. Size wishes use a second TextLayout, so that measuring leaves
 * the drawn lines alone.
 */
namespace Corvel.Engine;

/// <summary>Text in its rectangle.</summary>
public class WidgetText : WidgetGraphic, ISized
{
    readonly TextLayout layout = new();
    readonly TextLayout measure = new();
    readonly TextQuads quads = new();
    string text = "";
    TextSettings settings = new();
    Vector2 setFor;
    bool isSet;

    [Authored]
    public string Text
    {
        get => text;
        set => Set(ref text, value ?? "");
    }

    /// <summary>Change a copy and write it back.</summary>
    [Authored]
    public TextSettings Settings
    {
        get => settings;
        set
        {
            // Not compared with the old value, unlike in the setters that go through Set: every
            // write leads to a new layout.
            settings = value;
            Changed();
        }
    }
    public Font? Font
    {
        get => settings.Font;
        set => Set(ref settings.Font, value);
    }
    public FontStyle Style
    {
        get => settings.Style;
        set => Set(ref settings.Style, value);
    }
    public float FontSize
    {
        get => settings.Size;
        set => Set(ref settings.Size, value);
    }
    public TextAnchor Anchor
    {
        get => settings.Anchor;
        set => Set(ref settings.Anchor, value);
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Changed();
    }

    void Changed()
    {
        isSet = false;
        if (owner is not null)
            Layout.Mark(Rect);
    }

    /// <summary>The text as it stands in the rectangle, line by line.</summary>
    public TextLayout Lines
    {
        get
        {
            // The size is compared on each read, because resizing the rectangle doesn't call
            // Changed.
            var size = Rect.Size;
            if (isSet && setFor.Equals(size))
                return layout;
            isSet = true;
            setFor = size;
            layout.Set(text, settings, size);
            // The quads belong to the old lines and must go with them.
            quads.Forget();
            return layout;
        }
    }

    /// <summary>The link under a place of the screen; overlay canvases have no camera.</summary>
    public string? LinkAt(Vector2 point, Camera? camera = null)
    {
        var local = (Vector2)Rect.ToLocal(WidgetCanvas.ToWorld(point, camera));
        // Moves the place so that it counts from the upper left corner, with y negative downwards:
        // local (-40, 15) in a rectangle with X -50 and MaxY 20 becomes (10, -5).
        return Lines.LinkAt(new Vector2(local.X - Rect.Rect.X, local.Y - Rect.Rect.MaxY));
    }

    float ISized.Smallest(int axis) => 0;

    float ISized.Preferred(int axis)
    {
        // The height is measured for the width that the rectangle has now, so the width must be
        // placed first, as Layout.Now does.
        measure.Set(text, settings, axis == 0 ? default : new Vector2(Rect.Size.X, 0));
        return axis == 0 ? measure.Needed.X : measure.Needed.Y;
    }

    float ISized.Flexible(int axis) => -1;

    private protected override void Write(Batch batch, Color drawn)
    {
        var lines = Lines;
        var origin = Rect.World;
        // Moves the origin to the upper left corner, the same point that LinkAt counts from.
        var corner = origin.Point(new Vector3(Rect.Rect.X, Rect.Rect.MaxY));
        origin.X = corner.X;
        origin.Y = corner.Y;
        quads.Write(batch, lines, in origin, drawn * settings.Color, Material);
    }
}
