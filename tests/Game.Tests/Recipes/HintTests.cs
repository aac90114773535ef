using Corvel.QZB;

namespace Corvel.Game.Tests.Recipes;

public sealed class HintTests : IDisposable
{
    readonly Kitchen kitchen = new();

    public void Dispose() => kitchen.Dispose();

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
        var text = new System.Text.StringBuilder();
        for (float t = 0; t < seconds; t += 0.5f)
        {
            kitchen.Host.Seconds(0.5f);
            text.Append(isShown() ? '1' : '0');
        }
        return text.ToString();
    }

    [Fact]
    public void A_gesture_comes_after_a_second_and_again_every_five()
    {
        var hint = kitchen.Thing<Gesture>();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 6));
        hint.StartAnimation();
        kitchen.Host.Frames(5);
        Assert.Equal("01111000000000011110", Seen(() => hint.IsShown, 10));
        hint.StartAnimation(); // hides it at once
        Assert.False(hint.IsShown);
        PauseManager.Instance.Pause();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 6));
        PauseManager.Instance.Resume();
        kitchen.Host.Frames(2);
        Assert.True(hint.IsShown);
        hint.StopAnimation();
        Assert.DoesNotContain('1', Seen(() => hint.IsShown, 6));
    }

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
        pulse.StartPulsing(false, false); // shown and hidden again before its first frame
        pulse.StopPulsing(true, false, null);
        Assert.Equal(new Vector3(0.5f, 0.5f, 1), thing.Transform.LocalScale);

        pulse.StartPulsing(false, false);
        kitchen.Host.Seconds(0.3f);
        thing.Transform.Position = new Vector3(40, 50);
        kitchen.Host.Seconds(0.25f);
        Assert.Equal(new Vector3(40, 50), thing.Transform.Position);
        Assert.InRange(thing.Transform.LocalScale.X, 0.54f, 0.5501f);
        kitchen.Host.Seconds(2.5f);
        Assert.Equal(0.5f, thing.Transform.LocalScale.X, 4);
        kitchen.Host.Seconds(5);
        Assert.NotEqual(0.5f, thing.Transform.LocalScale.X, 3);

        pulse.StopPulsing(true, true, new SceneObject("Other"));
        Assert.True(pulse.IsPulsing);
        pulse.StopPulsing(false, true, thing);
        kitchen.Host.Seconds(7);
        Assert.Equal((false, 0.5f), (pulse.IsPulsing, thing.Transform.LocalScale.X));
    }

    [Fact]
    public void One_thing_after_the_other_asks_for_attention()
    {
        List<InactivityObject> things = [.. Enumerable.Range(0, 3).Select(i => kitchen.Thing<InactivityObject>($"Thing{i}"))];
        foreach (var thing in things)
            InactivityManager.Instance.AddInactivityObject(thing.Owner);
        things[1].Owner.Active = false;
        InactivityManager.Instance.StartInactivityObject();
        int moved = 0;
        bool IsMoving() => things.Exists(t => Tweens.IsTweening(t.Transform));
        Assert.False(kitchen.Host.Until(IsMoving, 4.9f));
        for (int i = 0; i < 4; i++)
        {
            Assert.True(kitchen.Host.Until(IsMoving, 5.2f));
            Assert.Single(things, t => Tweens.IsTweening(t.Transform));
            Assert.False(Tweens.IsTweening(things[1].Transform));
            kitchen.Host.Seconds(0.9f);
            moved++;
        }
        EngineObject.DestroyNow(things[0].Owner);
        InactivityManager.Instance.StopAllInactivityObjects();
        Assert.False(kitchen.Host.Until(() => things.Exists(t => t != null && Tweens.IsTweening(t.Transform)), 8));
        Assert.Equal(4, moved);
    }
}
