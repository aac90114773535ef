using Corvel.QZB;
using Corvel.Sprites;
using Corvel.TouchInput;
using Corvel.Tweening;

namespace Corvel.Game.Tests.Recipes;

public sealed class ReminderTests : IDisposable
{
    readonly Kitchen kitchen = new(k =>
        k.Write(
            "Prefabs/GameScene/Particles/GenericParticleSystem.template.xml",
            "<object name='GenericParticleSystem'><Particles PlayOnWake='false' Rate='0'/></object>"
        )
    );

    public void Dispose() => kitchen.Dispose();

    string Seen(Func<bool> isShown, int halfSeconds) =>
        string.Concat(
            Enumerable
                .Range(0, halfSeconds)
                .Select(_ =>
                {
                    kitchen.Host.Seconds(0.5f);
                    return isShown() ? '1' : '0';
                })
        );

    static ClipPlayer Wave(SceneObject owner, float length = 1, params ClipEvent[] events)
    {
        var player = owner.Add<ClipPlayer>();
        player.Clips =
        [
            new Clip
            {
                Name = "wave",
                Length = length,
                Wrap = ClipWrap.Loop,
                Events = [.. events],
            },
        ];
        return player;
    }

    [Fact]
    public void A_hint_plays_its_rounds_and_rests()
    {
        var place = new SceneObject("Hint") { Active = false };
        var hand = new SceneObject("Hand", place);
        var hint = place.Add<CyclingAnimationHint>();
        hint.m_Hint = Wave(place, 1, new ClipEvent { Time = 1, Operation = "AnimationCycleComplete" });
        hint.m_AnimationCycles = 3;
        hint.m_HintInterval = 2;
        place.Active = true;
        Assert.False(hand.ActiveInScene);
        hint.StartAnimation();
        kitchen.Host.Frames(5);
        Assert.Equal("111110000111111", Seen(() => hand.ActiveInScene, 15));
        hint.StopAnimation();
        place.Active = false;
        place.Active = true;
        Assert.DoesNotContain('1', Seen(() => hand.ActiveInScene, 8));
    }

    [Fact]
    public void The_next_button_breathes_when_nobody_touches_anything()
    {
        TouchManager.PrewarmInstance();
        TouchManager.Instance.AddCamera(kitchen.Camera);
        var button = kitchen.Thing<PulseNextButtonAnimationOnInterval>();
        bool Breathes()
        {
            var before = button.Transform.LocalScale;
            kitchen.Host.Frame();
            return before != button.Transform.LocalScale;
        }
        kitchen.Host.Seconds(9.8f);
        Assert.False(Breathes());
        kitchen.Host.Seconds(0.5f);
        Assert.True(Breathes());
        kitchen.Host.Play("hold 10,10 for 0.1");
        Assert.Equal(Vector3.One, button.Transform.LocalScale);
        kitchen.Host.Seconds(9.5f);
        Assert.False(Breathes());
        kitchen.Host.Seconds(1);
        Assert.True(Breathes());
        kitchen.Host.Seconds(3); // ends near its rest size
        Assert.Equal((false, Vector3.One), (Breathes(), button.Transform.LocalScale));
    }

    sealed class AskingButton : BakingPulseNextButtonAnimation
    {
        public int Asked;

        protected override void PlayCustomVO() => Asked++;
    }

    [Fact]
    public void The_next_button_asks_for_itself_after_each_quiet_time()
    {
        kitchen.Host.Seconds(20);
        var button = kitchen.Thing<AskingButton>();
        kitchen.Host.Seconds(9.8f);
        Assert.Equal(0, button.Asked);
        kitchen.Host.Seconds(10.5f);
        Assert.Equal(2, button.Asked);
        button.PausePrompt();
        kitchen.Host.Seconds(11);
        Assert.Equal(2, button.Asked);
        button.ResumePrompt();
        kitchen.Host.Seconds(10.2f);
        Assert.Equal(3, button.Asked);
    }

    [Theory]
    [InlineData(true, false, 50, 0)]
    [InlineData(false, false, 0, 20)]
    [InlineData(true, true, 50, 20)]
    public void The_arrow_goes_along_its_line(bool horizontal, bool diagonal, float x, float y)
    {
        var hint = kitchen.Thing<LunchboxLineHintArrow>();
        hint.m_HorizontalLine = horizontal;
        hint.m_DiagonalLine = diagonal;
        (hint.m_Arrow, hint.m_EndPosition) = (
            new SceneObject("Arrow", hint.Owner).Transform,
            new SceneObject("End", hint.Owner) { Transform = { LocalPosition = new Vector3(100, 40) } }.Transform
        );
        hint.StartAnimation();
        Assert.False(hint.m_Arrow.Owner.Active);
        kitchen.Host.Seconds(2.04f);
        Assert.True(hint.m_Arrow.Owner.Active);
        Assert.Equal((x, y), (MathF.Round(hint.m_Arrow.LocalPosition.X / 10) * 10, MathF.Round(hint.m_Arrow.LocalPosition.Y / 10) * 10));
    }

    [Fact]
    public void A_choice_stays_marked_until_it_is_another()
    {
        var mark = kitchen.Thing<CheckmarkExtended>();
        mark.m_Sprite = new SceneObject("Picture", mark.Owner).Add<CorvelSprite>();
        mark.Hide();
        mark.Show(() => Assert.Fail("nobody waits for it"));
        mark.Transform.LocalScale = new Vector3(2, 2, 1);
        kitchen.Host.Seconds(4);
        Assert.Equal((1, new Vector3(0.75f, 0.75f, 1)), (mark.m_Sprite.Alpha, mark.m_Sprite.Transform.LocalScale));
        mark.Hide();
        kitchen.Host.Seconds(0.3f);
        mark.Hide();
        Assert.Equal(0.5f, mark.m_Sprite.Alpha, 1);
        kitchen.Host.Seconds(0.35f);
        Assert.Equal(0, mark.m_Sprite.Alpha);
    }

    [Fact]
    public void A_mark_stands_a_second_and_tells_when_it_has_faded()
    {
        int told = 0;
        var mark = kitchen.Thing<Checkmark>();
        mark.m_Sprite = new SceneObject("Picture", mark.Owner).Add<CorvelSprite>();
        mark.Show(() => told++);
        kitchen.Host.Seconds(0.9f);
        PauseManager.Instance.Pause();
        kitchen.Host.Seconds(1);
        Assert.Equal((0, 1), (told, mark.m_Sprite.Alpha));
        PauseManager.Instance.Resume();
        kitchen.Host.Seconds(0.85f);
        Assert.Equal(0.5f, mark.m_Sprite.Alpha, 1);
        Assert.Equal(0, told);
        kitchen.Host.Seconds(0.85f);
        Assert.Equal(1, told);
        Assert.Equal(0, mark.m_Sprite.Alpha, 1);
    }

    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void A_badge_flies_in_and_out_and_tells(bool hasClip, float seconds)
    {
        int told = 0;
        if (!hasClip)
            kitchen.Host.Expect("m_Animation is null.");
        var badge = kitchen.Thing<LunchboxCheckmark>();
        badge.m_Animation = hasClip ? Wave(badge.Owner) : null;
        badge.Show(() => told += 10);
        kitchen.Host.Seconds(0.3f);
        badge.Show(() => told++); // flies in anew
        Assert.True(badge.Transform.Position.X >= Window.Width);
        TweenPauseHandler.Initialize();
        kitchen.Host.Seconds(0.6f);
        PauseManager.Instance.Pause();
        kitchen.Host.Seconds(3);
        PauseManager.Instance.Resume();
        kitchen.Host.Seconds(seconds - 0.7f);
        Assert.Equal(0, told);
        kitchen.Host.Seconds(0.3f);
        Assert.Equal(1, told);
        Assert.True(badge.Transform.Position.X >= Window.Width);
    }

    [Fact]
    public void Sparkles_burst_when_asked()
    {
        var sparkles = kitchen.Thing<SparkleManager>(set: s =>
        {
            s.m_NbParticles = 12;
            s.m_ParticleAngle = new Vector3(0, 0, 90);
        });
        kitchen.Host.Frame();
        var particles = sparkles.GetInChildren<Particles>()!;
        Assert.Equal((0, 9, 90), (particles.Count, particles.Size, particles.Transform.LocalAngle));
        sparkles.Play();
        Assert.Equal(12, particles.Count);
    }
}
