/*
 * Checks that sounds tied to an appliance's animation play at their own times and that the
 * animation starts again after a pause. Two sound components share one clip, and After runs some
 * frames before it reads both sounds and the player.
 */
using Corvel.Audio;
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class ApplianceAnimationTests : IDisposable
{
    readonly Recipes.Kitchen kitchen = new(k =>
    {
        k.Tone("Hum", 0.4f);
        k.Tone("Ring", 0.4f);
    });

    public void Dispose() => kitchen.Dispose();

    [Fact]
    public void A_tool_is_heard_at_its_own_moment_and_shows_itself_again_after_a_rest()
    {
        SoundClip hum = Assets.ByPath<SoundClip>("Hum")!;
        SoundClip ring = Assets.ByPath<SoundClip>("Ring")!;
        // Stays inactive until the components have their fields, so they wake up fully set.
        var place = new SceneObject("Mixer") { Active = false };
        var player = place.Add<ClipPlayer>();
        Clip clip = new() { Name = "appliance_go", Length = 1 };
        player.Clips = [clip];
        // The clip lasts 1 s, so the ring's time of 5 lies past its end.
        foreach (var (sound, id, time) in ((SoundClip, int, float)[])[(hum, 1, 0.3f), (ring, 2, 5)])
        {
            var voice = place.Add<ApplianceAnimationSFX>();
            voice.m_AddAnimationEvent = true;
            voice.m_AnimationSFX = sound;
            voice.m_UniqueEventId = id;
            voice.m_EventTime = time;
            voice.m_LoopAnimation = id == 1;
        }
        place.Active = true;
        player.Play();
        (bool Hum, bool Ring, bool Shown) After(int frames)
        {
            kitchen.Host.Frames(frames);
            return (AudioManager.Instance!.IsSFXPlaying(hum), AudioManager.Instance.IsSFXPlaying(ring), player.IsPlaying());
        }
        // The looks fall on frames 12, 24, 66, 106 and 130. At 60 frames a second that is 0.2,
        // 0.4, 1.1, 1.8 and 2.2 s: the hum sounds from 0.3 to 0.7, the ring from 1.0 to 1.4.
        Assert.Equal((false, false, true), After(12));
        Assert.Equal((true, false, true), After(12));
        Assert.Equal((false, true, false), After(42)); // beyond the end counts as the end
        Assert.Equal((false, false, false), After(40));
        Assert.Equal((false, false, true), After(24));
        EngineObject.Destroy(place);
        kitchen.Host.Frame();
        Assert.Empty(clip.Events); // others use it too
    }
}
