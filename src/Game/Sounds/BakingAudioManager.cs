namespace Corvel.QZB;

/// <summary>The music of the steps, the fanfares, and sounds that tell when they are over.</summary>
public class BakingAudioManager : SingletonComponent<BakingAudioManager>
{
    public delegate void BakingSFXCompleteDelegate();
    public const float DELAY_AFTER_PAYOFF = 1;
    public const string PAYOFF_MUSIC_PATH = "Music_PayOff";
    public const string SHORT_PAYOFF_MUSIC_PATH = "Music_ShortPayOff";
    const string MusicFolder = "Audio/Music/";

    BakingSFXCompleteDelegate? m_SFXCompleteDelegate;
    SoundClip? _randomSFX;
    Routine? _randomSFXEnd;
    bool m_IsPLayingPayoffMusic;
    float m_PayoffMusicTimer;

    static AudioManager? Audio => AudioManager.Instance;

    /// <summary>A fanfare stands still meanwhile.</summary>
    internal static bool IsSilenced => PauseManager.Instance.IsPaused || Audio is { IsAway: true };

    public void PlayBackgroundTheme(string audioClipName, bool crossFade)
    {
        if (Audio is not { } audio || m_IsPLayingPayoffMusic && !audio.IsPlayingMusic)
            return; // it comes by itself after the fanfare
        audio.SetMusicAsLooping(true);
        if (audio.MusicPaused)
            audio.PlayMusic();
        else
            audio.PlayMusic(audioClipName, crossFade);
    }

    public void PlayPayoffSFX(bool useShortVersion) =>
        PlayFanfare(useShortVersion ? SHORT_PAYOFF_MUSIC_PATH : PAYOFF_MUSIC_PATH, !useShortVersion);

    public void PlayShortPayoffSFX(bool muteInGameMusic) => PlayFanfare(SHORT_PAYOFF_MUSIC_PATH, muteInGameMusic);

    void PlayFanfare(string name, bool mutesMusic)
    {
        if (Assets.ByPath<SoundClip>(MusicFolder + name) is not { } clip)
            Log.Warning("Payoff sound effects are not properly set up in your project.");
        else if (mutesMusic)
            PlaySFXMuteMusic(clip);
        else
            Audio?.PlaySFX(clip);
    }

    public void PlaySFXMuteMusic(string audioClipPath)
    {
        if ((Assets.ByPath<SoundClip>(MusicFolder + audioClipPath) ?? Assets.ByPath<SoundClip>(audioClipPath)) is { } clip)
            PlaySFXMuteMusic(clip);
    }

    public void PlaySFXMuteMusic(SoundClip audioClip)
    {
        m_IsPLayingPayoffMusic = true;
        m_PayoffMusicTimer = audioClip.Length + DELAY_AFTER_PAYOFF;
        if (Audio is not { } audio)
            return;
        audio.SetMusicAsLooping(false);
        audio.StopMusic(true);
        audio.PlaySFX(audioClip);
    }

    protected override void OnFrame()
    {
        if (!m_IsPLayingPayoffMusic || IsSilenced || (m_PayoffMusicTimer -= Time.Delta) > 0)
            return;
        m_IsPLayingPayoffMusic = false;
        if (Audio is not { } audio)
            return;
        if (IsUIPlayingMusic() || audio.IsPlayingMusic)
            return; // somebody has chosen another tune meanwhile
        audio.SetMusicAsLooping(true);
        audio.PlayMusic(GameConstants.IN_GAME_BACKGROUND_MUSIC, true);
    }

    public void PlayBakingVOSFX(string path, AudioManager.VOSFXCompleteDelegate? delegateVOSFX = null) =>
        PlayBakingVOSFX(path.Length > 0 && Audio is { } audio ? audio.FindVO(path, audio.UseLocalizedVO) : null, delegateVOSFX);

    /// <summary>The narrator's reaction. Of several that interrupt each other only the last one calls back; one without a voice does at once.</summary>
    public void PlayBakingVOSFX(SoundClip? audioClip, AudioManager.VOSFXCompleteDelegate? delegateVOSFX = null)
    {
        if (audioClip != null)
            BakingVOController.Instance.React(audioClip, () => delegateVOSFX?.Invoke());
        else
            delegateVOSFX?.Invoke();
    }

    public void PlayRandomSFX(SoundClip[] audioClip, BakingSFXCompleteDelegate? delegateSFX = null)
    {
        if (audioClip.Length == 0)
            return;
        var clip = audioClip[Random.Range(0, audioClip.Length)];
        Audio?.PlaySFX(clip);
        if (delegateSFX is null)
            return;
        m_SFXCompleteDelegate = delegateSFX;
        _randomSFX = clip;
        _randomSFXEnd = After(clip.Length, BakingSFXOver);
    }

    /// <summary>Who is gone while it held its tool would begin one sound after the other for good.</summary>
    void BakingSFXOver()
    {
        if (m_SFXCompleteDelegate is { Target: not Component { IsDestroyed: true } } next)
            next();
    }

    /// <summary>Only the chain: a bell that rings meanwhile rings on, and the next chain is called once for each of its sounds.</summary>
    public void StopRandomSFX()
    {
        if (_randomSFX is not null)
            Audio?.StopSFX(_randomSFX);
        StopRoutine(_randomSFXEnd);
        _randomSFX = null;
        _randomSFXEnd = null;
        m_SFXCompleteDelegate = null;
    }

    public bool IsUIPlayingMusic() => AudioManager.IsAudioSourcePlaying(Audio?.UIMusicAudioSource);
}
