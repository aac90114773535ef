/*
 * Runs the whole game without a window and steers it with touch scripts, either from the scripts
 * folder or written inline. One theory plays each script file, over several runs if the script has
 * them. The other tests reach a chosen moment by script and then inspect live objects: the camera,
 * the picnic table and the looping sounds. Each test makes its host before it starts the game,
 * since the host carries the data folder and the frames.
 */
using Corvel.Audio;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>Every script of tests/Play, without a window.</summary>
public sealed class PlayTests
{
    /// <summary>
    /// Ordinal order keeps the list the same whatever order the file system returns. The names lose
    /// their extension because ScriptFile is given the bare name.
    /// </summary>
    public static TheoryData<string> Scripts =>
        [
            .. Directory
                .GetFiles(WholeGame.Scripts, "*.touches")
                .Order(StringComparer.Ordinal)
                .Select(f => Path.GetFileNameWithoutExtension(f)),
        ];

    [Theory, MemberData(nameof(Scripts))]
    public void Plays_to_its_end(string name)
    {
        string file = WholeGame.ScriptFile(name);
        string saved = Directory.CreateTempSubdirectory("kitchen").FullName;
        TouchScript script;
        int run = 0;
        // Each run gets a new host on the same data folder, so a later run finds what an earlier
        // one saved. The host is disposed at the end of each pass, before the next one opens the
        // folder. The script is declared outside the loop because the loop's condition reads it.
        do
        {
            using var host = new TestHost(dataFolder: saved);
            // The run index is 0 on the first pass, 1 on the second, and so on.
            script = TouchScript.FromFile(file, run++);
            foreach (string own in script.Content)
                Assets.AddRoot(own, first: true);
            WholeGame.Start(host, script.StartOptions);
            host.Play(script);
        } while (script.HasNextRun);
        Directory.Delete(saved, true);
    }

    /// <summary>
    /// Replaces the Kebabs recipe with one whose only step is empty. Touching that card must leave
    /// the main menu up, and the Cupcake card must still open its dish afterwards, which shows that
    /// the cards accept touches again.
    /// </summary>
    [Fact]
    public void A_card_whose_dish_cannot_be_cooked_gives_the_cards_back()
    {
        using var host = new TestHost();
        string more = Path.Combine(host.DataFolder, "content");
        string recipes = Path.Combine(more, "XML/Recipes");
        Directory.CreateDirectory(recipes);
        File.WriteAllText(
            Path.Combine(recipes, "Kebabs.xml"),
            """<recipe><Components><Component name="Air" prefabName="Air" type="DESSERT"/></Components><steps><Empty><components><component name="Air"/></components></Empty></steps></recipe>"""
        );
        WholeGame.Start(host, []);
        // With first set, this folder goes ahead of the roots already there, so its Kebabs.xml is
        // found before another of that name.
        Assets.AddRoot(more, first: true);
        host.Play(
            """
            wait view LEGAL_PROMPT within 10
            touch Confirm
            wait view LANDING_PAGE within 10
            touch Play
            wait view SCHOOL_YARD within 10
            touch Skip
            wait view MAIN_MENU within 20
            wait 6
            touch Kebabs
            wait 4
            expect view MAIN_MENU
            touch Cupcake
            wait view ADD_INGREDIENTS within 12
            """
        );
    }

    [Theory]
    [InlineData(7.8f)] // the camera sets out while the curtain shuts
    [InlineData(8.3f)] // it is on its way
    public void Whoever_skips_the_morning_while_the_bell_rings_finds_the_cafeteria_in_its_place(float bell)
    {
        using var host = new TestHost();
        WholeGame.Start(host, []);
        host.Play(
            $"""
            wait view LEGAL_PROMPT within 10
            touch Confirm
            wait view LANDING_PAGE within 10
            touch Play
            wait view SCHOOL_YARD within 10
            wait {bell}
            touch Skip
            wait view MAIN_MENU within 20
            wait 0.5
            """
        );
        // The wait counts from the school yard's appearance, so both rows skip at a different
        // point of the camera's way. Half a second into the menu the position and size must match
        // exactly; a camera still moving would fail.
        Assert.Equal((new Vector3(0, 0, -500), 384f), (Camera.Main!.Transform.Position, Camera.Main.OrthographicSize));
        host.Play("touch Cupcake\nwait view ADD_INGREDIENTS within 12"); // Yuzette is still on her way
    }

    /// <summary>
    /// Two checks share one height, Edge. The friends' highest point must not rise above it in the
    /// first frame, and the table's lowest point must stay at or under it for 40 frames, so no gap
    /// opens beneath the table.
    /// </summary>
    [Fact]
    public void Nobody_is_seen_below_the_picnic_table_while_it_comes()
    {
        const float Edge = -384;
        using var host = new TestHost();
        WholeGame.Start(host, ["--scene", "SchoolYard"]);
        host.Play("wait view SCHOOL_YARD within 10");
        var company = SceneObject.FindFirst<LunchCompany>()!;
        company.m_Table!.Play("Come");
        host.Frames(1);
        // The table has a clip player of its own and is left out, as it is meant to be seen.
        var friends = company.GetAllInChildren<ClipPlayer>().FindAll(friend => friend != company.m_Table);
        Assert.All(friends, friend => Assert.InRange(DishPlace.SeenBounds(friend.Owner)!.Value.Max.Y, -1000, Edge));
        var table = company.GetAllInChildren<CorvelSprite>().Find(picture => picture.Name == "Table")!;
        for (int frame = 0; frame < 40; frame++)
        {
            Assert.InRange(DishPlace.SeenBounds(table.Owner)!.Value.Min.Y, -1000, Edge);
            host.Frames(1);
        }
    }

    [Fact]
    public void The_cafeteria_is_heard_behind_a_question_and_at_the_shelf_and_not_in_a_dish()
    {
        using var host = new TestHost();
        WholeGame.Start(host, ["--scene", "Cafeteria"]);
        host.Play("wait view MAIN_MENU within 20\nwait 6");
        Assert.True(IsHeard());
        // The first Escape lays the question over the menu, and the second takes it away again.
        host.Play("key Escape\nwait 2\nexpect not view MAIN_MENU");
        Assert.True(IsHeard());
        host.Play("key Escape\nwait view MAIN_MENU within 5\nwait 2");
        Assert.True(IsHeard());
        FlowManager.Instance.TriggerAction("GO_TO_GALLERY");
        host.Play("wait view GALLERY within 20\nwait 2");
        Assert.True(IsHeard());
        FlowManager.Instance.TriggerAction("GO_TO_MAIN_MENU");
        host.Play("wait view MAIN_MENU within 20\nwait 6");
        Assert.True(IsHeard());
        host.Play("touch Cupcake\nwait view ADD_INGREDIENTS within 20\nwait 1");
        Assert.False(IsHeard());
        // A loop counts only while it plays above zero volume, so one that is faded out but still
        // running is silence.
        static bool IsHeard() => AudioManager.Instance!.LoopingSFXs.Values.Any(l => l.LoopAudioSource is { IsPlaying: true, Volume: > 0 });
    }
}
