namespace Corvel.Engine;

/// <summary>Buttons and labels for developers, drawn anew in every picture over everything else. Sizes in screen points.</summary>
public static class DebugGui
{
    static readonly List<(Area Area, string Text, int Size, Color Back)> items = [];
    static Vector2? pressed;

    static DebugGui() => Statics.OnReset(() => { items.Clear(); pressed = null; });

    internal static IReadOnlyList<(Area Area, string Text, int Size, Color Back)> Items => items;

    internal static void Draw()
    {
        items.Clear();
        pressed = null;
        for (int i = 0; i < Inputs.FingerCount; i++) if (Inputs.GetFinger(i) is { Phase: FingerPhase.Ended } f) pressed = f.Position;
        FrameLists.Gui();
    }

    public static void Label(Area area, string text, int fontSize = 18) => items.Add((area, text, fontSize, Color.Clear));
    public static void Box(Area area, string text = "", int fontSize = 18) => items.Add((area, text, fontSize, new Color(0, 0, 0, 0.6f)));
    public static void Fill(Area area, Color color) => items.Add((area, "", 0, color));

    /// <summary>True in the frame in which it was clicked.</summary>
    public static bool Button(Area area, string text, int fontSize = 18)
    {
        items.Add((area, text, fontSize, new Color(0.2f, 0.25f, 0.3f, 0.9f)));
        return pressed is { } p && area.Contains(p);
    }
}
