using System.Text.RegularExpressions;

namespace Corvel.Engine;

/// <summary>
/// Reads ahead what will be wanted soon. Another thread follows the documents from the named ones on; the pictures and sounds that they
/// name are then decoded, a few in each frame, while the player is still busy with something else.
/// </summary>
public static partial class Foresight
{
    const int AtOnce = 2;

    static readonly string[] s_documents = [".scene.xml", ".template.xml", ".material.xml", ".asset.xml"];
    static readonly List<object> s_next = []; // else they would be gone before they are wanted
    static readonly List<object> s_now = []; // foreseen for the scene that has opened: some of it shows later
    static readonly List<(Task<(List<string> Pictures, List<string> Sounds)> Names, List<object> Keeper)> s_searches = [];
    static readonly List<(string Path, List<object> Keeper)> s_pictures = [];
    static readonly List<(string Path, List<object> Keeper)> s_sounds = [];

    static Foresight() => Statics.OnReset(Forget);

    [GeneratedRegex("=\"([^\"]+)\"")]
    private static partial Regex Value { get; }

    [GeneratedRegex("<item Name=\"([^\"]+)\" Material=\"([^\"]+)\"")]
    private static partial Regex AtlasSprite { get; }

    /// <summary>
    /// Reads a scene and what a text names, by path or by a path's last part below the folder. What was read ahead for the scene
    /// that is open now stays until the next call. Without a scene nothing follows.
    /// </summary>
    public static void Prepare(string? scene, string text, string folder, int density)
    {
        s_now.Clear();
        s_now.AddRange(s_next);
        DropNext();
        if (scene is not null)
            Search($"scene=\"Scenes/{scene}\" {text}", folder, density, s_next);
    }

    /// <summary>
    /// Another thread fetches the whole content from the disk once, the small documents first: no frame waits for the disk then, whatever it
    /// asks for.
    /// </summary>
    public static void FetchAll()
    {
        if (!Graphics.Device.IsReal)
            return;
        ResourceRoot[] roots = [.. Assets.Roots];
        Task.Factory.StartNew(
            () =>
            {
                var files = roots.SelectMany(r => r.Files).DistinctBy(f => f.File);
                foreach (var file in files.OrderByDescending(f => f.File.EndsWith(".xml", StringComparison.Ordinal)))
                    file.Fetch();
            },
            TaskCreationOptions.LongRunning // a slow disk must not keep the threads that decode pictures
        );
    }

    /// <summary>Reads ahead what the open scene is about to show.</summary>
    public static void PrepareMore(string text, string folder, int density) => Search(text, folder, density, s_now);

    static void Search(string text, string folder, int density, List<object> keeper)
    {
        if (!Graphics.Device.IsReal)
            return;
        ResourceRoot[] roots = [.. Assets.Roots];
        s_searches.Add((Task.Run(() => new Names(roots, folder, $"@{density}x").Follow(text)), keeper));
    }

    /// <summary>Call it when the open scene goes: what was read ahead for it stays only as long as somebody else holds it.</summary>
    public static void Leave()
    {
        s_now.Clear();
        s_searches.RemoveAll(s => s.Keeper == s_now);
        s_pictures.RemoveAll(p => p.Keeper == s_now);
        s_sounds.RemoveAll(s => s.Keeper == s_now);
    }

    /// <summary>Lets go of all that was read ahead, also for the next scene.</summary>
    public static void Forget()
    {
        s_now.Clear();
        DropNext();
    }

    static void DropNext()
    {
        s_next.Clear();
        s_searches.Clear();
        s_pictures.Clear();
        s_sounds.Clear();
    }

    internal static void Advance()
    {
        for (int i = s_searches.Count - 1; i >= 0; i--)
        {
            var (names, keeper) = s_searches[i];
            if (!names.IsCompleted)
                continue;
            if (names.IsCompletedSuccessfully)
            {
                s_pictures.AddRange(names.Result.Pictures.Select(p => (p, keeper)));
                s_sounds.AddRange(names.Result.Sounds.Select(s => (s, keeper)));
            }
            s_searches.RemoveAt(i);
        }
        for (int i = 0; i < AtOnce; i++)
            if (TakeLast(s_pictures) is { } picture)
            {
                if (Assets.ByPath<Texture>(picture.Path) is not { } texture)
                    continue;
                picture.Keeper.Add(texture);
                texture.ReadAhead();
            }
            else if (TakeLast(s_sounds) is { } sound && Assets.ByPath<SoundClip>(sound.Path) is { } clip)
            {
                sound.Keeper.Add(clip);
                clip.LoadData();
            }
    }

    static (string Path, List<object> Keeper)? TakeLast(List<(string Path, List<object> Keeper)> list)
    {
        if (list.Count == 0)
            return null;
        var last = list[^1];
        list.RemoveAt(list.Count - 1);
        return last;
    }

    sealed class Names(ResourceRoot[] roots, string folder, string density)
    {
        readonly HashSet<string> seen = [];
        readonly Queue<string> texts = [];
        readonly List<string> pictures = [];
        readonly List<string> sounds = [];
        readonly List<string> atlases = [];

        public (List<string> Pictures, List<string> Sounds) Follow(string text)
        {
            var named = roots
                .SelectMany(r => r.Files)
                .Where(f =>
                    f.Path.StartsWith(folder, StringComparison.Ordinal) && f.File.EndsWith(".template.xml", StringComparison.Ordinal)
                )
                .ToLookup(f => f.Name, f => f.Path);
            foreach (Match name in Value.Matches(text))
            foreach (string path in named[name.Groups[1].Value])
                Add(path);
            texts.Enqueue(text);
            while (texts.TryDequeue(out string? next))
                foreach (Match value in Value.Matches(next))
                foreach (string path in value.Groups[1].Value.Split(';', StringSplitOptions.TrimEntries))
                    Add(path);
            foreach (string atlas in atlases)
            foreach (Match sprite in AtlasSprite.Matches(atlas))
                if (sprite.Groups[2].Value.EndsWith(density, StringComparison.Ordinal) && seen.Contains(sprite.Groups[1].Value))
                    AddPicture(sprite.Groups[2].Value.Replace("-Tint@", "@"));
            return (pictures, sounds);
        }

        void Add(string path)
        {
            if (!seen.Add(path) || !path.Contains('/'))
                return;
            foreach (var root in roots)
            {
                if (root.Find(path, PackedPicture.Ending) is { } picture)
                {
                    picture.Fetch();
                    AddPicture(path);
                }
                if (root.Find(path, ".ogg") is { } sound)
                {
                    sound.Fetch();
                    sounds.Add(path);
                }
                foreach (string ending in s_documents)
                    if (root.Find(path, ending) is { } document)
                        Read(document);
            }
        }

        void Read(AssetFile document)
        {
            string text;
            try
            {
                text = document.ReadText();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return; // told when it is wanted
            }
            if (text.Contains("<CorvelSpriteAtlasData", StringComparison.Ordinal))
                atlases.Add(text);
            else
                texts.Enqueue(text);
        }

        void AddPicture(string path)
        {
            if (!pictures.Contains(path))
                pictures.Add(path);
        }
    }
}
