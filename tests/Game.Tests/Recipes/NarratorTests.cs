using Corvel.Audio;
using Corvel.QZB;
using Corvel.Settings.Configurations;
using static Corvel.QZB.BakingVOController;

namespace Corvel.Game.Tests.Recipes;

public sealed class NarratorTests : IDisposable
{
    readonly Kitchen kitchen = new(Fill);
    readonly List<string> heard = [];

    static void Fill(Kitchen kitchen)
    {
        kitchen.Tone("a", 1);
        kitchen.Tone("b", 1);
        kitchen.Write(
            WINDOW_ANIMATION_PREFAB_PATH + ".template.xml",
            """
            <object name="VOAnimation">
              <VOAnimation m_DisplayedAnchor="#Here" m_HiddenAnchor="#Away" m_AssetAnimationPrefab="Speaker"/>
              <object name="Here" at="10 20"/><object name="Away" at="10 -500"/>
            </object>
            """
        );
        kitchen.Write("Speaker.template.xml", "<object name='Speaker'><ClipPlayer Clips='Idle;Instruction'/></object>");
        foreach (string clip in new[] { "Idle", "Instruction" })
            kitchen.Write(clip + ".clip.xml", "<clip length='1'><track set='turn.z'>0:0 1:0</track></clip>");
    }

    public void Dispose() => kitchen.Dispose();

    static BakingVOController Narrator => Instance;

    static sVOInfo Say(string path, bool queued = false, bool forced = false, float refusedFor = 0) =>
        new(path, "", queued, forced, refusedFor, 0.1f);

    void Ended() => heard.Add("end");

    /// <summary>Every clip in the order in which it began.</summary>
    void Listen(float seconds)
    {
        string? last = null;
        for (int i = 0; i < seconds * 60; i++)
        {
            kitchen.Host.Frame();
            string? now = AudioManager.Instance!.Owner.GetAllInChildren<SoundSource>(true).FirstOrDefault(s => s.IsPlaying)?.Clip?.Name;
            if (now != last && now is not null)
                heard.Add(now);
            last = now;
        }
    }

    [Theory]
    [InlineData(true, false, "a b end")] // waits its turn
    [InlineData(false, true, "b end")] // interrupts
    [InlineData(false, false, "a end")] // is dropped, but its listener stays
    public void A_second_sentence_waits_interrupts_or_is_dropped(bool queued, bool forced, string expected)
    {
        Narrator.PlayVO(Say("a"), () => heard.Add("forgotten"));
        Assert.False(Narrator.CanPlayVO);
        Narrator.PlayVO(Say("b", queued, forced), Ended);
        Listen(3);
        Assert.Equal(expected, string.Join(' ', heard));
        Assert.True(Narrator.CanPlayVO && !Narrator.IsVOPlaying);
    }

    [Theory]
    [InlineData(false, 0.1f, 0.1f)] // nobody needs the rest
    [InlineData(false, 0.5f, 1)] // it is almost over
    [InlineData(true, 0.1f, 1)] // what has happened is told to its end
    public void What_is_done_is_not_asked_for_any_longer(bool isReaction, float doneAfter, float length)
    {
        if (isReaction)
            Narrator.React("a");
        else
            Narrator.PlayVO(Say("a"));
        Narrator.PlayVO(Say("b", queued: true), Ended);
        kitchen.Host.Seconds(doneAfter);
        Narrator.ForgetInstructions();
        int frames = 0;
        for (; AudioManager.Instance!.IsVOSFXPlaying(); frames++)
            kitchen.Host.Frame();
        Assert.Equal(length, doneAfter + frames / 60f, 0.05f);
        Listen(1);
        Assert.Equal(["end"], heard);
        Assert.True(Narrator.CanPlayVO);
    }

    [Fact]
    public void A_reaction_interrupts_and_the_next_instruction_waits_for_it()
    {
        Narrator.PlayVO(Say("a"));
        Listen(0.3f);
        Narrator.React("b");
        Narrator.PlayVO(Say("a", queued: true), Ended);
        Listen(2.5f);
        Assert.Equal(["a", "b", "a", "end"], heard);
    }

    [Fact]
    public void Who_waits_for_a_reaction_is_called_after_the_last_one()
    {
        BakingAudioManager.Instance.PlayBakingVOSFX("nowhere", () => heard.Add("at once"));
        BakingAudioManager.Instance.PlayBakingVOSFX("a", () => heard.Add("forgotten"));
        Listen(0.3f);
        BakingAudioManager.Instance.PlayBakingVOSFX(AudioManager.Instance!.FindVO("b", false), Ended);
        Listen(2);
        Assert.Equal(["at once", "a", "b", "end"], heard);
    }

    [Fact]
    public void What_is_not_queued_is_said_at_once_or_never()
    {
        List<sVOInfo> ways = [Say("b")];
        Narrator.PlayVO(Say("a"));
        Narrator.PlayRandomVO(ways);
        Listen(1.5f);
        Assert.Equal(["a"], heard);
        Narrator.PlayRandomVO(ways);
        Listen(1.5f);
        Assert.Equal(["a", "b"], heard);
    }

    [Fact]
    public void What_was_just_said_is_refused_for_a_while_and_nobody_waits_for_it()
    {
        Narrator.PlayVO(Say("a", refusedFor: 3));
        Listen(1.5f);
        Narrator.PlayVO(Say("a", refusedFor: 3), Ended);
        Assert.Equal(["a", "end"], heard);
        Listen(2);
        Narrator.PlayVO(Say("a", refusedFor: 3));
        Listen(1);
        Assert.Equal(["a", "end", "a"], heard);
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("nowhere", true)]
    [InlineData("a", false)] // the parents want it quiet
    public void Silence_ends_at_once(string path, bool isOn)
    {
        kitchen.Host.Expect("nowhere");
        UserPreferences.VoiceoversEnabled = isOn;
        Narrator.PlayVO(Say(path), Ended);
        Listen(0.1f);
        Assert.Equal(["end"], heard);
    }

    [Fact]
    public void Stopping_tells_the_listener_and_forgetting_does_not()
    {
        Narrator.PlayVO(Say("a"), Ended);
        Narrator.ClearCallbacks();
        Narrator.StopVO();
        Assert.Empty(heard);
        Narrator.PlayVO(Say("a"), Ended);
        Narrator.StopVO();
        Narrator.StopVO();
        Assert.Equal(["end"], heard);
    }

    [Fact]
    public void The_window_slides_in_speaks_and_stays_away_when_told()
    {
        Narrator.CreateWindow(false);
        var window = Narrator.VOAnimation!;
        var player = window.GetInChildren<ClipPlayer>(true)!;
        Narrator.PlayVO(Say("a"));
        Narrator.PlayVO(Say("b", queued: true));
        kitchen.Host.Frames(2);
        Assert.True(player.IsPlaying("Instruction"));
        kitchen.Host.Seconds(0.7f);
        Assert.Equal(new Vector3(10, 20, 0), player.Transform.Position);
        window.Transform.Child(0).Position = new Vector3(40, 20, 0); // as in a window of another shape
        Assert.Equal(40, player.Transform.Position.X);
        Listen(2);
        Assert.Equal(["a", "b"], heard);
        Assert.True(player.IsPlaying("Idle"));

        Narrator.RemoveWindow(true, true);
        kitchen.Host.Seconds(0.7f);
        Assert.False(player.Owner.Active);
        Narrator.CreateWindow(false);
        kitchen.Host.Seconds(0.7f);
        Assert.False(player.Owner.Active);
        Narrator.CreateWindow(true);
        kitchen.Host.Seconds(0.7f);
        Assert.True(player.Owner.Active);
        Narrator.UnloadVOWindow();
        kitchen.Host.Frame();
        Assert.True(window.IsDestroyed && Narrator.VOAnimation is null);
    }
}
