/*
 * Runs rewards, confetti, sounds, the flash, flat shapes, ingredients and palettes against a small
 * kitchen of made-up content. xUnit makes a new instance of the class for each test, so the
 * kitchen field is filled anew before a test and Dispose clears it away afterwards. The timed
 * tests act, let the host run some frames or seconds, and then look at the state, so the order of
 * acting and waiting is part of what they check. The lengths given to Tone are seconds, and the
 * waits fall shortly before or after the moment a sound should end.
 */
using Corvel.Audio;
using Corvel.Configurations;
using Corvel.Extensions;
using Corvel.QZB;
using Corvel.Saving;

namespace Corvel.Game.Tests.Recipes;

public sealed class RewardTests : IDisposable
{
    /// <summary>
    /// Moon is both a default item and the second group, so it can be owned and still be an
    /// unclaimed reward. The three groups hold four items, which keeps the two ways of counting
    /// apart.
    /// </summary>
    const string Rewards = """{"DefaultRewardItems": ["Star", "Moon"], "OrderedRewards": [["Sun", "Sea"], ["Moon"], ["Tree"]]}""";

    readonly Kitchen kitchen = new(k =>
    {
        k.Write("Configs/Configurations.json", Rewards);
        k.Write("Piece.template.xml", "<object name='Piece'><Confetti/></object>");
        k.Tone("Audio/Music/Music_PayOff", 2);
        k.Tone("Audio/Music/Music_IG_Music", 20);
        k.Tone("Rolling", 4);
        k.Write("Mat.template.xml", "<object name='Mat'><SoundEffectByRatio _sfx='Rolling'/></object>");
    });

    public void Dispose() => kitchen.Dispose();

    [Fact]
    public void Each_dish_earns_the_next_group_and_the_file_remembers()
    {
        DataServerClient.IsOffline = true;
        ConfigurationManager.Instance.Initialize();
        var rewards = new RewardsService();
        // Star and Moon are owned from the start as defaults. Only what stands in an ordered group
        // can be an unclaimed reward, so the next line expects false for Star.
        Assert.Equal((true, true, false), (rewards.IsItemOwned("Star"), rewards.IsUnclaimedReward("Moon"), rewards.IsItemOwned("Sun")));
        Assert.False(rewards.IsUnclaimedReward("Star"));
        Assert.True(rewards.TryClaimNextReward(out var first));
        Assert.Equal(["Sun", "Sea"], first);
        Assert.Same(first, rewards.LastUnseenRewards);
        Assert.True(rewards.IsRewardClaimed("Sea"));
        rewards.MarkLastRewardAsSeen();
        Assert.Empty(rewards.LastUnseenRewards);
        // Claims the second group, Moon. The new service below has no memory of its own, so what
        // it reports must come from the save.
        rewards.TryClaimNextReward(out _);
        rewards = new RewardsService();
        // Two groups were claimed, and they hold three items: Sun, Sea and Moon. A tuple is
        // evaluated from left to right, so both counts are read before the last member claims the
        // third group, Tree.
        Assert.Equal((2, 3, true), (rewards.ClaimedRewardsCount, rewards.GetClaimedRewardsCount(), rewards.TryClaimNextReward(out _)));
        Assert.False(rewards.TryClaimNextReward(out var none));
        Assert.Empty(none);
        SaveManager.Instance.Save(RewardsService.NextRewardIndexSaveKey, 9); // from a release that had more of them
        rewards = new RewardsService();
        // The saved 9 is reported as it stands, while the items are counted only over the three
        // groups there are, which gives 4. An index past the end must not throw and leaves nothing
        // to claim.
        Assert.Equal((9, 4, false), (rewards.ClaimedRewardsCount, rewards.GetClaimedRewardsCount(), rewards.HasUnclaimedRewards));
        rewards.ResetProgression();
        Assert.True(rewards.TryClaimNextReward(out first));
        Assert.Equal("Sun", first[0]);
        // The service is not made anew here. After the claim above its next group would be Moon,
        // so the Sun expected below shows that the claim reads the saved index again and takes a
        // negative one as the beginning.
        SaveManager.Instance.Save(RewardsService.NextRewardIndexSaveKey, -1); // damaged
        Assert.True(rewards.TryClaimNextReward(out first));
        Assert.Equal("Sun", first[0]);
    }

    [Fact]
    public void Confetti_falls_until_the_last_piece_has_left_the_screen()
    {
        int told = 0;
        // The place stays inactive until its size, prefabs and observer are set, so the maker does
        // not wake up half prepared.
        var place = new SceneObject("Confetti") { Active = false };
        place.Add<BoxShape>().Size = new Vector3(1024, 768, 1);
        var maker = place.Add<ConfettiMaker>();
        maker.m_ConfettiPrefabs = [Assets.ByPath<SceneObject>("Piece")!.Get<Confetti>()!];
        maker.RegisterObserver(new Call(() => told++));
        maker.Owner.Active = true;
        int Falling() => maker.Owner.GetAllInChildren<Confetti>(false).Count;
        kitchen.Host.Frame();
        // Being active is not enough: no piece falls before Begin.
        Assert.Equal(0, Falling());
        maker.Begin();
        kitchen.Host.Seconds(1);
        Assert.InRange(Falling(), 25, 50);
        kitchen.Host.Seconds(3);
        // At the first second's rate of at least 25 pieces, four seconds would bring 100 or more.
        // The upper limit of 90 therefore holds only if pieces are removed while new ones still
        // come.
        Assert.InRange(Falling(), 30, 90);
        maker.End();
        kitchen.Host.Seconds(1);
        // End stops new pieces but leaves those in the air. The observer hears nothing until the
        // last one is gone, and then exactly once.
        Assert.True(Falling() > 0 && told == 0);
        kitchen.Host.Seconds(1);
        Assert.Equal((0, 1), (Falling(), told));
    }

    /// <summary>
    /// Turns a plain action into an observer. Subject and argument are dropped, because the test
    /// only counts how often it is told.
    /// </summary>
    sealed class Call(Action call) : IObserver
    {
        public void OnNotify(ISubject subject, object? argument) => call();
    }

    [Fact]
    public void The_fanfare_takes_the_place_of_the_music_for_a_while()
    {
        var audio = AudioManager.Instance!;
        audio.PlayMusic(new SoundClip("Cafeteria", new float[48000], 1, 4800), false);
        // The theme is asked for while the game has no focus. It must still have replaced the
        // Cafeteria clip once the focus is back.
        App.SetFocus(false);
        BakingAudioManager.Instance.PlayBackgroundTheme("Music_IG_Music", false);
        App.SetFocus(true);
        Assert.Equal("Music_IG_Music", audio.PlayingMusicClipName);
        kitchen.Host.Seconds(1.5f);
        BakingAudioManager.Instance.PlayPayoffSFX(false);
        kitchen.Host.Seconds(1.5f);
        // The fanfare lasts 2 seconds and has played for 1.5. The five seconds without focus must
        // not count, so on return it is still heard and the music still waits.
        App.SetFocus(false);
        kitchen.Host.Seconds(5);
        App.SetFocus(true);
        Assert.Equal((true, false), (audio.SFXAudioSourceList.Exists(s => s.IsPlaying), audio.IsPlayingMusic));
        // Two seconds are more than the half second left of the fanfare, so it has ended and the
        // music has come back by itself.
        kitchen.Host.Seconds(2);
        Assert.Equal((false, true), (audio.SFXAudioSourceList.Exists(s => s.IsPlaying), audio.IsPlayingMusic));
        BakingAudioManager.Instance.PlayPayoffSFX(true);
        Assert.Contains(kitchen.Host.Lines, l => l.Text.Contains("Payoff sound effects are not properly set up"));
    }

    /// <summary>
    /// The ratio says how far into the 4 second sound it may play: 0.25 allows 1 second, so it is
    /// heard after 0.9 and silent after 1.2.
    /// </summary>
    [Fact]
    public void A_sound_goes_as_far_as_the_gesture_also_after_a_pause()
    {
        var audio = AudioManager.Instance!;
        var sound = EngineObject.Copy(Assets.ByPath<SceneObject>("Mat")!).Get<SoundEffectByRatio>()!;
        bool IsHeard() => audio.SFXAudioSourceList.Exists(s => s.IsPlaying);
        kitchen.Host.Frame();
        sound.SetPlayTimeRatio(0.25f);
        kitchen.Host.Seconds(0.9f);
        Assert.True(IsHeard());
        kitchen.Host.Seconds(0.3f);
        Assert.False(IsHeard());
        // Pausing and resuming all effects must not wake a sound that has already stopped at its
        // limit.
        audio.PauseSFX();
        kitchen.Host.Seconds(1);
        audio.ResumeSFX();
        kitchen.Host.Frames(2);
        Assert.False(IsHeard());
        // 0.2 of the sound is 0.8 seconds, which lies behind the 1 second already played, so
        // nothing is heard. 0.5 moves the limit to 2 seconds, and half a second later the sound is
        // still on its way there.
        sound.SetPlayTimeRatio(0.2f);
        Assert.False(IsHeard());
        sound.SetPlayTimeRatio(0.5f);
        kitchen.Host.Seconds(0.5f);
        Assert.True(IsHeard());
        // Silences the sound and forgets how far it got. The same 0.2 that gave nothing above is
        // heard now.
        sound.BeginAnew();
        Assert.False(IsHeard());
        sound.SetPlayTimeRatio(0.2f);
        Assert.True(IsHeard());
    }

    [Fact]
    public void Under_a_slow_hand_the_sound_comes_in_pieces_long_enough_to_be_one()
    {
        var audio = AudioManager.Instance!;
        var sound = EngineObject.Copy(Assets.ByPath<SceneObject>("Mat")!).Get<SoundEffectByRatio>()!;
        int pieces = 0;
        kitchen.Host.Frame();
        // Each step allows only 1/600 of 4 seconds more, less than 7 milliseconds. The loop counts
        // the changes from silence to sound, so a sound that goes on over several frames is one
        // piece.
        for (int i = 1, was = 0; i <= 600; i++)
        {
            sound.SetPlayTimeRatio(i / 600f);
            kitchen.Host.Frame();
            int now = audio.SFXAudioSourceList.Exists(s => s.IsPlaying) ? 1 : 0;
            pieces += Math.Max(0, now - was);
            was = now;
        }
        // Spread over the whole 4 seconds, 40 pieces would last 0.1 seconds each and 5 would last
        // 0.8. A start at nearly every step would go far beyond the limit.
        Assert.InRange(pieces, 5, 40);
    }

    [Fact]
    public void A_chain_of_sounds_that_was_stopped_neither_hurries_the_next_one_nor_silences_others()
    {
        int told = 0;
        var rolling = Assets.ByPath<SoundClip>("Rolling")!;
        SoundClip[] chain = [Assets.ByPath<SoundClip>("Audio/Music/Music_PayOff")!];
        AudioManager.Instance!.PlaySFX(rolling);
        BakingAudioManager.Instance.PlayRandomSFX(chain, () => told++);
        kitchen.Host.Seconds(1);
        BakingAudioManager.Instance.StopRandomSFX();
        Assert.Equal((false, true), (AudioManager.Instance.IsSFXPlaying(chain[0]), AudioManager.Instance.IsSFXPlaying(rolling)));
        // The first chain would have ended 1 second from here. As nothing is told after 1.7
        // seconds, its stopped callback is gone, and the new chain reports after its own full 2
        // seconds.
        BakingAudioManager.Instance.PlayRandomSFX(chain, () => told++);
        kitchen.Host.Seconds(1.7f);
        Assert.Equal(0, told);
        kitchen.Host.Seconds(0.5f);
        Assert.Equal(1, told);
    }

    [Fact]
    public void A_flash_lights_up_fades_and_tells_of_both()
    {
        var flash = kitchen.Thing<BakingFlash>();
        string told = "";
        flash.Play(() => told += "in", () => told += " never");
        kitchen.Host.Seconds(0.52f);
        Assert.Equal("in", told);
        // A second Play replaces the first while that is still fading, so " never" is not added.
        // Either callback may be null.
        flash.Play(null, () => told += " out");
        kitchen.Host.Seconds(1.6f);
        Assert.Equal("in out", told);
        flash.Play(() => told += "!", null);
        // Stopping drops the callbacks too: the "!" must not appear, however long one waits.
        flash.Stop();
        kitchen.Host.Seconds(1);
        Assert.Equal("in out", told);
    }

    /// <summary>
    /// Only corners are tested, so the cross counts as apart although the shapes overlap. In the
    /// second case a corner of b lies at (10, 10), within the 50 that a reaches from its middle. In
    /// the last, 120 between the middles of two boxes 100 wide leaves a gap of 20.
    /// </summary>
    [Theory]
    [InlineData(300, 20, 20, 300, 0, 0, false)] // a cross: no corner lies in the other
    [InlineData(100, 100, 100, 100, 60, 60, true)]
    [InlineData(300, 300, 20, 20, 0, 0, true)] // all of one in the other
    [InlineData(100, 100, 100, 100, 120, 0, false)]
    public void Shapes_touch_when_a_corner_lies_inside(float w1, float h1, float w2, float h2, float x, float y, bool expected)
    {
        // The path is laid around the middle, so x and y place the centre of the box and not a
        // corner.
        FlatPolygon Box(float w, float h, float x, float y)
        {
            var made = new SceneObject("Box") { Transform = { Position = new Vector3(x, y) } }.Add<FlatPolygon>();
            made.SetPath(0, [new(-w / 2, -h / 2), new(w / 2, -h / 2), new(w / 2, h / 2), new(-w / 2, h / 2)]);
            return made;
        }
        var (a, b) = (Box(w1, h1, 0, 0), Box(w2, h2, x, y));
        kitchen.Host.Frame();
        Assert.Equal((expected, w1, h2), (a.IsCollidingWithPolygon(b), a.GetPolygonTotalWidth(), b.GetPolygonTotalHeight()));
    }

    /// <summary>
    /// A category counts only when spelled exactly like the enum's name. Lower case and a number
    /// both become OTHER with an error, though Enum.TryParse would accept the number. A colour
    /// needs four parts, so three parts or none give white.
    /// </summary>
    [Theory]
    [InlineData("LIQUID", "10,20,30,255", BakingEnums.eIngredientCategory.LIQUID, "#0A141EFF", "")]
    [InlineData("liquid", "10,20,30", BakingEnums.eIngredientCategory.OTHER, "#FFFFFFFF", "category liquid of ingredient Milk")]
    [InlineData("1", "", BakingEnums.eIngredientCategory.OTHER, "#FFFFFFFF", "category 1 of ingredient Milk")]
    public void Ingredients_read_their_kind_and_colour(
        string category,
        string color,
        BakingEnums.eIngredientCategory expected,
        string tint,
        string error
    )
    {
        // The error is raised while the constructor reads the values, so it has to be announced
        // before.
        if (error.Length > 0)
            kitchen.Host.Expect(error);
        var milk = new Ingredient(
            "Milk",
            new Dictionary<string, string>
            {
                ["Category"] = category,
                ["Color"] = color,
                ["Intensity"] = "0.5",
            },
            true
        );
        // UnitToMl is not among the given values, so 50 is what an ingredient has without one.
        Assert.Equal(
            (expected, Color.TryParse(tint, out var read) ? read : default, 0.5f, 50, true),
            (milk.IngredientCategory, milk.Tint, milk.Intensity, milk.UnitToMl, milk.IsSingleItem)
        );
        Assert.Equal(error.Length > 0, kitchen.Host.Errors.Count > 0);
    }

    [Fact]
    public void Palettes_are_equal_without_their_highlight()
    {
        // Red given in bytes and red given in fractions must be the same colour here. The empty
        // palette guards against an Equals that agrees to everything.
        var red = new Color(255, 0, 0, 255);
        ColorPalette a = new(red);
        ColorPalette b = new(new Color(1, 0.5f, 0), new Color(1, 0, 0), Color.Black, false);
        Assert.True(a.Equals(b) && !a.Equals(new ColorPalette()));
    }
}
