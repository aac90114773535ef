using System.Globalization;

namespace Corvel.Engine;

/// <summary>
/// Drivers finish a shader only when it first draws, anew for each kind of textures, blending and target: a pause that a player sees.
/// A list of what the game draws with is gone through behind curtains instead; drivers then remember it on disk. It tells in which scenes
/// each look was seen, since a slow driver needs several curtains for the whole list: those of the scenes that are open come first.
/// </summary>
public static class Rehearsal
{
    const char Separator = '|';
    const char ScenesFollow = '\t';
    const string NoTexture = "-";
    const string Tinted = "tinted";
    const string Mips = "mips";
    const string Repeated = "repeated";
    const string EvenWidth = "even-width"; // a power of two
    const string EvenHeight = "even-height";

    static readonly List<(string Look, string[] Scenes)> waiting = [];
    static readonly Dictionary<string, Texture> models = [];
    static OrderedDictionary<string, SortedSet<string>>? noted; // with their scenes
    static TargetTexture? target;

    static Rehearsal() =>
        Statics.OnReset(() =>
        {
            waiting.Clear();
            models.Clear();
            noted = null;
            target = null;
        });

    internal static bool IsOver => waiting.Count == 0;

    /// <summary>Takes a list as `Noted` gives it, a line each.</summary>
    public static void Prepare(string list)
    {
        if (Graphics.Device.IsReal && noted is null)
            waiting.AddRange(Read(list));
    }

    static IEnumerable<(string Look, string[] Scenes)> Read(string list)
    {
        foreach (string line in list.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            string[] parts = line.Split(ScenesFollow);
            yield return (parts[0], parts.Length > 1 ? parts[1].Split(' ') : []);
        }
    }

    /// <summary>From now on notes what is drawn with, and adds it to a list that there is already.</summary>
    public static void Note(string list = "")
    {
        noted = [];
        foreach (var (look, scenes) in Read(list))
            noted[look] = new(scenes, StringComparer.Ordinal);
    }

    /// <summary>Those of most scenes first, as a curtain may open before the list is over.</summary>
    public static IEnumerable<string> Noted =>
        noted?.OrderByDescending(n => n.Value.Count).Select(n => n.Key + ScenesFollow + string.Join(' ', n.Value)) ?? [];

    internal static void Note(in Run run, in Lens lens)
    {
        if (noted is null)
            return;
        var material = run.Material;
        List<string> parts =
        [
            material.Shader.Name,
            lens.Target == 0 ? "window" : "target",
            run.IsSolid ? "solid" : "clear",
            string.Create(CultureInfo.InvariantCulture, $"{material.SrcBlend} {material.DstBlend}"),
            Describe(material.MainTexture, material.IsTinted),
        ];
        foreach (var property in material.Shader.Properties)
            if (property.Kind == PropertyKind.Texture)
                parts.Add(Describe(material.GetTexture(property.Id), false));
        string look = string.Join(Separator, parts);
        if (!noted.TryGetValue(look, out var scenes))
            noted[look] = scenes = new(StringComparer.Ordinal);
        if (Scenes.Loaded is [.., var newest])
            scenes.Add(newest.Name);
    }

    static string Describe(Texture? texture, bool isTinted)
    {
        if (texture is null)
            return NoTexture;
        List<string> words = [];
        if (isTinted || texture.IsTinted)
            words.Add(Tinted);
        if (texture.MipLevels > 1)
            words.Add(Mips);
        if (texture.Wrap == WrapMode.Repeat)
            words.Add(Repeated);
        if (int.IsPow2(texture.PixelWidth))
            words.Add(EvenWidth);
        if (int.IsPow2(texture.PixelHeight))
            words.Add(EvenHeight);
        return string.Join(' ', words);
    }

    /// <summary>Draws with the next one, where nobody sees it.</summary>
    internal static void Advance()
    {
        if (!IsOver)
            Draw(Math.Max(0, waiting.FindIndex(IsOfOpenScene)));
    }

    /// <summary>Goes at once through all that these scenes need: for a moment in which nothing moves yet, before scenes without a curtain.</summary>
    public static void Finish(string[] scenes)
    {
        while (waiting.FindIndex(w => w.Scenes.Intersect(scenes).Any()) is >= 0 and var next)
            Draw(next);
    }

    static unsafe void Draw(int next)
    {
        string[] parts = waiting[next].Look.Split(Separator);
        waiting.RemoveAt(next);
        if (parts.Length < 5 || Shaders.ByName(parts[0]) is not { } shader)
            return; // of an older or newer game
        var material = new Material(shader) { MainTexture = Model(parts[4]) };
        string[] blend = parts[3].Split(' ');
        material.SetInt("_SrcBlend", int.Parse(blend[0], CultureInfo.InvariantCulture));
        material.SetInt("_DstBlend", int.Parse(blend[^1], CultureInfo.InvariantCulture));
        int part = 5;
        foreach (var property in shader.Properties)
            if (property.Kind == PropertyKind.Texture && part < parts.Length)
                material.SetTexture(property.Name, Model(parts[part++]));
        target ??= new TargetTexture(4, 4) { Name = "Rehearsal" };
        Batch.Shared.Begin(new Lens(0, 0, 0, 0, 2, 2, new AreaInt(0, 0, 4, 4), parts[1] == "window" ? 0 : target.Target)); // beside the picture
        new Span<Vertex>(Batch.Shared.Take(1, material, parts[2] == "solid"), 4).Clear();
        Batch.Shared.Flush();
    }

    static bool IsOfOpenScene((string Look, string[] Scenes) waiting) => Array.Exists(waiting.Scenes, s => Scenes.ByName(s) is not null);

    static Texture? Model(string words)
    {
        if (words == NoTexture)
            return null;
        if (models.TryGetValue(words, out var known))
            return known;
        int width = words.Contains(EvenWidth) ? 4 : 3;
        int height = words.Contains(EvenHeight) ? 4 : 3;
        return models[words] = new Texture(width, height, words.Contains(Mips))
        {
            Name = "Rehearsal",
            IsTinted = words.Contains(Tinted),
            Wrap = words.Contains(Repeated) ? WrapMode.Repeat : WrapMode.Clamp,
        };
    }
}
