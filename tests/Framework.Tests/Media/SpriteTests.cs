/*
 * Writes small sprite atlases to disk as XML and PNG, loads them through Assets, and checks how
 * sprites pick material, mesh, colour and animation frame from them. The constructor runs before
 * each test case and prepares two atlases, Fruits with five sprites and Tools with six. Make
 * builds a sprite that shows "s1" of Fruits, and Animated adds a clip to such a sprite and records
 * its events. Time moves only when a test calls the host's Frame or Frames. The last tests cover
 * the serialized map and the atlas builder's settings and sorting, without those atlases.
 */
using Corvel.Sprites;
using Corvel.Sprites.Animations;
using Corvel.Sprites.AtlasBuilder;

namespace Corvel.Framework.Tests.Media;

public sealed class SpriteTests : IDisposable
{
    readonly TestHost host = new();
    readonly string root;

    /// <summary>
    /// The atlases are on disk before the root is added. A test that writes another file later adds
    /// the root again with true before loading it.
    /// </summary>
    public SpriteTests()
    {
        root = Path.Combine(host.DataFolder, "r");
        WriteAtlas("Fruits", 5);
        WriteAtlas("Tools", 6);
        Assets.AddRoot(root);
        CorvelSprite.ScreenScale = 2;
    }

    public void Dispose() => host.Dispose();

    /// <summary>Sprites "s0", "s1"...: all on one page but the last, whose page is its own.</summary>
    void WriteAtlas(string name, int count)
    {
        Directory.CreateDirectory($"{root}/Sprites/{name}");
        byte[] picture = new Texture(2, 2).ToPng();
        string names = string.Join(';', Enumerable.Range(0, count).Select(i => "s" + i));
        string resolutions = "";
        // The 2x density is written first and so becomes Resolutions[0], which the test with the
        // missing material relies on.
        foreach (int scale in (int[])[2, 1])
        {
            string records = "";
            // Sprite i is i + 1 units wide, so the mesh width tells which sprite is shown: "s1" is
            // 2 wide and "s5" is 6. The last index goes to the page "last", which makes "s4" in
            // Fruits and "s5" in Tools the sprites that need a different material.
            for (int i = 0; i < count; i++)
                records +=
                    $"""<item Name="s{i}" Material="Sprites/{name}/{(i == count - 1 ? "last" : "page")}@{scale}x" Vertices="0 0;{i + 1} 0;0 1;{i + 1} 1" Uvs="0 0;1 0;0 1;1 1"/>""";
            resolutions +=
                $"""<item _scale="{scale}"><_spriteDataList _keys="{names}"><_values>{records}</_values></_spriteDataList></item>""";
            foreach (string page in (string[])["page", "last"])
            {
                File.WriteAllBytes($"{root}/Sprites/{name}/{page}@{scale}x.png", picture);
                File.WriteAllText(
                    $"{root}/Sprites/{name}/{page}@{scale}x.material.xml",
                    $"<material _MainTex=\"Sprites/{name}/{page}@{scale}x\"/>"
                );
            }
        }
        File.WriteAllText(
            $"{root}/Sprites/{name}.template.xml",
            $"""<object name="{name}"><CorvelSpriteAtlasData _sprites="{names}"><_resolutions>{resolutions}</_resolutions></CorvelSpriteAtlasData></object>"""
        );
    }

    static CorvelSpriteAtlasData Atlas(string name = "Fruits") => Assets.ByPath<CorvelSpriteAtlasData>("Sprites/" + name)!;

    /// <summary>
    /// Starts on "s1", which lies on the shared page, so a later switch to "s4" has to change the
    /// material as well as the mesh.
    /// </summary>
    static T Make<T>(string sprite = "s1")
        where T : CorvelSprite
    {
        var made = new SceneObject("Sprite").Add<T>();
        made.SwitchCollectionAndSprite(Atlas(), sprite);
        return made;
    }

    static string? Shown(CorvelSprite sprite) => sprite.MeshRenderer!.SharedMaterial?.Name;

    /// <summary>
    /// The highest density that does not exceed the screen's wins: 1.9 gives 1 and 3 gives 2. Below
    /// the lowest density, as with 0.8, the lowest is used.
    /// </summary>
    [Theory]
    [InlineData(0.8f, 1)]
    [InlineData(1.9f, 1)]
    [InlineData(2, 2)]
    [InlineData(3, 2)]
    public void The_screen_chooses_the_density(float screen, float expected)
    {
        var sprite = Make<CorvelSprite>();
        // The sprite already exists here, so it has to follow a change of scale and not just read
        // it when made.
        CorvelSprite.ScreenScale = screen;
        Assert.Equal(expected, sprite.Resolution!.Scale);
        Assert.Equal($"page@{expected}x", Shown(sprite));
        Assert.Equal(expected, Atlas().Resolutions[Atlas().GetCurrentResolutionIndex()].Scale);
        // Zero is ignored, and the previous scale stays in force.
        CorvelSprite.ScreenScale = 0;
        Assert.Equal(screen, CorvelSprite.ScreenScale);
    }

    [Fact]
    public void A_density_without_its_material_is_passed_over()
    {
        // Breaks the paths of the 2x density only. The screen scale is still 2, so the sprite has
        // to fall back to the 1x material.
        foreach (var record in Atlas().Resolutions[0].SpriteDataList.Values)
            record.Material = "Sprites/Fruits/gone@2x";
        Assert.Equal("page@1x", Shown(Make<CorvelSprite>()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_sprite_that_changes_while_its_material_loads_gets_the_right_one(bool isUnloadedBefore)
    {
        Assets.StartKeys();
        host.Frames(2);
        foreach (var resolution in Atlas().Resolutions)
        {
            var records = resolution.SpriteDataList.Values;
            // The spread collects the paths at once, before the loop below overwrites them.
            resolution.MaterialAssetReferences = [.. records.Select(r => r.Material).Distinct().Select(m => new AssetKey(m))];
            // The right side is evaluated first, so the reference receives the working path while
            // Material gets one that leads nowhere. A material can then be found only through its
            // key.
            foreach (var record in records)
                (record.MaterialAssetReferenceGuid, record.Material) = (record.Material, "Gone/" + record.Material);
        }
        var sprite = Make<CorvelSprite>();
        if (isUnloadedBefore)
            sprite.Unload(true);
        // Switches to the other page with no frame in between, so the request for "s1" may still
        // be open. Its material must not end up on the sprite in place of the one for "s4".
        sprite.SwitchCollectionAndSprite(Atlas(), "s4");
        host.Frames(3);
        Assert.StartsWith("last", Shown(sprite));
        Assert.NotNull(sprite.AtlasData);
    }

    [Fact]
    public void Names_and_numbers_choose_the_sprite()
    {
        var sprite = Make<CorvelSprite>();
        Assert.Equal((1, 2f), (sprite.SpriteId, sprite.SpriteMesh!.Bounds.Size.X));
        // Fruits has the ids 0 to 4, so both values lie just outside the range and must leave "s1"
        // in place.
        foreach (int unknown in (int[])[-1, 5])
            sprite.SpriteId = unknown;
        Assert.Equal("s1", sprite.CurrentSprite);
        // Switching refills the same mesh instead of replacing it. The later checks depend on
        // that, as they read the width through this variable.
        var mesh = sprite.SpriteMesh;
        sprite.SwitchSprite("s3");
        Assert.Same(mesh, sprite.SpriteMesh);
        Assert.Equal(4, mesh.Bounds.Size.X);
        // An unknown name falls back to the first sprite, unlike an unknown number, which changes
        // nothing.
        sprite.SwitchSprite("nothing");
        Assert.Equal("s0", sprite.CurrentSprite);
        // Changing only the collection leaves no current sprite until one is chosen from the new
        // atlas.
        sprite.SwitchCollection(Atlas("Tools"));
        Assert.Null(sprite.CurrentSprite);
        sprite.SwitchSprite("s5");
        Assert.Equal(("last@2x", 6f), (Shown(sprite), mesh.Bounds.Size.X));
        sprite.AtlasData = null;
        Assert.Equal(-1, sprite.SpriteId);
    }

    [Fact]
    public void Colour_and_alpha_go_into_the_vertices_and_tell_sprites_apart()
    {
        CorvelSprite a = Make<CorvelSprite>();
        CorvelSprite b = Make<CorvelSprite>();
        a.Color = new Color(1, 0.5f, 0, 0.8f);
        Assert.Equal(0.8f, a.Alpha);
        // The difference of 0.000001 is too small to count as a new colour, so green stays at
        // exactly 0.5.
        a.Color = new Color(1, 0.500001f, 0, 0.8f);
        Assert.Equal(0.5f, a.Color.G);
        a.Alpha = 0.25f;
        Assert.All(a.SpriteMesh!.Colors, c => Assert.Equal(new Color(1, 0.5f, 0, 0.25f), c));
        Assert.All(b.SpriteMesh!.Colors, c => Assert.Equal(Color.White, c));
        // Since the tint lives in the vertices, sprites of different colours can go on sharing one
        // material.
        Assert.Same(a.MeshRenderer!.SharedMaterial, b.MeshRenderer!.SharedMaterial);
    }

    [Fact]
    public void An_authored_colour_keeps_its_alpha()
    {
        File.WriteAllText(
            root + "/Glass.template.xml",
            """<object name="Glass"><CorvelSprite _atlasData="Sprites/Fruits" _currentSprite="s2" _color="#FFFFFF80"/></object>"""
        );
        Assets.AddRoot(root, true);
        var glass = EngineObject.Copy(Assets.ByPath<CorvelSprite>("Glass")!);
        // The hex alpha 80 is 128 of 255, about 0.502, and must reach the copy's vertices.
        Assert.Equal(128 / 255f, glass.SpriteMesh!.Colors[0].A, 3);
    }

    [Fact]
    public void A_material_of_the_game_stays_and_only_follows_with_its_texture()
    {
        var sprite = Make<CorvelSprite>();
        // A separate material instance, so the sprite no longer counts as using the atlas's own.
        var own = new Material(sprite.MeshRenderer!.SharedMaterial!);
        sprite.MeshRenderer.SharedMaterial = own;
        Assert.False(sprite.IsUsingOriginalMaterial);
        // "s4" lies on the other page. The sprite keeps the game's material and exchanges only the
        // texture in it.
        sprite.SwitchSprite("s4");
        Assert.Same(own, sprite.MeshRenderer.SharedMaterial);
        Assert.Equal("last@2x", own.MainTexture!.Name);
    }

    [Fact]
    public void A_copy_that_changes_its_page_leaves_the_shared_material_alone()
    {
        var original = Make<CorvelSprite>();
        var copy = EngineObject.Copy(original);
        copy.SwitchSprite("s4");
        Assert.Equal(("page@2x", "last@2x"), (Shown(original), Shown(copy)));
        // The copy must take another material, not write its texture into the one it shares with
        // the original.
        Assert.Equal("page@2x", original.MeshRenderer!.SharedMaterial!.MainTexture!.Name);
        // Destroying the copy must not take the original's mesh with it.
        EngineObject.DestroyNow(copy.Owner);
        Assert.Equal(4, original.SpriteMesh!.VertexCount);
    }

    [Fact]
    public void Clips_drive_plain_numbers()
    {
        var sprite = Make<CorvelAnimationCurveSprite>();
        // The three switches let the clip's tracks for renderer, alpha and sprite id take effect.
        sprite.IsAnimatingRenderer = true;
        sprite.IsAnimatingAlpha = true;
        sprite.IsAnimatingSpriteId = true;
        File.WriteAllText(
            root + "/Drive.clip.xml",
            """
            <clip length="1"><track set="CorvelAnimationCurveSprite._isRendererEnabled" ease="linear">0:0 1:1</track>
            <track set="CorvelAnimationCurveSprite._alpha">0:0.5</track>
            <track set="CorvelAnimationCurveSprite._animationSpriteId">0:2.5</track></clip>
            """
        );
        Assets.AddRoot(root, true);
        var player = sprite.Owner.Add<ClipPlayer>();
        player.Add(Assets.ByPath<Clip>("Drive")!);
        player.Play("Drive");
        // The expected values in these tests fit a host frame of 1/60 second. After 29 frames the
        // linear track is near 0.48 and the renderer is off; three frames later it is near 0.53
        // and the renderer is on. The sprite id 2.5 loses its fraction and gives 2.
        host.Frames(29);
        Assert.Equal((2, false), (sprite.SpriteId, sprite.MeshRenderer!.Enabled));
        // Red brings an alpha of 1, which the running clip has to set back to 0.5 while the colour
        // stays.
        sprite.Color = Color.Red;
        host.Frames(3);
        Assert.Equal(Color.Red.WithAlpha(0.5f), sprite.SpriteMesh!.Colors[0]);
        Assert.True(sprite.MeshRenderer.Enabled);
        sprite.AnimationSpriteId = 1.7f;
        Assert.Equal(1, sprite.SpriteId);
    }

    // ---- frame by frame ----

    static (CorvelAnimatedSprite Sprite, List<string> Heard) Animated(CorvelSpriteAnimationWrapMode mode, int frames, float fps)
    {
        var sprite = Make<CorvelAnimatedSprite>();
        var data = sprite.Owner.Add<CorvelSpriteAnimationData>();
        var clip = new CorvelSpriteAnimationClip
        {
            ClipName = "run",
            FPS = fps,
            CurrentWrapMode = mode,
        };
        // Clip frame i shows sprite "s" + i, so event numbers and sprite names can be compared
        // directly. Fruits has five sprites, so frames should not exceed 5.
        for (int i = 0; i < frames; i++)
            clip.ClipFrames.Add(new CorvelSpriteAnimationFrame(Atlas(), i) { TriggerEvent = true });
        data.AnimationClips.Add(clip);
        sprite.AnimationData = data;
        List<string> heard = [];
        sprite.AnimationEvent += (_, _, _, frame) => heard.Add(frame.ToString());
        // The id is the clip's index: "end0" for the only clip here, "end-1" for a name that is
        // not found.
        sprite.AnimationComplete += (_, id) => heard.Add("end" + id);
        return (sprite, heard);
    }

    [Theory]
    [InlineData(CorvelSpriteAnimationWrapMode.Once, false, "0 1 2 3 end0")]
    [InlineData(CorvelSpriteAnimationWrapMode.Once, true, "0 3 2 1 0 end0")]
    [InlineData(CorvelSpriteAnimationWrapMode.Loop, false, "0 1 2 3 0 1 2 3 0 1")]
    [InlineData(CorvelSpriteAnimationWrapMode.Loop, true, "0 3 2 1 0 3 2 1 0 3 2")]
    [InlineData(CorvelSpriteAnimationWrapMode.PingPong, false, "0 1 2 3 2 1 0 1 2 3")]
    [InlineData(CorvelSpriteAnimationWrapMode.PingPongOnce, false, "0 1 2 3 2 1 0 end0")]
    [InlineData(CorvelSpriteAnimationWrapMode.Single, false, "0 end0")]
    public void Clips_show_their_frames_as_the_mode_says_and_each_raises_its_event(
        CorvelSpriteAnimationWrapMode mode,
        bool reversed,
        string expected
    )
    {
        var (sprite, heard) = Animated(mode, 4, 30);
        sprite.Play("run", reversed);
        List<string> shown = [];
        // At 30 fps a clip frame lasts two host frames. The 19 steps cover 9.5 clip frames, so a
        // forward loop shows ten entries. Reversed play shows frame 0 first and is on frame 3
        // after one step, which gives eleven.
        for (int i = 0; i < 20; i++)
        {
            if (shown.Count == 0 || shown[^1] != sprite.CurrentSprite![1..])
                shown.Add(sprite.CurrentSprite![1..]);
            if (!sprite.IsPlaying)
                break;
            // The last round only records. A further step could raise an event whose sprite would
            // never be added to the shown list.
            if (i < 19)
                host.Frame();
        }
        // Adds the same end mark that the listener writes, so one expected string serves both
        // lists.
        if (!sprite.IsPlaying)
            shown.Add("end0");
        Assert.Equal(expected, string.Join(' ', shown));
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void Frames_that_are_passed_over_raise_their_events()
    {
        // At 210 fps one host frame covers 3.5 clip frames: starting at 1, the clip reaches 4.5
        // and shows "s4". Frames 2 and 3 are never displayed but still raise their events, in
        // order.
        var (sprite, heard) = Animated(CorvelSpriteAnimationWrapMode.Loop, 5, 210);
        sprite.PlayFromFrame("run", 1);
        host.Frame();
        Assert.Equal("s4", sprite.CurrentSprite);
        Assert.Equal(["1", "2", "3", "4"], heard);
        // Half of five frames is 2.5, which falls in frame 2.
        sprite.SetRatio(0.5f);
        Assert.Equal("s2", sprite.CurrentSprite);
    }

    [Fact]
    public void A_listener_may_start_the_next_clip_and_unknown_clips_end_at_once()
    {
        var (sprite, heard) = Animated(CorvelSpriteAnimationWrapMode.Once, 2, 60);
        int again = 1;
        sprite.AnimationComplete += (s, _) =>
        {
            // Restarts the clip on the first completion only. The counter then stays at zero or
            // below, so the second end and the unknown clip below start nothing.
            if (again-- > 0)
                s.Play("run");
        };
        sprite.Play("run");
        host.Frames(2);
        // Two frames at 60 fps have just ended, and the listener's Play must survive the end of
        // the clip that called it.
        Assert.True(sprite.IsPlaying);
        host.Frames(2);
        Assert.False(sprite.IsPlaying);
        heard.Clear();
        sprite.Play("jump");
        Assert.Equal(["end-1"], heard);
        Assert.False(sprite.IsPlaying);
    }

    [Fact]
    public void The_pause_freezes_what_plays_and_wakes_only_that()
    {
        var (runs, _) = Animated(CorvelSpriteAnimationWrapMode.Loop, 5, 60);
        var (stands, _) = Animated(CorvelSpriteAnimationWrapMode.Loop, 5, 60);
        runs.Play("run");
        stands.Play("run");
        // Paused by itself before the global pause, so the global resume must not wake it.
        stands.Pause();
        PauseManager.Instance.Pause();
        host.Frames(3);
        Assert.Equal(("s0", false), (runs.CurrentSprite, runs.IsPlaying));
        PauseManager.Instance.Resume();
        host.Frames(3);
        Assert.Equal(("s3", "s0"), (runs.CurrentSprite, stands.CurrentSprite));
        PauseManager.Instance.Pause();
        // A sprite that is inactive when the pause ends must still be playing once it is active
        // again.
        runs.Owner.Active = false;
        PauseManager.Instance.Resume();
        runs.Owner.Active = true;
        Assert.True(runs.IsPlaying);
    }

    [Fact]
    public void Many_animated_sprites_make_no_garbage()
    {
        for (int i = 0; i < 100; i++)
        {
            // The rates run from 30 to 59, so the sprites change frames at different moments.
            var sprite = Animated(CorvelSpriteAnimationWrapMode.Loop, 5, 30 + i % 30).Sprite;
            // The recording listener builds strings and grows a list, which would count as
            // garbage. The end listener can stay, since a loop does not complete.
            sprite.AnimationEvent = null;
            sprite.Play(0);
        }
        // A first run gets one-time allocations out of the way before the counting starts.
        host.Frames(20);
        long before = GC.GetAllocatedBytesForCurrentThread();
        host.Frames(20);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    // ---- data ----

    [Fact]
    public void A_map_whose_lists_do_not_match_is_refused()
    {
        var map = new DictionaryStringSpriteData();
        for (int i = 0; i < 3; i++)
            map.Add("s" + i, new SpriteData());
        // Copies the map into its key and value lists. Removing one value then leaves 3 keys
        // against 2 values, which AfterRead must refuse instead of pairing them wrongly.
        map.BeforeWrite();
        map.Values.RemoveAt(0);
        Assert.StartsWith(
            "There are 3 keys and 2 values after deserialization.",
            Assert.Throws<InvalidDataException>(map.AfterRead).Message
        );
    }

    [Fact]
    public void The_builder_keeps_its_settings_and_sorts_as_people_count()
    {
        var resolution = new AtlasBuilderResolution { Scale = 0.5f, DicingSize = 32 };
        // A scale of 0 and a dicing size of 1 are rejected silently, and the earlier values
        // remain.
        resolution.Scale = 0;
        resolution.DicingSize = 1;
        Assert.Equal(("@0.5x", 32), (resolution.ToString(), resolution.DicingSize));
        // The larger scale sorts first, so 0.5 comes after 2.
        Assert.True(resolution.CompareTo(new AtlasBuilderResolution { Scale = 2 }) > 0);

        var builder = new SceneObject("Builder").Add<CorvelSpriteAtlasBuilder>();
        builder.PvrtcExtraPadding = 4;
        builder.BeforeWrite();
        // Only the first BeforeWrite carries the builder's padding into the settings and marks
        // them initialized. The second finds them initialized and leaves the 4 alone.
        builder.PvrtcExtraPadding = 5;
        builder.BeforeWrite();
        Assert.Equal(
            (4, true, 4),
            (builder.Settings.PvrtcExtraPadding, builder.Settings.IsInitialized, builder.Settings.Copy().PvrtcExtraPadding)
        );
        builder.Initialize();
        // A second call must not add another default resolution.
        builder.Initialize();
        Assert.Single(builder.Resolutions);

        foreach (string path in (string[])["a/tile10.png", "a/tile2.png", "a/tile1.png"])
            builder.TextureInfoContainer.Add(path);
        // Runs of digits compare as numbers, so "tile2" comes before "tile10", and leading zeros
        // do not matter: "a007" equals "a7".
        builder.TextureInfoContainer.SortByName();
        Assert.Equal(["tile1", "tile2", "tile10"], builder.TextureInfoContainer.TextureInfos.Select(t => t.Name));
        Assert.Equal(0, CorvelSpriteAtlasBuilderTextureListContainer.NaturalSort("a007", "a7"));
    }
}
