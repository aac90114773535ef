/*
 * Checks that pictures are read and brought to the card before something draws them, and let go
 * afterwards. The tests with files write pictures, scenes and templates into a folder, hand it to
 * Assets.AddRoot, then call ReadAhead or Foresight. Other threads read while frames carry the work
 * on, so Wait runs frames until a condition holds. The last test needs no files: Rehearsal notes
 * what scenes draw with and goes through that list again unseen.
 */
namespace Corvel.Engine.Tests.Drawing;

/// <summary>Pictures that are on the card before anything shows them.</summary>
public sealed class ReadAheadTests : Studio
{
    readonly string folder;

    /// <summary>
    /// The base class has built Host by now, so its data folder can be used.
    /// </summary>
    public ReadAheadTests()
    {
        folder = Path.Combine(Host.DataFolder, "res");
        Directory.CreateDirectory(folder);
    }

    void Write(string name, string text) => TestHost.Write(Path.Combine(folder, name), text);

    /// <summary>Each row is as bright as it is high.</summary>
    void WritePicture(string name, int width, int height)
    {
        // i / 4 / width is the row, spread over 0 to 255: four rows give 0, 85, 170 and 255. With
        // one row Math.Max prevents a division by zero and the row is 0. Alpha is full.
        var pixels = new byte[width * height * 4];
        for (int i = 0; i < pixels.Length; i++)
            pixels[i] = i % 4 == 3 ? byte.MaxValue : (byte)(i / 4 / width * 255 / Math.Max(1, height - 1));
        string file = Path.Combine(folder, name + PackedPicture.Ending);
        // Names such as Pages/Things@2x contain a folder that may not exist yet.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, PackedPicture.Pack(width, height, pixels));
    }

    /// <summary>
    /// Gives up after 1000 frames, so a picture that does not come fails the test instead of
    /// hanging it. The condition is asked again at the end and must bear repeated calls.
    /// </summary>
    void Wait(Func<bool> until)
    {
        for (int i = 0; i < 1000 && !until(); i++)
        {
            Host.Frame();
            Thread.Sleep(2); // other threads read
        }
        Assert.True(until());
    }

    [PictureTheory]
    [InlineData(false)] // all of it has come
    [InlineData(true)] // it is drawn when only a part is there
    public void Large_pictures_come_whole_although_they_come_in_pieces(bool isDrawnEarly)
    {
        WritePicture("Tower", 512, 1024);
        Assets.AddRoot(folder);
        var tower = Assets.ByPath<Texture>("Tower")!;
        tower.ReadAhead();
        // No frame runs here; Arrive is called until the first part is there. Paint.Picture then
        // has to bring the rest by itself.
        if (isDrawnEarly)
            Assert.True(SpinWait.SpinUntil(() => tower.Arrive() == Texture.Arrival.InPieces, 10_000)); // a frame would bring the next piece
        else
            Wait(() => tower.IsOnCard);
        Assert.Equal(!isDrawnEarly, tower.IsOnCard);
        Paint.Picture(Target, tower, new Area(0, 0, 64, 64), Color.White);
        var seen = Target.Read();
        // A target row y shows 16 picture rows, on average (16y + 7.5) * 255 / 1023, or about 4y +
        // 2; the range allows 4 either way. Row 0 expects 2, row 63 about 253.
        foreach (int y in (int[])[0, 20, 40, 63])
            Assert.InRange(seen[32, y].R, y * 4 - 2, y * 4 + 6);
        Wait(() => !Graphics.IsExpecting);
    }

    [PictureTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_waits_for_a_picture_whose_file_has_gone(bool isReadAhead)
    {
        WritePicture("Gone", 8, 8);
        Assets.AddRoot(folder);
        var gone = Assets.ByPath<Texture>("Gone")!;
        // The file goes only after ByPath has found the picture, so it is the reading that fails,
        // not the search.
        File.Delete(Path.Combine(folder, "Gone" + PackedPicture.Ending));
        Host.Expect("cannot be read");
        if (isReadAhead)
            gone.ReadAhead();
        else
            Paint.Picture(Target, gone, new Area(0, 0, 64, 64), Color.White);
        // A failed picture also counts as being on the card; otherwise whoever waits for IsOnCard
        // would wait for good.
        Wait(() => gone.IsOnCard && !Graphics.IsExpecting);
    }

    /// <summary>
    /// Sizes are halved and rounded up, so 3 becomes 2 and 1 stays 1. Each two rows are averaged
    /// and cut down: (0 + 85) / 2 gives 42, (170 + 255) / 2 gives 212. With 256 rows the brightness
    /// equals the row, so rows 2 and 3 give 2.
    /// </summary>
    [Theory]
    [InlineData(4, 4, 2, 2, new[] { 42, 212 })]
    [InlineData(1, 4, 1, 2, new[] { 42, 212 })]
    [InlineData(3, 1, 2, 1, new[] { 0 })]
    [InlineData(2, 256, 1, 128, new[] { 0, 2, 4 })] // in several bands
    public void Dense_pictures_are_mixed_down_to_what_the_screen_shows(int width, int height, int toWidth, int toHeight, int[] rows)
    {
        WritePicture("Dense", width, height);
        Write(ResourceRoot.CatalogueName, $"Dense\t{PackedPicture.Ending}\t\tdense=2\n");
        // The limit is static and outlives this test, so the finally block puts it back even after
        // a failure.
        float before = Texture.LargestDensity;
        Texture.LargestDensity = 1;
        try
        {
            Assets.AddRoot(folder);
            var small = Assets.ByPath<Texture>("Dense")!;
            Assert.Equal((toWidth, toHeight), (small.PixelWidth, small.PixelHeight));
            for (int y = 0; y < rows.Length; y++)
                Near(new Color32((byte)rows[y], (byte)rows[y], (byte)rows[y]), small[toWidth - 1, y]);
        }
        finally
        {
            Texture.LargestDensity = before;
        }
    }

    [PictureFact]
    public void What_the_next_scene_will_show_is_there_before_it()
    {
        foreach (string name in (string[])["Pages/Things@2x", "Pages/Things@1x", "Pictures/Wall", "Pictures/Elsewhere"])
            WritePicture(name, 8, 8);
        Write("Pages/Things@2x.material.xml", """<material texture="Pages/Things@2x"/>""");
        Write("Scenes/Kitchen.scene.xml", """<scene><object name="Wall"><X Lid="Items/Lid" Picture="Pictures/Wall"/></object></scene>""");
        Write("Items/Lid.template.xml", "<object/>");
        Write("Scenes/Other.scene.xml", """<scene><object name="Wall"><X Picture="Pictures/Elsewhere"/></object></scene>""");
        // The way to this page has several steps: the text names the tool Spoon, whose template
        // below Items/ names an atlas and a sprite; the atlas has that sprite in two materials,
        // and density 2 picks the one of Things@2x with its texture.
        Write("Items/Tools/Spoon.template.xml", """<object name="Spoon"><X Atlas="Pages/Things" Sprite="Spoon"/></object>""");
        Write(
            "Pages/Things.template.xml",
            """<object name="Things"><CorvelSpriteAtlasData><item Name="Spoon" Material="Pages/Things@2x"/><item Name="Spoon" Material="Pages/Things@1x"/></CorvelSpriteAtlasData></object>"""
        );
        Assets.AddRoot(folder);
        File.Delete(Path.Combine(folder, "Items/Lid.template.xml")); // what else is named comes all the same
        // Asking by path does not itself load the picture, or the two checks for False below could
        // not hold.
        bool IsThere(string path) => Assets.ByPath<Texture>(path)!.IsOnCard;

        Foresight.Prepare("Kitchen", """<Mix tool="Spoon"/>""", "Items/", 2);
        Wait(() => IsThere("Pictures/Wall") && IsThere("Pages/Things@2x"));
        Assert.False(IsThere("Pictures/Elsewhere"));
        Assert.False(IsThere("Pages/Things@1x"));
    }

    [PictureFact]
    public void What_was_read_ahead_for_a_scene_stays_until_that_scene_goes()
    {
        foreach (string name in (string[])["Pictures/Wall", "Pictures/Hat", "Pictures/Street"])
            WritePicture(name, 8, 8);
        Write("Scenes/Kitchen.scene.xml", """<scene><object name="Wall"><X Picture="Pictures/Wall"/></object></scene>""");
        Write("Scenes/Yard.scene.xml", """<scene><object name="Street"><X Picture="Pictures/Street"/></object></scene>""");
        Assets.AddRoot(folder);
        // Leftovers have to go before counting, or a later Clean would lower the count below this
        // start.
        Clean();
        int before = Graphics.TextureCount;
        // Counts the textures that survive a cleaning although nothing in the test refers to them:
        // those that Foresight holds.
        int Held()
        {
            Clean();
            return Graphics.TextureCount - before;
        }

        Foresight.Prepare("Kitchen", "", "Items/", 1);
        Wait(() => Graphics.TextureCount == before + 1);
        Assert.Equal(1, Held());
        Foresight.Prepare("Yard", "", "Items/", 1); // the kitchen has opened
        // The hat is added to the open scene, not to the one being prepared. Wall, hat and street
        // make 3; Leave drops the first two and the street remains.
        Foresight.PrepareMore("""hat="Pictures/Hat" """, "Items/", 1);
        Wait(() => Graphics.TextureCount == before + 3);
        Assert.Equal(3, Held());
        Foresight.Leave();
        Assert.Equal(1, Held());
        Assert.True(Assets.ByPath<Texture>("Pictures/Street")!.IsOnCard);
    }

    /// <summary>
    /// The second frame follows the finalizers, so that work they leave for a frame is done before
    /// textures are counted.
    /// </summary>
    void Clean()
    {
        Assets.ReleaseUnused();
        Host.Frame();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Host.Frame();
    }

    [PictureFact]
    public void What_was_noted_is_drawn_behind_a_curtain_and_nobody_sees_it()
    {
        Rehearsal.Note();
        Scenes.Create("Yard");
        var masked = Square(Named("Masked Picture"), 8);
        Look();
        Scenes.Create("Kitchen");
        // Without this the kitchen would also draw with the yard's material, and the list would no
        // longer tell the scenes apart.
        masked.Owner.Active = false;
        Square(new Material { MainTexture = Plain(255, 0, 0) });
        Look();
        // The list is made into text before Statics.Reset clears the state it comes from.
        string list = string.Join('\n', Rehearsal.Noted);
        Assert.Equal(2, Rehearsal.Noted.Count());
        Statics.Reset();

        // The strange, empty and broken lines in front must be skipped without spoiling the real
        // ones.
        Rehearsal.Prepare("of another game|window\n\nhalf a li\n" + list);
        Host.Frames(3);
        Assert.True(Graphics.IsExpecting); // until a curtain is closed
        Target.Clear(Color.Clear);
        Rehearsal.Note();
        Scenes.Create("Kitchen");
        Rehearsal.Advance();
        // One Advance goes through one entry, and the kitchen's comes before the yard's although
        // it was noted later.
        Assert.Contains("Unlit Transparent", Assert.Single(Rehearsal.Noted)); // what this scene draws with comes first
        Wait(() =>
        {
            Graphics.HurryExpected();
            return !Graphics.IsExpecting;
        });
        // Target was cleared before the rehearsal and is still empty, so nothing was drawn into
        // it.
        Assert.Equal(0, Target.Read()[32, 32].A);
    }
}
