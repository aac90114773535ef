namespace Corvel.QZB;

public class ePayoffStateId : TypeSafeEnum
{
    public static readonly ePayoffStateId REWARDVALIDATION_STATE = new();
    public static readonly ePayoffStateId WANTLUNCHBOX_STATE = new();
    public static readonly ePayoffStateId REQUIREMENTSSUCCESS_STATE = new();

    public static implicit operator ePayoffStateId(string value) => CastedImplicitOperator<ePayoffStateId>(value);
}

public class PayoffContext : Context
{
    const string MusicFolder = "Audio/Music/";

    public QZAnimator? m_Yuzette;
    SoundClip? _loopAudio;
    float _payoffMusicTimer;
    bool _isPlayingPayoffMusic;

    public QZAnimator? YuzetteAnimation => m_Yuzette;

    /// <summary>What the child has made.</summary>
    public SceneObject? Dish { get; set; }

    /// <summary>The gift is open: there is nothing to do but to look at what was in it.</summary>
    public bool ShowsPrize { get; set; }

    /// <summary>Yuzette breathes and blinks until something else happens.</summary>
    public void Rest() => YuzetteAnimation?.Play(YuzetteAnimationConstants.PAYOFF_AT_GIFT, wrapMode: ClipWrap.Loop);

    static SoundClip? Music(string path) => Assets.ByPath<SoundClip>(MusicFolder + path) ?? Assets.ByPath<SoundClip>(path);

    public void PlayJingleThenLoop(string jinglePath, string loopPath, float loopDelay)
    {
        if (Music(jinglePath) is not { } jingle || AudioManager.Instance is not { } audio)
            return;
        _loopAudio = Music(loopPath);
        _payoffMusicTimer = jingle.Length + loopDelay;
        _isPlayingPayoffMusic = true;
        audio.StopMusic();
        audio.SetMusicAsLooping(false);
        audio.PlayMusic(jingle);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!_isPlayingPayoffMusic || BakingAudioManager.IsSilenced || (_payoffMusicTimer -= Time.Delta) > 0)
            return;
        _isPlayingPayoffMusic = false;
        if (_loopAudio == null || AudioManager.Instance is not { } audio)
            return;
        audio.PlayMusic(_loopAudio, false, 1);
        audio.SetMusicAsLooping(true);
    }
}
