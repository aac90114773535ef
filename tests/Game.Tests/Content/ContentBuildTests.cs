/*
 * Writes a small content folder, runs ContentBuild on it and checks the files it makes, the assets
 * loaded from them and the messages it prints. Build returns the number of faults, 0 for a clean
 * run, and their texts go to the error output. The console is therefore redirected for the length
 * of a test. Several tests build twice into the same folder, where the second run meets the
 * results of the first.
 */
using System.Globalization;
using Corvel.ContentTool;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Content;

public sealed class ContentBuildTests : IDisposable
{
    readonly TestHost host = new();
    readonly string from;
    readonly string to;
    readonly StringWriter output = new();
    readonly StringWriter errors = new();
    /// <summary>
    /// Field initializers run before the constructor's body, so these two still get the real
    /// console. Dispose has to put it back, because the console is shared by the whole process.
    /// </summary>
    readonly TextWriter console = Console.Out;
    readonly TextWriter consoleErrors = Console.Error;

    public ContentBuildTests()
    {
        from = host.DataFolder + "/content";
        to = host.DataFolder + "/built";
        Console.SetOut(output);
        Console.SetError(errors);
    }

    public void Dispose()
    {
        Console.SetOut(console);
        Console.SetError(consoleErrors);
        host.Dispose();
    }

    void Write(string file, string text) => TestHost.Write($"{from}/{file}", text);

    /// <summary>
    /// The view box equals the size, so one unit in the drawing is one unit of the sprite before
    /// any zoom.
    /// </summary>
    static string Drawing(int width, int height, string inside) =>
        $"<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{width}\" height=\"{height}\" viewBox=\"0 0 {width} {height}\">{inside}</svg>";

    /// <summary>
    /// Makes a new ContentBuild each time, so a second build finds out what has changed from the
    /// folders, as a new run of the tool would.
    /// </summary>
    int Build() => new ContentBuild(from, to).Run();

    [Fact]
    public void An_atlas_keeps_the_drawn_size_in_both_densities()
    {
        Write("Art/wall.svg", Drawing(40, 20, "<rect width='40' height='20' fill='#00F'/>"));
        Write("Art/plum-tint.svg", Drawing(60, 60, "<rect x='10' y='20' width='30' height='10' fill='#808080'/>"));
        // The two tiles share one drawing and differ in their pivot, while tile2 stands outside
        // the group and is zoomed. The wall fills its canvas; the plum leaves clear space around
        // it.
        Write(
            "Art/atlases/Fruits.atlas.xml",
            """
            <atlas><group name="wall"><sprite name="tile10" file="../wall.svg"/><sprite name="tile11" file="../wall.svg" pivot="0 0"/></group>
            <sprite name="tile2" file="../plum-tint.svg" pivot="10 60" zoom="1.5"/></atlas>
            """
        );
        Assert.Equal(0, Build());
        Assets.AddRoot(to);
        var atlas = Assets.ByPath<CorvelSpriteAtlasData>("Sprites/Fruits")!;
        // Numbers in names are sorted by value: tile2 comes before tile10, though it is written
        // last and plain text order would put it last too.
        Assert.Equal(["tile2", "tile10", "tile11"], atlas.Sprites);
        Assert.Equal([2f, 1], atlas.Resolutions.Select(r => r.Scale));
        foreach (var resolution in atlas.Resolutions)
        {
            // One pixel of the picture measured in sprite units: 1 / (1.5 * 2) = 0.33 at 2x and 1
            // / 1.5 = 0.67 at 1x.
            float pixel = 1 / (1.5f * resolution.Scale); // one clear pixel around what is seen
            var plum = resolution.SpriteDataList["tile2"];
            // The plum spans x 10 to 40 and y 20 to 30, counted from the top. Seen from the pivot
            // at 10, 60 that is x 0 to 30 with the upper edge at 60 - 20 = 40, and the clear pixel
            // is added on each side. The zoom sharpens the picture but does not enlarge the
            // sprite.
            Assert.Equal(0 - pixel, plum.Vertices![0].X, 0.4f);
            Assert.Equal(30 + pixel, plum.Vertices[3].X, 0.4f);
            Assert.Equal(40 + pixel, plum.Vertices[3].Y, 0.4f);
            Assert.Equal($"Sprites/Fruits/Fruits-Tint@{resolution.Scale}x", plum.Material);
            Assert.True(Assets.ByPath<Material>(plum.Material)!.IsTinted);
            var wall = Assets.ByPath<Material>(resolution.SpriteDataList["tile10"].Material)!;
            Assert.Equal($"wall@{resolution.Scale}x", wall.Name);
            Assert.True(wall.MainTexture!.IsOpaque);
            Assert.False(Assets.ByPath<Material>(plum.Material)!.MainTexture!.IsOpaque);
            // Without a pivot the middle is taken, so the far corner of the 40 by 20 wall lies at
            // 20, 10. No clear pixel is added, as the drawing reaches its edges.
            Assert.Equal(new Vector3(20, 10), resolution.SpriteDataList["tile10"].Vertices![3]);
            Assert.Equal(resolution.SpriteDataList["tile10"].Uvs, resolution.SpriteDataList["tile11"].Uvs); // drawn once
        }
    }

    [Fact]
    public void One_changed_drawing_gives_the_same_atlas_as_a_whole_build()
    {
        Write("Art/a.svg", Drawing(20, 20, "<circle cx='10' cy='10' r='9' fill='#F00'/>"));
        Write("Art/b-tint.svg", Drawing(20, 20, "<rect width='20' height='20' fill='#888'/>"));
        Write("Art/c.svg", Drawing(20, 20, "<rect width='20' height='20' fill='#00F'/>"));
        // The first group's name is the beginning of the second's, so a build that matched its
        // files by prefix would touch 10 when 1 changes.
        Write(
            "Art/atlases/Fruits.atlas.xml",
            """
            <atlas><group name="1"><sprite name="a" file="../a.svg"/><sprite name="b" file="../b-tint.svg"/></group>
            <group name="10"><sprite name="c" file="../c.svg"/></group></atlas>
            """
        );
        Build();
        var wall = File.GetLastWriteTimeUtc(to + "/Sprites/Fruits/10@2x.pixels");
        // The drawing also grows from 20 to 30 wide, so its neighbour in the group may have to
        // move, not just the colours change.
        Write("Art/a.svg", Drawing(30, 20, "<circle cx='12' cy='10' r='9' fill='#0F0'/>"));
        Build();
        Assert.Equal(wall, File.GetLastWriteTimeUtc(to + "/Sprites/Fruits/10@2x.pixels"));
        // Builds the same sources into an empty folder. The names are compared first, so that
        // leftovers and missing files show, then the bytes of each file.
        string whole = host.DataFolder + "/whole";
        new ContentBuild(from, whole).Run();
        string[] files = [.. Directory.GetFiles(whole, "*", SearchOption.AllDirectories).Select(f => Path.GetRelativePath(whole, f))];
        Assert.Equal(
            files.Order(),
            Directory.GetFiles(to, "*", SearchOption.AllDirectories).Select(f => Path.GetRelativePath(to, f)).Order()
        );
        foreach (string file in files)
            Assert.Equal(File.ReadAllBytes($"{whole}/{file}"), File.ReadAllBytes($"{to}/{file}"));
    }

    [Fact]
    public void Only_what_changed_is_made_anew_and_what_has_no_source_goes()
    {
        Write("Art/a.svg", Drawing(8, 8, "<circle cx='4' cy='4' r='3'/>"));
        Write("Art/atlases/textures.txt", "Textures/A a.svg readable\nTextures/B a.svg\n");
        Write("Words.txt", "hello");
        Write("aliases.txt", "plum Textures/A\n");
        Build();
        Assert.Contains("3 of 3 made anew", output.ToString());
        var first = Directory.GetFiles(to, "*", SearchOption.AllDirectories).ToDictionary(f => f, File.ReadAllBytes);
        Write("Words.txt", "goodbye");
        File.Delete(to + "/Textures/B.pixels");
        Build();
        // One source was edited and one result deleted; each is reason enough to make a thing
        // anew. The output still holds the first build's line, which the different number tells
        // apart.
        Assert.Contains("2 of 3 made anew", output.ToString());
        Assert.Equal(first[to + "/Textures/B.pixels"], File.ReadAllBytes(to + "/Textures/B.pixels"));
        File.Delete(from + "/Words.txt");
        Build();
        Assert.False(File.Exists(to + "/Words.txt"));
        Assets.AddRoot(to);
        Assert.True(Assets.ByPath<Texture>("Textures/A")!.IsReadable);
        Assert.Equal("Textures/A", Assets.Roots[0].Aliases.Find(a => a.Key == "plum").Path);
        // The texture keeps the drawn width of 8 but holds 16 pixels across, twice the density.
        Assert.Equal((8, 16), (Assets.ByPath<Texture>("Textures/B")!.Width, Assets.ByPath<Texture>("Textures/B")!.PixelWidth));
    }

    [Fact]
    public void All_faults_are_named_with_their_places()
    {
        Write("Art/atlases/Fruits.atlas.xml", "<atlas>\n <sprite file=\"../gone.svg\"/>\n <fruit/>\n</atlas>");
        Write("Art/atlases/textures.txt", "Textures/A gone.svg");
        // The position is that of the name in the closing tag: in the second line, </a> begins at
        // column 4 and its name at 6.
        Write("Broken.asset.xml", "<a>\n<b></a>");
        Write("aliases.txt", "plum Nowhere");
        // The two names need a file system that tells case apart; elsewhere the second would
        // overwrite the first.
        Write("Twin.txt", "");
        Write("twin.txt", "");
        // The sum is just a lower bound. What matters is that one build goes on after a fault and
        // reports them all, each with line and column.
        Assert.True(Build() >= 5);
        string all = errors.ToString();
        foreach (
            string fault in (string[])
                [
                    "Fruits.atlas.xml(2,3): there is no drawing '../gone.svg'",
                    "Fruits.atlas.xml(3,3): an atlas has no 'fruit'",
                    "textures.txt(1,1): there is no drawing 'gone.svg'",
                    "Broken.asset.xml(2,6)",
                    "aliases.txt(1,1): there is no resource 'Nowhere'",
                    "differ only in case",
                ]
        )
            Assert.Contains(fault, all);
    }

    [Fact]
    public void Recipes_share_steps_lines_and_trays_and_their_faults_are_named_where_they_were_written()
    {
        // The question mark makes scene optional: when nobody gives it, the whole attribute
        // disappears. dish has no mark and must be given; it is also handed on to Calling under
        // the name line.
        Write(
            "XML/Steps/Lunch.xml",
            """
            <steps>
              <Pack scene="{scene?}">
                <thing name="{dish}"/></Pack>
              <Eat><VoiceOvers of="Calling" line="{dish}"/></Eat>
            </steps>
            """
        );
        Write("XML/Steps/VoiceOvers/Calling.xml", "<VoiceOvers>\n<Call path='{line}'/></VoiceOvers>");
        Write("XML/Recipes/Soup.xml", "<recipe><steps>\n<steps of='Lunch' dish='Pot'/>\n<Wash/></steps></recipe>");
        Assert.True(Build() == 0, errors.ToString());
        string built = File.ReadAllText(to + "/XML/Recipes/Soup.xml");
        // Indentation and the space before a closing slash are stripped, so that only the content
        // counts. The content of Lunch has replaced the inner steps element, whereas VoiceOvers
        // stays as an element around its shared lines.
        Assert.Equal(
            """<recipe><steps><Pack><thing name="Pot"/></Pack><Eat><VoiceOvers><Call path="Pot"/></VoiceOvers></Eat><Wash/></steps></recipe>""",
            string.Concat(built.Split('\n').Select(line => line.Trim())).Replace(" />", "/>")
        );
        // Finds the first such element in the built recipe and asks where it was written. The text
        // is cut just after the "<", so the number of lines gives the line, and the last line's
        // length plus one the column of the name: "    <" has 5 characters, so column 6.
        string FaultAt(string element)
        {
            string[] before = built[..(built.IndexOf("<" + element, StringComparison.Ordinal) + 1)].Split('\n');
            return RecipeBuild.AtItsSource($"XML/Recipes/Soup.xml({before.Length},{before[^1].Length + 1}): no", from);
        }
        Assert.Equal("XML/Steps/Lunch.xml(3,6): no, for XML/Recipes/Soup.xml", FaultAt("thing"));
        Assert.Equal("XML/Steps/VoiceOvers/Calling.xml(2,2): no, for XML/Recipes/Soup.xml", FaultAt("Call"));
        Assert.Equal("XML/Recipes/Soup.xml(3,2): no", FaultAt("Wash"));

        // One fault for each recipe: a value missing, one too many, a shared file that does not
        // exist, and a missing tray inside Party. The last is reported in Party.xml, where it was
        // written, and not in the recipe that uses it.
        Write("XML/Recipes/Soup.xml", "<recipe><steps>\n<steps of='Lunch'/></steps></recipe>");
        Write("XML/Recipes/Stew.xml", "<recipe><steps>\n<steps of='Lunch' dish='Pot' spoon='Big'/></steps></recipe>");
        Write("XML/Recipes/Tea.xml", "<recipe><steps>\n<steps of='Tea'/></steps></recipe>");
        Write("XML/Recipes/Cake.xml", "<recipe><steps><steps of='Party'/></steps></recipe>");
        Write("XML/Steps/Party.xml", "<steps>\n<Sing><Tray of='Songs'/></Sing></steps>");
        Assert.Equal(4, Build());
        Assert.Contains("Soup.xml(2,2): XML/Steps/Lunch.xml needs 'dish'", errors.ToString());
        Assert.Contains("Stew.xml(2,30): XML/Steps/Lunch.xml asks for no 'spoon'", errors.ToString());
        Assert.Contains("Tea.xml(2,2): there is no XML/Steps/Tea.xml", errors.ToString());
        Assert.Contains("Party.xml(2,8): there is no XML/Steps/Tray/Songs.xml", errors.ToString());
    }

    [Fact]
    public void Characters_walk_without_sliding_and_leave_nothing_behind()
    {
        Write(
            "Prefabs/Characters/Bean.template.xml",
            """
            <object name="Bean"><ClipPlayer Clips="Clips/Bean/Walk;Clips/Bean/Idle"/>
              <object name="Root"><object name="Size" scale="0.5">
                <object name="LegLeft" at="-20 60"/><object name="LegRight" at="20 60"/>
                <object name="Torso" at="0 60"><object name="Ears" at="0 100"/></object>
              </object></object></object>
            """
        );
        Write(
            "Clips/All.moves.xml",
            """
            <moves>
              <character name="Bean"><spring part="Ears" tip="0 40"/></character>
              <pose name="side"/> <pose name="breathe" Torso="y:3"/>
              <clip name="Walk" length="2" size="0.5"><walk from="0" steps="5" x="-300 0" step="0.3" stops="true"/><key time="2"/></clip>
              <clip name="Idle" length="2" loops="true"><key time="0" x="0" y="0"/><key time="1" pose="breathe"/><key time="2"/></clip>
            </moves>
            """
        );
        Assert.True(Build() == 0, errors.ToString());
        Assets.AddRoot(to);
        var bean = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Characters/Bean")!);
        var player = bean.Get<ClipPlayer>()!;
        var feet = new[] { bean.Child("Root/Size/LegLeft")!.Transform, bean.Child("Root/Size/LegRight")!.Transform };
        const float Step = 0.01f;
        float carried = 0;
        var before = new Vector3[2];
        // Five steps of 0.3 seconds make 1.5 seconds, so the loop covers the walk and leaves out
        // the standing still after it.
        for (float time = 0; time < 1.5f; time += Step)
        {
            player.Pose("Walk", time);
            for (int i = 0; i < 2; i++)
            {
                // The sole is 60 below the leg's joint in the leg's own space; ToWorld brings in
                // the scale, the leg's turn and the movement of the body.
                var sole = feet[i].ToWorld(new Vector3(0, -60, 0));
                // A foot counts as standing when it was low in this sample and in the one before.
                // The first sample has nothing before it and is skipped.
                if (time > 0 && sole.Y < 0.8f && before[i].Y < 0.8f) // on the ground
                {
                    carried += Step;
                    Assert.True(
                        MathF.Abs(sole.X - before[i].X) < 0.6f,
                        string.Create(CultureInfo.InvariantCulture, $"the foot slides by {sole.X - before[i].X} at {time}")
                    );
                }
                before[i] = sole;
            }
        }
        // Guards against a pass without a check: if neither foot ever came near the ground, no
        // slide would have been measured. More than 0.4 seconds means over 40 samples, with both
        // feet counted.
        Assert.True(carried > 0.4f);
        player.Pose("Walk", 2);
        // The last argument is a number of decimal places, not a tolerance.
        Assert.Equal(0, bean.Child("Root")!.Transform.LocalPosition.X, 2);
        player.Pose("Walk", 0.2f);
        // Idle follows in the middle of a step. Its keys name neither leg, yet the leg has to be
        // back at its place from the template, x -20, and without a turn; otherwise the walk would
        // show through in the next clip.
        player.Pose("Idle", 0);
        Assert.Equal((0f, -20f, 0f), (bean.Child("Root")!.Transform.LocalPosition.X, feet[0].LocalPosition.X, feet[0].LocalAngle));
    }
}
