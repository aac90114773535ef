/*
 * Drives the developers' dashboard by touches and checks its tabs, its lock, its console and the
 * services behind it. Most tests build a DeveloperGame for a development build, open the window
 * with Tap or Open, and then read scene objects or let a touch script state what it expects. The
 * recorded scripts run in a plain TestHost with the whole game instead. Loading a tab takes
 * frames, so the helpers let some pass before anything is read.
 */
using Corvel.Debugging.Dashboard;
using Corvel.Game.Tests.Play;
using Corvel.QZB.Debugging;

namespace Corvel.Game.Tests.Developers;

public sealed class DashboardTests
{
    /// <summary>
    /// Lists the .touches files in the "developers" folder next to the other scripts, without their
    /// extension. Each becomes a test case, so a new script is run without a change here.
    /// </summary>
    public static TheoryData<string> Scripts =>
        [
            .. Directory
                .GetFiles(Path.Combine(Path.GetDirectoryName(WholeGame.ScriptFile(""))!, "developers"), "*.touches")
                .Select(file => Path.GetFileNameWithoutExtension(file)),
        ];

    [Theory, MemberData(nameof(Scripts))]
    public void Plays_to_its_end(string name)
    {
        using var host = new TestHost();
        host.BecomeDevelopmentBuild();
        var script = TouchScript.FromFile(WholeGame.ScriptFile("developers/" + name));
        WholeGame.Start(host, script.StartOptions);
        host.Play(script);
    }

    /// <summary>
    /// Takes the first word of each tab's name, so "Cake Seasonal Tab" reads "Cake". It starts from
    /// some tab button and goes through its siblings, so at least one must exist and its parent may
    /// hold nothing but tab buttons.
    /// </summary>
    static string Row() =>
        string.Join(' ', SceneObject.FindFirst<TabButton>()!.Owner.Parent!.Children.Select(c => c.Get<TabButton>()!.TabName.Split(' ')[0]));

    [Fact]
    public void The_row_of_tabs_is_built_up_by_use_and_kept()
    {
        using var game = new DeveloperGame(true);
        game.Tap();
        Assert.Equal("Cake Home", Row());
        game.Open("Marketing");
        game.Open("Statistics");
        Assert.Equal("Cake Home Marketing Statistics", Row());
        Remove("#3");
        Assert.Equal("Cake Home Statistics", Row());
        Reopen();
        Assert.Equal("Cake Home Statistics", Row());
        game.Open("Marketing");
        Reopen();
        // The row is now Cake, Home, Statistics, Marketing, as Marketing was opened again and went
        // to the end. Place 3, counted from 1, is Statistics; opening it once more puts it behind
        // Marketing.
        Remove("#3");
        game.Open("Statistics");
        Reopen();
        Assert.Equal("Cake Home Marketing Statistics", Row());

        void Remove(string place)
        {
            game.Host.Play("touch TabButton/Close " + place);
            game.Host.Frames(2);
        }

        void Reopen()
        {
            game.Host.Play("touch Header/Close\nwait 0.2");
            game.Tap();
        }
    }

    [Fact]
    public void While_it_is_locked_the_game_has_the_fingers()
    {
        using var game = new DeveloperGame(true);
        game.Tap();
        // The touch on Close comes while the window is locked and must not reach it, so the window
        // is still open afterwards. The next taps only take the lock away, and after that Close
        // works.
        game.Host.Play("touch Lock\nwait 0.2\ntouch Header/Close\nwait 0.2");
        Assert.True(Dashboard.IsLocked && DeveloperGame.IsOpen);
        game.Tap();
        Assert.False(Dashboard.IsLocked);
        game.Host.Play("touch Header/Close\nwait 0.2");
        Assert.False(DeveloperGame.IsOpen);
    }

    [Fact]
    public void More_taps_lead_back_to_its_first_page()
    {
        using var game = new DeveloperGame(true);
        game.Open("Marketing");
        game.Tap(6);
        game.Host.Play("expect object HomePage\nexpect value Chosen WidgetText.Text = Home");
        Assert.Equal("Cake Home Marketing", Row());
        game.Host.Play("touch Header/Close\nwait 0.2");
        Assert.False(DeveloperGame.IsOpen);
    }

    [Fact]
    public void Nothing_stays_of_a_tab_that_was_left_while_it_was_loading()
    {
        using var game = new DeveloperGame(true);
        game.Tap();
        // Lets 0 to 3 frames pass between the requests, so that a tab is left at different stages
        // of its loading. Only the page asked for last may remain.
        for (int frames = 0; frames < 4; frames++)
        {
            DeveloperGame.Window!.LoadContent("Settings");
            game.Host.Frames(frames);
            DeveloperGame.Window.LoadContent("Cake Seasonal Tab");
            game.Host.Frames(frames);
            DeveloperGame.Window.LoadContent("Marketing");
            game.Host.Frames(10);
            Assert.Null(Scenes.ByName("Settings"));
            Assert.Equal("MarketingPage", string.Join(' ', SceneObject.Find("Page")!.Children.Select(c => c.Name.Replace("(Clone)", ""))));
            Assert.Null(SceneObject.Find("VerticalLayoutGroupContent(Clone)"));
        }
        DeveloperGame.Window!.LoadContent("Settings");
        DeveloperGame.Window.Deactivate();
        game.Host.Frames(10);
        Assert.Null(Scenes.ByName("Settings"));
        Assert.Empty(SceneObject.FindAll<TabButton>(true));
    }

    [Theory]
    [InlineData("Example Content")]
    [InlineData("Example Content Elements")]
    public void Examples_can_be_copied(string tab)
    {
        using var game = new DeveloperGame(true);
        game.Open(tab);
        var texts = SceneObject.FindAll<WidgetText>().Select(text => text.Text).Where(text => text.StartsWith("This is an example"));
        // The query is lazy and runs here, while the examples are still on screen. The last word
        // of each text tells which element it describes.
        Assert.Equal(["InputContentElement...", "TextContentElement", "ButtonContentElement"], texts.Select(t => t.Split(' ')[^1]));
        game.Open("Home");
        Assert.DoesNotContain(SceneObject.FindAll<WidgetText>(true), text => text.Text.StartsWith("This is an example"));
    }

    /// <summary>
    /// Switching on appends the name unless it is there already; switching off removes it and drops
    /// empty entries, so ",Statistics,,Home" becomes "Statistics". A null means that the key itself
    /// is gone, not that it holds an empty text.
    /// </summary>
    [Theory]
    [InlineData("", true, "Home")]
    [InlineData("Statistics", true, "Statistics,Home")]
    [InlineData("Statistics,Home", true, "Statistics,Home")]
    [InlineData(",Statistics,,Home", false, "Statistics")]
    [InlineData("Home", false, null)]
    public void Tabs_that_work_from_the_start_are_listed(string before, bool isPrewarmed, string? after)
    {
        using var host = new TestHost();
        if (before.Length > 0)
            Preferences.Set(SerializableTab.PrewarmSaveKey, before);
        var tab = new HomeTab();
        tab.UpdatePrewarmState(isPrewarmed);
        Assert.Equal((isPrewarmed, after != null), (tab.GetPrewarmState(), Preferences.Has(SerializableTab.PrewarmSaveKey)));
        Assert.Equal(after ?? "", Preferences.GetText(SerializableTab.PrewarmSaveKey));
    }

    [Fact]
    public void The_console_keeps_what_was_logged_while_nobody_looked()
    {
        using var game = new DeveloperGame(true);
        static List<string> Lines() =>
            [.. SceneObject.Find("Lines")!.GetAllInChildren<WidgetText>().Select(text => text.Text).Where(text => text.Contains("Egg"))];
        game.Open("Engine Console");
        game.Open("Home");
        // Logs 0 to 249 while another tab is shown. With 200 lines kept the oldest is 250 - 200 =
        // 50, and with a limit of 10 it is 240.
        for (int i = 0; i < 250; i++)
            Log.Warning($"Egg {i}");
        game.Open("Engine Console");
        game.Host.Frames(5);
        Assert.Equal((200, "<color=yellow>Egg 50</color>"), (Lines().Count, Lines()[0]));
        // The three backspaces remove the digits of 200 before 10 is typed.
        game.Host.Play("touch Limit\ntype \"\b\b\b10\"\ntouch Header\nwait 0.2");
        Assert.Equal((10, "<color=yellow>Egg 240</color>"), (Lines().Count, Lines()[0]));
        game.Host.Play("touch Clear\nwait 0.2");
        Assert.Empty(Lines());
        game.Host.Play("touch Traces");
        game.Open("Home");
        game.Open("Engine Console");
        game.Host.Play("expect value Traces WidgetToggle.IsOn = true");
    }

    sealed class Part : IUIDebugHandler
    {
        /// <summary>
        /// Stands at 1 while hidden and 0 while shown. A 2 would betray a repeated call, and a
        /// negative number a reveal without a hide.
        /// </summary>
        public int Hidden;

        public void HideUI() => Hidden++;

        public void RevealUI() => Hidden--;
    }

    [Fact]
    public void What_comes_while_the_interface_is_hidden_hides_too()
    {
        var service = new DebugService();
        var (early, late) = (new Part(), new Part());
        service.Register(early);
        service.HideUI();
        // Hiding twice must reach a part once, and the single RevealUI below must undo both. A
        // part registered meanwhile is hidden at once, and is shown again when it is unregistered.
        service.HideUI();
        service.Register(late);
        Assert.Equal((1, 1), (early.Hidden, late.Hidden));
        service.Unregister(late);
        Assert.Equal((1, 0), (early.Hidden, late.Hidden));
        service.RevealUI();
        Assert.Equal(0, early.Hidden);
    }
}
