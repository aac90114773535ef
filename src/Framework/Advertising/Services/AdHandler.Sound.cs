using Corvel.Audio;
using Corvel.Voiceovers;
using static Corvel.Advertising.AdConfig;

namespace Corvel.Advertising;

/// <summary>The game is silent while a promotion shows. What was paused here, and only that, goes on afterwards.</summary>
public partial class AdHandler
{
    bool _mMusicPausedByAd;
    bool _mUIMusicPausedByAd;
    bool _mSfxPausedByAd;
    bool _mVoPausedByAd;

    /// <summary>A still picture leaves the music on.</summary>
    public void PauseAudio()
    {
        if (m_AdType != AdType.Interstitial && AudioManager.Instance is { } audio)
        {
            PauseMusic(audio);
            PauseEffects(audio);
        }
        if (VoiceoverManager.Instance is { IsPaused: false } voices)
        {
            voices.Pause();
            _mVoPausedByAd = true;
        }
    }

    void PauseMusic(AudioManager audio)
    {
        if (audio.IsMusicMuted)
            return;
        if (audio.UIMusicAudioSource is { IsPlaying: true })
        {
            audio.PauseUIMusic();
            _mUIMusicPausedByAd = true;
        }
        if (!audio.MusicPaused)
        {
            audio.PauseMusic();
            _mMusicPausedByAd = true;
        }
    }

    void PauseEffects(AudioManager audio)
    {
        if (audio.IsSFXMuted || audio.IsPausedLoopingSFX)
            return;
        audio.PauseVOSFX();
        audio.PauseAllLoopingSFX();
        _mSfxPausedByAd = true;
    }

    public void UnPauseAudio()
    {
        var audio = AudioManager.IsInstanceNull ? null : AudioManager.Instance;
        if (_mMusicPausedByAd)
            audio?.PlayMusic();
        if (_mUIMusicPausedByAd)
            audio?.PlayUIMusic();
        if (_mSfxPausedByAd)
        {
            audio?.ResumeVOSFX();
            audio?.ResumeAllLoopingSFX();
        }
        if (_mVoPausedByAd && !VoiceoverManager.IsInstanceNull)
            VoiceoverManager.Instance.Resume();
        _mMusicPausedByAd = false;
        _mUIMusicPausedByAd = false;
        _mSfxPausedByAd = false;
        _mVoPausedByAd = false;
    }
}
