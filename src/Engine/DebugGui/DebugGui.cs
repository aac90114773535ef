namespace Corvel.Engine;

/// <summary>How developers' texts look. Copy it to change it.</summary>
public sealed record DebugStyle
{
    public int FontSize { get; init; } = 18;
    public bool Bold { get; init; }
    public TextAnchor Anchor { get; init; } = TextAnchor.MiddleLeft;
    public Color Color { get; init; } = Color.White;
    public bool Wraps { get; init; }
    public bool RichText { get; init; }
}

/// <summary>
/// Buttons and labels for developers, drawn anew in every picture over everything else. Sizes in screen points, from the lower
/// left. Only to be called from `OnDebugGui`.
/// </summary>
public static partial class DebugGui
{
    static readonly DebugStyle plain = new();
    static readonly DebugStyle centred = new() { Anchor = TextAnchor.MiddleCenter };
    static readonly Color boxColor = new(0, 0, 0, 0.6f);
    static readonly Color buttonColor = new(0.2f, 0.25f, 0.3f, 0.9f);
    static readonly Color heldColor = new(0.35f, 0.45f, 0.55f, 0.95f);
    static readonly Color offColor = new(0.2f, 0.2f, 0.2f, 0.5f);

    static Finger? finger;
    static Vector2 pressedAt;
    static bool isPressUsed; // by a control

    static DebugGui() =>
        Statics.OnReset(() =>
        {
            items.Clear();
            windows.Clear();
            finger = null;
            pressedAt = default;
            isPressUsed = false;
            dragged = null;
            Enabled = true;
            Scale = Vector2.One;
            clip = null;
            top = 0;
        });

    /// <summary>When off, what follows is shown but answers nothing.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>The size of all that follows in this picture. Letters grow with the height alone: they keep their shape.</summary>
    public static Vector2 Scale { get; set; } = Vector2.One;

    /// <summary>How far it moved since the last picture.</summary>
    public static Vector2 Drag => finger is { Phase: FingerPhase.Moved } f ? f.Movement / Scale : default;

    internal static void Draw()
    {
        items.Clear();
        finger = Inputs.First;
        if (finger is { Phase: FingerPhase.Began } began)
        {
            pressedAt = began.Position;
            isPressUsed = false;
            dragged = null;
            Raise(began.Position);
        }
        ForgetClosedWindows();
        FrameLists.Gui();
        Enabled = true;
        Scale = Vector2.One;
        clip = null;
        top = 0;
        if (Engine.Window.HasPicture && items.Count > 0)
            Paint();
    }

    static bool IsPressed(Area area) =>
        Enabled && finger is not null && dragged is null && area.Contains(pressedAt / Scale) && IsSeen(pressedAt);

    static bool Takes(Area control)
    {
        bool isPressed = IsPressed(control);
        isPressUsed |= isPressed;
        return isPressed;
    }

    public static void Label(Area area, string text, DebugStyle? style = null) => Add(area, text, style ?? plain, Color.Clear);

    public static void Box(Area area, string text = "", int fontSize = 18) =>
        Add(area, text, fontSize == centred.FontSize ? centred : centred with { FontSize = fontSize }, boxColor);

    public static void Fill(Area area, Color color) => Add(area, "", plain, color);

    /// <summary>True in the frame in which it was clicked.</summary>
    public static bool Button(Area area, string text, int fontSize = 18) =>
        Button(area, text, fontSize == centred.FontSize ? centred : centred with { FontSize = fontSize });

    public static bool Button(Area area, string text, DebugStyle style)
    {
        bool isHeld = Takes(area) && finger is { } f && area.Contains(f.Position / Scale);
        Add(
            area,
            text,
            style,
            !Enabled ? offColor
                : isHeld ? heldColor
                : buttonColor
        );
        if (!isHeld || finger is not { Phase: FingerPhase.Ended })
            return false;
        finger = null; // a window that this click opens must not hear it too
        return true;
    }

    /// <summary>
    /// Shows a part of something higher than its view. The position counts from the top; infinity is the end. The content is
    /// called with its own area. Answers the position after this frame's drag.
    /// </summary>
    public static float Scroll(Area view, float position, float height, Action<Area> content, float barWidth = 12)
    {
        float spare = MathF.Max(0, height - view.Height);
        if (Takes(view))
            position += pressedAt.X / Scale.X > view.MaxX - barWidth ? -Drag.Y * height / view.Height : Drag.Y;
        position = Numbers.Clamp(position, 0, spare);
        var before = clip;
        var inner = Scaled(view);
        clip = before is { } outer ? Common(outer, inner) : inner;
        try
        {
            content(new Area(view.X, view.MaxY + position - height, view.Width - barWidth, height));
        }
        finally
        {
            clip = before;
        }
        if (spare > 0)
        {
            float length = view.Height * view.Height / height;
            Fill(
                new Area(view.MaxX - barWidth, view.MaxY - length - position / spare * (view.Height - length), barWidth, length),
                heldColor
            );
        }
        return position;
    }

    /// <summary>Elements one after the other: from the top down, or from the left.</summary>
    public ref struct Line(Area room, bool isRow = false, float spacing = 4)
    {
        Area left = room;

        /// <summary>What is still free.</summary>
        public readonly Area Rest => left;

        /// <summary>The next part of the line.</summary>
        public Area Next(float length)
        {
            var next = isRow ? new Area(left.X, left.Y, length, left.Height) : new Area(left.X, left.MaxY - length, left.Width, length);
            left = isRow
                ? new Area(left.X + length + spacing, left.Y, MathF.Max(0, left.Width - length - spacing), left.Height)
                : new Area(left.X, left.Y, left.Width, MathF.Max(0, left.Height - length - spacing));
            return next;
        }

        /// <summary>One of several equal parts of what is free: the first of so many that are still to come.</summary>
        public Area Share(int toCome) => Next(((isRow ? left.Width : left.Height) - spacing * (toCome - 1)) / toCome);
    }
}
