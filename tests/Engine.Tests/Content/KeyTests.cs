/*
 * Checks assets that are asked for by key, and the bundles that some of them come from. The
 * constructor writes a "shipped" folder with files and a catalogue, packs a second folder into
 * words.bundle inside it, and makes the shipped folder an asset root. Tests of keys call Start
 * before they use one and then run frames until their handles are done; the last test opens
 * bundles directly. SlowProvider hands control over its requests to the test through static
 * fields, which the constructor resets.
 */
namespace Corvel.Engine.Tests.Content;

/// <summary>Gives its bundle when the test says so.</summary>
public sealed class SlowProvider : AssetProvider
{
    /// <summary>
    /// Static because the catalogue names the provider by its type and the tests hold no instance
    /// of it. Only the latest request is kept.
    /// </summary>
    public static AssetRequest? Asked;
    public static readonly List<object?> Released = [];

    /// <summary>
    /// Only stores the request; the handle stays open until a test calls Complete on it.
    /// </summary>
    public override void Provide(AssetRequest request) => Asked = request;

    public override void Release(AssetLocation location, object? asset) => Released.Add(asset);
}

public sealed class KeyTests : IDisposable
{
    readonly TestHost host = new();
    readonly string shipped;
    readonly string packed;

    public KeyTests()
    {
        shipped = Path.Combine(host.DataFolder, "shipped");
        packed = Path.Combine(host.DataFolder, "packed");
        Write(shipped, "Styles/Jar.asset.xml", "<JarStyle/>");
        Write(shipped, "Cup.template.xml", "<object name='Cup'/>");
        // Tabs part the columns, so they must not turn into spaces. The third column is an id that
        // also works as a key; where it is empty, two tabs follow each other.
        Write(
            shipped,
            "catalogue.tsv",
            """
            Styles/Jar	.asset.xml	0123456789abcdef0123456789abcdef
            Cup	.template.xml
            favourite	alias		Styles/Jar
            Words/Plum	provided		source=words.bundle
            Words/Pear	provided		source=words.bundle name=Pear
            Words/Fig	provided	fedcba9876543210fedcba9876543210	source=/far/away provider=SlowProvider
            Words/Lost	provided		source=nowhere.bundle
            """
        );
        Write(packed, "Words/Plum.txt", "plum");
        Write(packed, "Words/Pear.txt", "pear");
        // Has the same path as the shipped style but other content, so that Sizes tells which of
        // the two was loaded.
        Write(packed, "Styles/Jar.asset.xml", "<JarStyle Sizes='7'/>");
        // Has to follow the writing of the packed files, since it packs that folder as it is now.
        Bundle.Write(packed, Path.Combine(shipped, "words.bundle"));
        Assets.AddRoot(shipped);
        SlowProvider.Asked = null;
        // Entries of an earlier test would spoil the counts of what was released.
        _ = SlowProvider.Released.RemoveAll(_ => true);
    }

    public void Dispose() => host.Dispose();

    static void Write(string folder, string name, string text) => TestHost.Write(Path.Combine(folder, name), text);

    void Start()
    {
        Assets.StartKeys();
        host.Frame();
    }

    [Fact]
    public void Keys_lead_to_assets_in_a_later_frame()
    {
        Assert.Throws<InvalidOperationException>(() => Assets.ByKey<JarStyle>("Styles/Jar"));
        Start();
        List<string> done = [];
        // Keys are cut to seven characters for the log; "nothing" has exactly seven, and a shorter
        // key would throw here.
        foreach (string key in (string[])["Styles/Jar", "favourite", "0123456789abcdef0123456789abcdef", "nothing"])
            Assets.ByKey<JarStyle>(key).Completed += h => done.Add($"{((AssetHandle)h).Key[..7]} {h.Succeeded}");
        // Even an asset that is at hand must not complete inside the call that asks for it.
        Assert.Empty(done);
        host.Frame();
        Assert.Equal(["Styles/ True", "favouri True", "0123456 True", "nothing False"], done);
        Assert.Same(Assets.ByPath<JarStyle>("Styles/Jar"), Assets.ByKey<JarStyle>("favourite").Wait());
        Assert.True(Assets.Has<JarStyle>("favourite") && !Assets.Has<Texture>("favourite") && !Assets.Has<JarStyle>("nothing"));
    }

    [Fact]
    public void Copies_go_with_their_handle()
    {
        Start();
        var cup = Assets.CopyByKey("Cup");
        var late = Assets.CopyByKey("Cup");
        late.Release();
        host.Frame();
        Assert.Equal("Cup(Clone)", ((SceneObject)cup.Result!).Name);
        // Released before its frame came, the handle still ends, but without success and without
        // leaving a second copy in the scene.
        Assert.True(late.IsDone && !late.Succeeded);
        Assert.Single(Scenes.Active.Roots);
        cup.Release();
        // A second release of the same handle must do nothing.
        cup.Release();
        host.Frame();
        Assert.Empty(Scenes.Active.Roots);
    }

    [Fact]
    public void A_bundle_stays_open_while_somebody_uses_its_content()
    {
        Start();
        var plum = Assets.ByKey<TextAsset>("Words/Plum");
        var pear = Assets.ByKey<TextAsset>("Words/Pear");
        host.Expect("nowhere.bundle");
        var lost = Assets.ByKey<TextAsset>("Words/Lost");
        host.Frames(2);
        Assert.Equal(("plum", "pear", false), (((TextAsset)plum.Result!).Text, ((TextAsset)pear.Wait()!).Text, lost.Succeeded));
        plum.Release();
        // Pear comes from the same bundle and is still held, so one release is not enough to close
        // it.
        Assert.Single(Bundle.AllOpen);
        pear.Release();
        Assert.Empty(Bundle.AllOpen);
        // The cast matters: Result is a plain object, and only the engine type's comparison treats
        // a destroyed asset as null.
        Assert.True(plum.Result as TextAsset == null);
    }

    [Fact]
    public void Providers_complete_when_they_can_and_get_back_what_they_gave()
    {
        Start();
        var fig = Assets.ByKey<TextAsset>("fedcba9876543210fedcba9876543210");
        host.Frames(3);
        Assert.False(fig.IsDone);
        Assert.Equal("/far/away", SlowProvider.Asked!.Location.Path);
        var text = new TextAsset("fig");
        SlowProvider.Asked.Complete(text, true);
        Assert.Same(text, fig.Result);
        var impatient = Assets.ByKey<TextAsset>("Words/Fig");
        // The text is already there for the first handle, so the second gets it without a new
        // answer from the provider.
        Assert.Same(text, impatient.Wait());
        fig.Release();
        // Two handles share the text; the provider gets it back only when the last of them lets
        // go.
        Assert.Empty(SlowProvider.Released);
        impatient.Release();
        Assert.Same(text, Assert.Single(SlowProvider.Released));

        // Nobody completes this request, so Wait has to give up with null instead of blocking.
        Assert.Null(Assets.ByKey<TextAsset>("Words/Fig").Wait());
        var gone = Assets.ByKey<TextAsset>("Words/Fig");
        host.Frame();
        gone.Release();
        // The two unanswered requests gave nothing, so there is nothing to hand back and the count
        // stays at one.
        Assert.Single(SlowProvider.Released);
    }

    [Fact]
    public void Bundles_open_from_files_and_from_inside_of_files()
    {
        string file = Path.Combine(shipped, "words.bundle");
        string pack = Path.Combine(host.DataFolder, "pack");
        var bytes = File.ReadAllBytes(file);
        // Three bytes in front and two behind make the bundle start at offset 3 of a larger file.
        File.WriteAllBytes(pack, [1, 2, 3, .. bytes, 4, 5]);
        // One missing byte at the end must be enough for the file to be refused.
        File.WriteAllBytes(file + ".cut", bytes[..^1]);
        host.Expect("is no bundle");
        host.Expect("is open already");
        Assert.Null(Bundle.Open(file + ".cut"));
        Assert.Null(Bundle.Open(pack));

        var bundle = Bundle.Open(file)!;
        Assert.Equal("words.bundle", bundle.Name);
        Assert.Null(Bundle.Open(file));
        // A bundle finds content by full path or by bare name, and the bare name ignores case.
        Assert.True(bundle.Contains("plum") && bundle.Contains("Words/Plum") && !bundle.Contains("fig"));
        Assert.Null(bundle.Load<JarStyle>("Plum"));
        var own = bundle.Load<JarStyle>("Jar")!;
        Assert.Equal([7], own.Sizes); // although the game has a file of that path
        Assert.Empty(Assets.ByPath<JarStyle>("Styles/Jar")!.Sizes);
        bundle.Unload(false);
        // Unloading with false closes the bundle but leaves what was loaded from it alive.
        Assert.True(own != null && !Assets.Exists("Words/Plum"));

        var later = Bundle.OpenLater(pack, 3);
        // The limit ends a load that never finishes with a failing test instead of a hang.
        for (int i = 0; i < 2000 && !later.IsDone; i++)
        {
            Thread.Sleep(1); // another thread reads it
            host.Frame();
        }
        var plum = later.Result!.Load<TextAsset>("Plum");
        var unload = later.Result.UnloadLater(true);
        host.Frame();
        // Unloading with true destroys the plum of this bundle, while the style from the one
        // closed earlier lives on.
        Assert.True(unload.IsDone && plum == null && own != null && Bundle.AllOpen.Count == 0);
    }
}
