/*
 * Runs the hints that show a child what to do and checks when they appear, where they point and
 * what makes them go. The tests build their objects in a Kitchen, move its clock forward and read
 * the state afterwards, so nothing happens between two calls unless frames are run. Timing is
 * mostly read through Seen, which turns visibility into a string of half seconds, and Gesture
 * stands in as the hint whose showing can be read. Touches go through the static Inputs, and
 * pauses and steps through PauseManager and Hand, so a test that presses, pauses or ends a step
 * also undoes it where later checks depend on that.
 */
using Corvel.QZB;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Recipes;

public sealed class HintTests : IDisposable
{
    /// <summary>
    /// The file has to exist before the Kitchen registers its content root, hence the callback. The
    /// cups' test finds its CarryingHint through this template.
    /// </summary>
    readonly Kitchen kitchen = new(k =>
        k.Write("Prefabs/GameScene/Hints/CarryingHand.template.xml", "<object name='CarryingHand' active='false'><CarryingHint/></object>")
    );

    public void Dispose() => kitchen.Dispose();

    /// <summary>
    /// Makes the protected timing of HintAnimation visible: the base class decides when to call
    /// ShowItems and HideItems, and the flag keeps the last of the two calls.
    /// </summary>
    sealed class Gesture : HintAnimation
    {
        public bool IsShown;

        public override void ShowItems()
        {
            base.ShowItems();
            IsShown = true;
        }

        public override void HideItems() => IsShown = false;
    }

    /// <summary>"1" for each half second in which it is seen.</summary>
    string Seen(Func<bool> isShown, float seconds)
    {
        // Time passes before each look, so the first character stands for 0.5 seconds, not for
        // zero. Half seconds are exact in a float: 1.5 seconds give three characters. Every call
        // moves the clock, so two calls in a row read different stretches of time.
        var text = new System.Text.StringBuilder();
        for (float t = 0; t < seconds; t += 0.5f)
        {
            kitchen.Host.Seconds(0.5f);
            text.Append(isShown() ? '1' : '0');
        }
        return text.ToString();
    }

    [Fact]
    public void A_drawn_gesture_that_is_switched_off_makes_room_for_another()
    {
        CurveHint Start()
        {
            var hint = kitchen.Thing<CurveHint>();
            hint.m_Sprite = hint.Owner.Add<MeshPainter>();
            hint.StartAnimation();
            // Just past the second that a gesture waits before it shows, so the hint is already
            // the active one when it is returned.
            kitchen.Host.Seconds(1.2f);
            return hint;
        }
        var first = Start();
        Assert.True(first.IsActiveHint);
        // The first hint is never told to stop; switching off its owner alone must free the place,
        // or the second could not become active.
        first.Owner.Active = false;
        Assert.True(Start().IsActiveHint);
    }

    [Fact]
    public void A_gesture_comes_after_a_second_and_again_every_five()
    {
        var hint = kitchen.Thing<Gesture>();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 6));
        hint.StartAnimation();
        kitchen.Host.Frames(5);
        // The five frames before this move the changes off the sampling points. Seen at 1.0 to 2.5
        // seconds, gone from 3.0 to 7.5, seen again from 8.0 to 9.5: about two seconds of showing,
        // then five of rest counted from the hiding.
        Assert.Equal("01111000000000011110", Seen(() => hint.IsShown, 10));
        hint.StartAnimation(); // hides it at once
        Assert.False(hint.IsShown);
        // 0.6 seconds of the wait are used up before the pause and 0.3 after it, 0.9 together, so
        // the hint is still hidden. The next samples stand at 1.4 and 1.9 and both see it. Had the
        // six paused seconds counted, it would be there at once.
        kitchen.Host.Seconds(0.6f);
        PauseManager.Instance.Pause();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 6));
        PauseManager.Instance.Resume();
        kitchen.Host.Seconds(0.3f);
        Assert.False(hint.IsShown); // the pause does not count
        Assert.Equal("11", Seen(() => hint.IsShown, 1));
        hint.StopAnimation();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 6));
    }

    /// <summary>Nobody starts or stops it.</summary>
    [Fact]
    public void A_hint_comes_back_after_every_release_until_the_work_is_done()
    {
        bool isDone = false;
        var hint = kitchen.Thing<Gesture>();
        hint.ShowWhile(() => !isDone);
        for (int i = 0; i < 3; i++)
        {
            // From the second round on the hint is visible at this point, so the press also has to
            // hide it within the first half second. The wait starts at the release: nothing at 0.5
            // and 1.0 seconds, shown at 1.5.
            Inputs.ReportDown(1, new Vector2(10, 10));
            Assert.DoesNotContain('1', Seen(() => hint.IsShown, 3));
            Inputs.ReportUp(1, new Vector2(10, 10));
            Assert.Equal("001", Seen(() => hint.IsShown, 1.5f));
        }
        Inputs.ReportDown(1, new Vector2(10, 10));
        // Shows the hint although the finger is still down. With the 0.2 seconds below, the
        // samples fall at 0.7, 1.2 and 1.7 while it is seen, and from 2.2 on it is gone; the held
        // finger keeps it from coming again.
        hint.ComeAtOnce(); // what the hand does there is in vain
        kitchen.Host.Seconds(0.2f);
        Assert.Equal("111000", Seen(() => hint.IsShown, 3));
        Inputs.ReportUp(1, new Vector2(10, 10));
        isDone = true;
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 8));
        isDone = false; // the child has had eight quiet seconds, but only now there is something to do again
        Assert.Equal("001", Seen(() => hint.IsShown, 1.5f));
    }

    [Fact]
    public void Between_two_steps_nothing_is_shown()
    {
        var hint = kitchen.Thing<Gesture>();
        hint.ShowWhile(() => true);
        // Hand's step state is static and holds for hints that are already waiting. The four
        // seconds without a step do not count towards the wait: after BeginStep the first half
        // second is still empty.
        Hand.EndStep();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 4));
        Hand.BeginStep();
        Assert.Equal("011", Seen(() => hint.IsShown, 1.5f));
    }

    /// <summary>
    /// Angle, index of the expected mark, and the sign of the arrow's first movement. 450 is one
    /// round more than 90 and must give the same mark; 45 has no mark, written as -1, and leaves
    /// hint and arrow where they are.
    /// </summary>
    [Theory]
    [InlineData(90, 0, -1, 0)]
    [InlineData(450, 0, -1, 0)]
    [InlineData(270, 2, 1, 0)]
    [InlineData(0, 4, 0, -1)] // the full round
    [InlineData(45, -1, 0, 0)]
    public void The_arrow_rocks_beside_the_mark(float angle, int anchor, float x, float y)
    {
        var hint = kitchen.Thing<HintArrowPointing>();
        hint.m_PointingArrow = new SceneObject("Arrow", hint.Owner);
        // Marks 0 to 4 stand at x 100 to 500, so angle 270 puts the hint at (300, 7). The 7 keeps
        // a mark from being mistaken for the default position that is expected when there is none.
        hint.m_AnglePositions =
        [
            .. Enumerable
                .Range(0, 5)
                .Select(i => new SceneObject($"Mark{i}") { Transform = { Position = new Vector3(100 * i + 100, 7) } }.Transform),
        ];
        hint.SetMaxAngle(angle);
        hint.StartAnimation();
        Assert.Equal(anchor < 0 ? default : hint.m_AnglePositions[anchor].Position, hint.Transform.LocalPosition);
        var before = hint.m_PointingArrow.Transform.Position;
        kitchen.Host.Frames(8);
        var way = hint.m_PointingArrow.Transform.Position - before;
        // Only the direction matters. Rounding to two places first turns tiny float drift into
        // zero, which Sign would otherwise report as a movement.
        Assert.Equal((x, y), (MathF.Sign(MathF.Round(way.X, 2)), MathF.Sign(MathF.Round(way.Y, 2))));
        Assert.True(hint.m_PointingArrow.Active);
        kitchen.Host.Seconds(3.1f);
        Assert.False(hint.m_PointingArrow.Active);
    }

    [Fact]
    public void A_thing_beats_while_it_is_dragged_and_keeps_its_size()
    {
        var thing = new SceneObject("Button") { Transform = { LocalScale = new Vector3(0.5f, 0.5f, 1) } };
        var pulse = thing.Add<BakingPulseHint>();
        // A start and stop without a frame between them must not leave a scale behind. The odd
        // size of 0.5 shows whether the pulse works from the thing's own scale or from 1.
        pulse.StartPulsing(false, false); // shown and hidden again before its first frame
        pulse.StopPulsing(true, false, null);
        Assert.Equal(new Vector3(0.5f, 0.5f, 1), thing.Transform.LocalScale);

        pulse.StartPulsing(false, false);
        kitchen.Host.Seconds(0.3f);
        // Moved in the middle of a beat, as a drag would do: the pulse may write the scale but
        // must not put back an old position.
        thing.Transform.Position = new Vector3(40, 50);
        kitchen.Host.Seconds(0.25f);
        Assert.Equal(new Vector3(40, 50), thing.Transform.Position);
        // About 0.55 seconds into the beat the scale is near its top, a tenth above its own size:
        // 0.5 * 1.1 = 0.55.
        Assert.InRange(thing.Transform.LocalScale.X, 0.54f, 0.5501f);
        Assert.Equal(0.5f, EngineObject.Copy(thing).Transform.LocalScale.X); // it stays in the tray when the thing is taken out
        // At about 3 seconds the thing rests at its own size, and 5 seconds later it is in another
        // beat.
        kitchen.Host.Seconds(2.5f);
        Assert.Equal(0.5f, thing.Transform.LocalScale.X, 4);
        kitchen.Host.Seconds(5);
        Assert.NotEqual(0.5f, thing.Transform.LocalScale.X, 3);

        // A stop that names another object is ignored; the one below names the thing itself and
        // ends the pulse, with the scale back at exactly 0.5.
        pulse.StopPulsing(true, true, new SceneObject("Other"));
        Assert.True(pulse.IsPulsing);
        pulse.StopPulsing(false, true, thing);
        kitchen.Host.Seconds(7);
        Assert.Equal((false, 0.5f), (pulse.IsPulsing, thing.Transform.LocalScale.X));
    }

    sealed class Cup : Component, IKnowsWay
    {
        /// <summary>
        /// Null means that the cup has nowhere to go: TryFindWay then returns false, and its target
        /// is only a filler.
        /// </summary>
        public Vector3? Place;

        public bool TryFindWay(out Vector3 from, out Vector3 to)
        {
            (from, to) = (Transform.Position, Place ?? default);
            return Place is not null;
        }
    }

    /// <summary>Of all things that belong somewhere one after the other asks, and a hand never carries one to a place that is taken.</summary>
    [Fact]
    public void No_hand_points_at_a_full_place()
    {
        Vector3 first = new(300, 0);
        Vector3 second = new(300, 200);
        List<Cup> cups = [];
        for (int i = 0; i < 3; i++)
        {
            var cup = kitchen.Thing<Cup>($"Cup{i}");
            // The middle cup has no place and must never ask. The other two share one, so either
            // may be the one that asks.
            cup.Place = i == 1 ? null : first;
            cup.Owner.Add<InactivityObject>();
            cups.Add(cup);
        }
        // The hand is hung beneath the cup it belongs to, so looking among the cup's children
        // tells who is asking.
        bool IsAsking(Cup cup) => cup.GetInChildren<CarryingHint>() is not null;
        bool IsAnyAsking() => cups.Exists(IsAsking);
        Assert.False(kitchen.Host.Until(IsAnyAsking, 4.9f));
        for (int i = 0; i < 4; i++)
        {
            Assert.True(kitchen.Host.Until(IsAnyAsking, 1.2f));
            Assert.False(IsAsking(cups[1]));
            kitchen.Host.Seconds(1.8f);
            var asking = Assert.Single(cups, IsAsking);
            // Both places have x 300, so y alone, 0 or 200, tells which one the hand has reached
            // after 1.8 seconds.
            Assert.Equal(asking.Place!.Value.Y, asking.GetInChildren<CarryingHint>()!.Transform.Position.Y, 1);
            Assert.True(kitchen.Host.Until(() => !IsAnyAsking(), 0.5f));
            // The place changes while no hand is out, so the next one must ask for the way anew:
            // after round 0 it goes to y 200, after round 1 to y 0 again.
            cups[0].Place = cups[2].Place = i % 2 == 0 ? second : first;
            Assert.False(kitchen.Host.Until(IsAnyAsking, 3.4f)); // five quiet seconds between two movements
        }
        Assert.True(kitchen.Host.Until(IsAnyAsking, 1.2f));
        // Taken away while a hand is on its way. It must be gone after two frames, since Until
        // would otherwise find it at once.
        cups[0].Place = cups[2].Place = null;
        kitchen.Host.Frames(2);
        Assert.False(kitchen.Host.Until(IsAnyAsking, 8));
    }

    [Fact]
    public void A_dark_sheet_breathes_until_it_is_told_to_stop()
    {
        var sheet = kitchen.Thing<MeshPainter>();
        sheet.SharedMaterial = new Material();
        var hint = kitchen.Thing<FadingHint>("Hint", h => h.m_Hint = sheet);
        hint.StartHint();
        // The alpha rises and falls like a sine of the time: highest after half of pi seconds,
        // back near zero after pi. Frames do not end exactly there, hence the tolerances.
        kitchen.Host.Seconds(MathF.PI / 2);
        Assert.Equal(FadingHint.HINT_MAX_ALPHA_VALUE, sheet.OwnMaterial!.Color.A, 0.01f);
        kitchen.Host.Seconds(MathF.PI / 2);
        Assert.InRange(sheet.OwnMaterial.Color.A, 0, 0.02f);
        hint.StopHint();
        kitchen.Host.Seconds(1);
        Assert.Equal(0, sheet.OwnMaterial.Color.A);
    }

    /// <summary>
    /// Angle, index of the mark that shows, and x of the sparkles. 330 has no mark, yet the
    /// sparkles still appear, at x 0, and the end is reported once all the same.
    /// </summary>
    [Theory, InlineData(90, 0, 124), InlineData(270, 2, -124), InlineData(330, -1, 0)]
    public void A_mark_of_the_dial_shows_with_sparkles_and_goes(float angle, int mark, float sparklesAt)
    {
        var hint = kitchen.Thing<NumberHintAnimation>();
        hint.m_Numbers = [.. Enumerable.Range(0, 4).Select(i => new SceneObject($"{i}", hint.Owner))];
        hint.m_Sparkles = new SceneObject("Sparkles", hint.Owner);
        int over = 0;
        hint.m_OnNumberAnimationOver = () => over++;
        kitchen.Host.Frame();
        Assert.DoesNotContain(hint.m_Numbers, n => n.Active);
        hint.ShowAnimation(angle, true);
        Assert.Equal(mark, hint.m_Numbers.FindIndex(n => n.Active));
        Assert.Equal((true, sparklesAt), (hint.m_Sparkles.Active, hint.m_Sparkles.Transform.LocalPosition.X));
        kitchen.Host.Seconds(0.8f);
        Assert.Equal(1, over);
        Assert.DoesNotContain(hint.m_Numbers, n => n.Active);
    }

    [Fact]
    public void Tilting_and_touching_are_shown_in_turn()
    {
        // Kept inactive until its fields are filled, because the hint starts working when its
        // owner is switched on.
        var place = new SceneObject("Hint") { Active = false };
        SceneObject tilt = new("Tilt", place);
        SceneObject touch = new("Touch", place);
        var hint = place.Add<Corvel.QZB.Hints.TiltHintObject>();
        foreach (var (field, shown) in new[] { ("_tiltHintAnimation", tilt), ("_touchHintAnimation", touch) })
            TestHost.Author(hint, field, shown);
        place.Active = true;
        Assert.False(tilt.Active || touch.Active);
        // Tilt is seen at 0.5 and 1.0 seconds and again at 7.0. The next line goes on from there
        // and sees touch from 9.5 to 12.0.
        Assert.Equal("11000000000001", Seen(() => tilt.Active, 7));
        Assert.Equal("00001111110000", Seen(() => touch.Active, 7)); // a little later in the second round
    }

    [Fact]
    public void How_to_eat_is_shown_until_the_child_does_and_again_when_it_stops()
    {
        var food = new SceneObject("Food") { Active = false }.Add<Corvel.Gameplay.Drawing.TouchableCanvas>();
        var hand = kitchen.Thing<ClipPlayer>("Hand");
        var place = new SceneObject("Hint") { Active = false };
        var hint = place.Add<EatingHint>();
        foreach (var (field, value) in new (string, object)[] { ("m_Animation", hand), ("m_Canvas", food) })
            TestHost.Author(hint, field, value);
        place.Active = true;
        Assert.True(hand.Owner.Active);
        Inputs.ReportDown(1, new Vector2(10, 10));
        // Told directly, as the food is inactive and gets no touches of its own. The hand then
        // stays away while the finger is down and returns between 3.0 and 3.5 seconds after the
        // release.
        hint.OnNotify(food, TouchableComponentState.TouchBegan);
        Assert.DoesNotContain('1', Seen(() => hand.Owner.Active, 4));
        Inputs.ReportUp(1, new Vector2(10, 10));
        Assert.Equal("00000011", Seen(() => hand.Owner.Active, 4));
    }
}
