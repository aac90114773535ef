/*
 * Checks small components for trays, buttons, text and highlights, each in a scene of a few
 * objects. The tests call the handlers directly or change a field, run frames where the component
 * needs them, and compare the resulting scale, size, text or active state. Ears collects what a
 * tray tells its observers, and TestHost.Author fills fields by name. The tests that measure text
 * load the game's content first.
 */
using Corvel.Game.Tests.Play;
using Corvel.QZB;
using Corvel.Sprites;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Effects;

public sealed class SmallComponentTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Opens the touch handlers of the base class to the tests, so that an item can be pressed,
    /// pulled and released without a real touch.
    /// </summary>
    sealed class Tray : SubjectItemManager
    {
        public void Press(ItemContainer item) => OnItemTouchBegin(item);

        public void Cancel(ItemContainer item) => OnItemTouchCancel(item);

        public void Tap(ItemContainer item) => OnItemTouchTap(item);

        public void Pull(ItemContainer item) => OnItemTouchDrag(item);
    }

    [Fact]
    public void An_item_of_a_tray_gives_way_at_once_and_comes_back()
    {
        var tray = new SceneObject("Tray").Add<Tray>();
        var ears = new SceneObject("Ears").Add<Ears>();
        tray.RegisterObserver(ears);
        var item = new SceneObject("Item").Add<ItemContainer>();
        item.AssignedCamera = new SceneObject("Camera").Add<Camera>();
        foreach (var release in (Action<ItemContainer>[])[tray.Cancel, tray.Tap])
        {
            tray.Press(item);
            // No frame has run since the press, so the item shrinks at once. The way back takes
            // time: it is still under way after 0.1 seconds and over after 0.3.
            Assert.Equal(0.9f, item.Transform.LocalScale.X);
            release(item);
            host.Seconds(0.1f);
            Assert.InRange(item.Transform.LocalScale.X, 0.91f, 0.99f);
            host.Seconds(0.2f);
            Assert.Equal(Vector3.One, item.Transform.LocalScale);
        }
        // Two presses and two releases lead to one message, so a cancelled touch does not count as
        // a choice.
        Assert.Equal([item], ears.Heard);

        item.Owner.MoveUnder(tray.Owner);
        item.FeedbackScaleOffset = new Vector3(0.08f, 0.08f);
        tray.Press(item);
        // Takes the offset away by hand while the feedback of the press may still be running.
        // Fifteen frames of pulling must end at a scale of exactly one, not at one that is off by
        // 0.08.
        item.Transform.LocalScale -= item.FeedbackScaleOffset; // as soon as the finger moves
        for (int frame = 0; frame < 15; frame++)
        {
            tray.Pull(item);
            host.Frame();
        }
        Assert.Equal(Vector3.One, item.Transform.LocalScale);
    }

    [Fact]
    public void A_button_in_a_tray_is_as_large_as_its_card_and_marked_while_it_is_pressed()
    {
        var card = new SceneObject("Card").Add<BoxShape>();
        card.Size = new Vector3(80, 60, 10);
        SceneObject place = new("Button", card.Owner);
        var mark = new SceneObject("Mark", place).Add<CorvelSprite>();
        var area = place.Add<BoxShape>();
        var button = place.Add<UIButtonTray>();
        host.Frame();
        // Width and height come from the box of the card, but the depth is 1 and not the card's
        // 10. The mark began active and has been switched off.
        Assert.Equal((new Vector3(80, 60, 1), false), (area.Size, mark.Owner.Active));
        Assert.True(button.OnButtonDown());
        Assert.True(mark.Owner.Active);
        button.OnButtonCancel();
        Assert.False(mark.Owner.Active);
    }

    [Fact]
    public void A_line_is_as_long_as_the_words_above_it()
    {
        Assets.AddRoot(WholeGame.Content); // the font
        SceneObject sign = new("Sign");
        var words = sign.Add<SceneText>();
        words.Text = "Pie";
        var line = sign.Add<LineStrip>();
        sign.Add<UnderlineText>().m_SpaceBetweenLineAndText = 4;
        // The distance between the first two points, which are the ends of the line.
        float Length() => line[1].X - line[0].X;
        host.Frame();
        // The line lies 4 below the lower edge of the words, the space set above.
        Assert.Equal((words.Bounds.Size.X, words.Bounds.Min.Y - 4), (Length(), line[0].Y));
        float before = Length();
        // Nothing tells the line about the new text. It has to notice the change by itself within
        // a frame.
        words.Text = "Apple pie";
        host.Frame();
        Assert.Equal(words.Bounds.Size.X, Length());
        Assert.True(Length() > before);
    }

    [Fact]
    public void What_playtests_show_is_hidden_here()
    {
        var shown = new SceneObject("Shown").Add<PlaytestOnly>();
        host.Frame();
        Assert.False(shown.Owner.Active);
        // HIDE reverses the rule: with no playtest running, the object is now shown. Setting
        // IsPlaytestActive applies this at once, without a frame.
        shown.m_PlaytestVisibleState = PlaytestOnly.eVisibleState.HIDE;
        shown.IsPlaytestActive = false;
        Assert.True(shown.Owner.Active);
    }

    [Fact]
    public void A_thing_beats_from_the_size_that_it_has_now()
    {
        var hint = new SceneObject("Hint").Add<PulseHint>();
        host.Frame();
        // The size changes after the component has woken. Had it kept the size from then,
        // StopPulse would return the object to one instead of three.
        hint.Transform.LocalScale = new Vector3(3, 3, 1);
        hint.StartPulsing(true, false);
        host.Seconds(0.2f);
        hint.StopPulse(true);
        Assert.Equal(new Vector3(3, 3, 1), hint.Transform.LocalScale);
    }

    [Theory, InlineData(ActivateOnHighlight.State.Highlighted), InlineData(ActivateOnHighlight.State.Normal)]
    public void A_chosen_item_looks_different(ActivateOnHighlight.State when)
    {
        var item = new SceneObject("Item") { Transform = { LocalPosition = new Vector3(10, 20) } };
        var aside = item.Add<OffsetOnHighlight>();
        var mark = new SceneObject("Mark", item).Add<ActivateOnHighlight>();
        TestHost.Author(aside, "_offset", new Vector3(0, 5));
        TestHost.Author(mark, "_activeWhen", when);
        // Highlighting twice with a rest between shows that the offset is taken off again: y goes
        // 25, 20, 25 and does not climb to 30.
        foreach (bool isChosen in (bool[])[true, false, true])
        {
            foreach (var handler in (IHighlightHandler[])[aside, mark])
                if (isChosen)
                    handler.OnHighlight();
                else
                    handler.OnUnhighlight();
            Assert.Equal(isChosen ? 25 : 20, item.Transform.LocalPosition.Y);
            // The mark is active when the state of the item matches its own setting, so with
            // Normal it disappears while the item is chosen.
            Assert.Equal(isChosen == (when == ActivateOnHighlight.State.Highlighted), mark.Owner.Active);
        }
    }

    [Fact]
    public void Somebody_else_names_the_colour()
    {
        var item = new SceneObject("Item").Add<ChallengeColorApplier>();
        (item.m_ForceScaleToOne, item.ToBeDisplayed) = (true, new SceneObject("Picture") { Transform = { LocalScale = new(3, 3, 3) } });
        host.Frame();
        // The name given from outside becomes the id of the item and also selects its base colour
        // from the table. The picture, scaled to 3, is brought back to one because
        // m_ForceScaleToOne is set.
        item.OverrideApplyColor("Blue");
        Assert.Equal(("Blue", GameConstants.GAME_COLORS["Blue"].m_ColourBase), (item.ItemID, item.MainColor));
        Assert.Equal(Vector3.One, item.ToBeDisplayed.Transform.LocalScale);
    }

    [Fact]
    public void Further_lines_are_indented_and_a_word_is_bold_wherever_its_mark_stands()
    {
        Assets.AddRoot(WholeGame.Content); // the font
        // Makes a pattern for words. Its name matters, because the words made from it are
        // recognised below by how their names begin.
        SceneText Letters(string name)
        {
            var text = new SceneObject(name).Add<SceneText>();
            text.FontSize = 20;
            return text;
        }
        // The words are laid out when this object wakes, so the patterns, the width and the text
        // all have to be set before.
        var place = new SceneObject("Text") { Active = false };
        var area = place.Add<SharingTextArea>();
        (area.NormalTextPrefab, area.BoldTextPrefab) = (Letters("Normal"), Letters("Bold"));
        area.TextBounds = new SceneObject("Width").Add<BoxShape>();
        area.TextBounds.Size = new Vector3(150, 10, 1);
        area.DefaultText = "pie and so@up and a very long lunch";
        place.Active = true;
        var words = place.GetAllInChildren<SceneText>();
        // The mark stands in the middle of "so@up". It is removed, and the whole word becomes
        // bold, not just the letters after it.
        Assert.Contains(words, w => w.Text == "soup" && w.Name.StartsWith("Bold", StringComparison.Ordinal));
        float first = words[0].Transform.LocalPosition.X;
        // The words of one line share a parent, so the first word with another parent begins the
        // second line. A width of 150 is too narrow for the whole text and forces that line.
        var second = words.First(w => w.Owner.Parent != words[0].Owner.Parent);
        Assert.Equal(40, second.Transform.LocalPosition.X - first, 0.5f);
    }
}
