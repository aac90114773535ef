/*
 * Runs the same expectations against animations made of named clips and animations made of sprite
 * frames. Made builds either kind with three parts, start, cycle and end, and the theories receive
 * it as a factory. Simulated time is then moved on through the host, and the tests compare which
 * ends were reported, through an event, an observer or a callback. The last test drives QZAnimator
 * directly, where a delay lies between the end of a clip and its callback.
 */
using Corvel.QZB;
using Corvel.Sprites;
using Corvel.Sprites.Animations;

namespace Corvel.Game.Tests.Effects;

/// <summary>Named clips and frames of sprites answer to the same calls.</summary>
public sealed class AnimationWrapperTests : IDisposable
{
    static readonly string[] s_names = ["start", "cycle", "end"];
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>Three parts of half a second each.</summary>
    static T Made<T>()
        where T : BaseAnimation
    {
        // The object stays inactive until its clips and the animation are in place, so that the
        // components wake with their data already there.
        var place = new SceneObject("Animated") { Active = false };
        if (typeof(T) == typeof(ClipAnimation) || typeof(T) == typeof(ClipCycleAnimation))
            place.Add<ClipPlayer>().Clips = [.. s_names.Select(n => new Clip { Name = n, Length = 0.5f })];
        else
        {
            Assets.AddRoot(WholeGame.Content);
            var atlas = Assets.ByPath<CorvelSpriteAtlasData>("Sprites/Goodies");
            var frames = place.Add<CorvelSpriteAnimationData>();
            foreach (string name in s_names)
            {
                var clip = new CorvelSpriteAnimationClip
                {
                    ClipName = name,
                    FPS = 10,
                    CurrentWrapMode = CorvelSpriteAnimationWrapMode.Once,
                };
                // Five frames at 10 a second last 0.5 seconds, the same as Length in the other
                // branch. The timings in the tests hold for both kinds only while these agree.
                for (int i = 0; i < 5; i++)
                    clip.ClipFrames.Add(new CorvelSpriteAnimationFrame(atlas, 0));
                frames.AnimationClips.Add(clip);
            }
            place.Add<CorvelAnimatedSprite>().AnimationData = frames;
        }
        var made = place.Add<T>();
        place.Active = true;
        return made;
    }

    /// <summary>
    /// Factories instead of finished objects, because the member data is read before the test
    /// class, and with it the host, is constructed.
    /// </summary>
    public static TheoryData<Func<BaseAnimation>> Single => [Made<ClipAnimation>, Made<CorvelAnimation>];
    public static TheoryData<Func<CycleAnimation>> Cycles => [Made<ClipCycleAnimation>, Made<CorvelCycleAnimation>];

    [Theory, MemberData(nameof(Single))]
    public void The_end_of_a_clip_is_told_once(Func<BaseAnimation> make)
    {
        var animation = make();
        List<string> ended = [];
        animation.m_OnAnimationEnd += ended.Add;
        host.Frame();
        // No clip has this name. The call must not report an end, which the final list shows by
        // holding nothing but cycle and start.
        animation.Play("nothing");
        animation.Play("cycle");
        host.Seconds(0.4f);
        Assert.Empty(ended);
        host.Seconds(1);
        // Without a name the first clip is played, hence "start" as the second entry.
        animation.Play();
        host.Seconds(1);
        Assert.Equal(["cycle", "start"], ended);
    }

    [Theory, MemberData(nameof(Cycles))]
    public void A_beginning_a_middle_and_an_end_follow_each_other(Func<CycleAnimation> make)
    {
        var animation = make();
        var ears = new SceneObject("Ears").Add<Ears>();
        animation.RegisterObserver(ears);
        host.Frame();
        animation.Play();
        // The beginning takes 0.5 seconds, so 0.7 lands 0.2 seconds inside the repeated middle
        // part.
        host.Seconds(0.7f);
        Assert.Equal([CycleAnimation.eState.INTRO_COMPLETED], ears.Heard);
        Assert.True(animation.IsPlaying("cycle"));
        // Stop does not wait for the middle part to finish: "end" is playing at once, and its 0.5
        // seconds are over within the next 0.7.
        animation.Stop();
        Assert.True(animation.IsPlaying("end"));
        host.Seconds(0.7f);
        Assert.Equal(
            [CycleAnimation.eState.INTRO_COMPLETED, CycleAnimation.eState.CYCLE_COMPLETED, CycleAnimation.eState.END_COMPLETED],
            ears.Heard
        );
        Assert.False(animation.Owner.Active);
        for (int frames = 28; frames < 33; frames++) // around the end of the beginning
        {
            // Thirty frames make half a second, so these rounds stop two frames before the change
            // of parts, at it, and up to two frames after it. In each case the object must end up
            // inactive, and the next Play must bring it back.
            animation.Play();
            host.Frames(frames);
            animation.Stop();
            host.Seconds(0.7f);
            Assert.False(animation.Owner.Active);
        }
    }

    /// <summary>The next clip begins while the call at the end of the last one still waits.</summary>
    [Fact]
    public void Each_end_is_told_after_its_own_clip()
    {
        var place = new SceneObject("Yuzette");
        var player = place.Add<ClipPlayer>();
        player.Clips = [.. s_names.Select(n => new Clip { Name = n, Length = 0.5f })];
        var yuzette = place.Add<QZAnimator>();
        yuzette.m_Animation = player;
        List<string> ended = [];
        // The clip ends at 0.5 seconds, which puts this callback at 0.8. The next Play comes at
        // 0.6 and discards it. The second clip ends at 1.1, so nothing has been told at 1.0 and
        // just "end" at 1.3.
        yuzette.Play("start", _ => ended.Add("start"), callbackDelay: 0.3f);
        host.Seconds(0.6f);
        yuzette.Play("end", _ => ended.Add("end"));
        host.Seconds(0.4f);
        Assert.Empty(ended);
        host.Seconds(0.3f);
        Assert.Equal(["end"], ended);
    }
}
