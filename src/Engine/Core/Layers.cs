namespace Corvel.Engine;

/// <summary>The 32 layers, by name and number.</summary>
public static class Layers
{
    static string?[] names = Defaults();

    static string?[] Defaults()
    {
        var all = new string?[32];
        (all[0], all[2], all[4], all[5]) = ("Default", "IgnoreRays", "UI", "GUI");
        return all;
    }

    static Layers() => Statics.OnReset(() => names = Defaults());

    public const int IgnoreRays = 2;
    public static LayerMask DefaultRays => new(~(1 << IgnoreRays));

    /// <summary>One name a line in order of the numbers, an empty line for an unused one.</summary>
    public static void Read(string text)
    {
        var lines = text.ReplaceLineEndings("\n").Split('\n');
        for (int i = 0; i < 32; i++)
            names[i] = i < lines.Length && lines[i].Trim() is { Length: > 0 } name ? name : null;
    }

    /// <summary>-1 and a warning for an unknown name.</summary>
    public static int ByName(string name)
    {
        int layer = Array.IndexOf(names, name);
        if (layer < 0)
            Log.Warning($"There is no layer '{name}'.");
        return layer;
    }

    public static string NameOf(int layer) => layer is >= 0 and < 32 ? names[layer] ?? "" : "";
}
