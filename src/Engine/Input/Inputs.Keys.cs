namespace Corvel.Engine;

public static partial class Inputs
{
    static readonly int FirstButton = Enum.GetValues<Key>().Length; // the mouse's buttons stand behind the keys

    static readonly KeyState[] keys = new KeyState[FirstButton + 3];
    static readonly List<(int Key, bool Down)> keyReports = [];
    static string typing = "";

    static void ResetKeys()
    {
        Array.Clear(keys);
        keyReports.Clear();
        Typed = "";
        typing = "";
    }

    public static KeyState Key(Key key) => keys[(int)key];

    /// <summary>What was typed since the last frame; backspace is '\b', enter '\n'.</summary>
    public static string Typed { get; private set; } = "";

    public static void ReportKey(Key key, bool down) => keyReports.Add(((int)key, down));

    public static void ReportText(string text) => typing += text;

    static void ReleaseKeys()
    {
        keyReports.Clear();
        typing = "";
        for (int i = 0; i < keys.Length; i++)
            if (keys[i].IsDown)
                keyReports.Add((i, false));
    }

    static void AdvanceKeys()
    {
        for (int i = 0; i < keys.Length; i++)
            keys[i] = new KeyState(keys[i].IsDown, false, false);
        int taken = 0;
        foreach (var (key, down) in keyReports)
        {
            if (keys[key].WentDown && !down)
                break; // pressed and released at once: two frames
            taken++;
            if (keys[key].IsDown != down)
                keys[key] = new KeyState(down, down, !down || keys[key].WentUp);
        }
        keyReports.RemoveRange(0, taken);
        Typed = typing;
        typing = "";
    }
}
