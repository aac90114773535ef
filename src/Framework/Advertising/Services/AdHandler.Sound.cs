/*
 * Pauses music, effects and voices for a promotion and notes in five flags what it paused.
 * UnPauseAudio resumes by these flags and clears them; OnDestroyed calls it, so sound comes back
 * however the handler ends.
 */
using Corvel.Audio;
using Corvel.Voiceovers;
using static Corvel.Advertising.AdConfig;

namespace Corvel.Advertising;

/// <summary>The game is silent while a promotion shows. What was paused here, and only that, goes on afterwards.</summary>
public partial class AdHandler
{
    bool _mMusicPausedByAd;
    bool _mUIMusicPausedByAd;
    bool _mVosfxPausedByAd;
    bool _mSfxPausedByAd;
    bool _mVoPausedByAd;

    /// <summary>A still picture leaves the music on.</summary>
    public void PauseAudio()
    {
        if (m_AdType != AdType.Interstitial && AudioManager.Instance is { } audio)
        {
            if (!audio.IsMusicMuted)
            {
                // The |= still makes the call but keeps an earlier true, so a second PauseAudio
                // that finds nothing to pause does not lose the note.
                _mUIMusicPausedByAd |= audio.PauseUIMusic();
                _mMusicPausedByAd |= audio.PauseMusic();
            }
            if (!audio.IsSFXMuted)
            {
                _mVosfxPausedByAd |= audio.PauseVOSFX();
                _mSfxPausedByAd |= audio.PauseAllLoopingSFX();
            }
        }
        // Voices pause for every type, a still picture included.
        _mVoPausedByAd |= VoiceoverManager.Instance.Pause();
    }

    public void UnPauseAudio()
    {
        // May be null; resuming is then skipped, yet the flags are cleared all the same.
        var audio = AudioManager.Present;
        if (_mMusicPausedByAd)
            audio?.PlayMusic();
        if (_mUIMusicPausedByAd)
            audio?.PlayUIMusic();
        if (_mVosfxPausedByAd)
            audio?.ResumeVOSFX();
        if (_mSfxPausedByAd)
            audio?.ResumeAllLoopingSFX();
        if (_mVoPausedByAd)
            VoiceoverManager.Present?.Resume();
        // With the flags cleared, another call resumes nothing.
        _mMusicPausedByAd = false;
        _mUIMusicPausedByAd = false;
        _mVosfxPausedByAd = false;
        _mSfxPausedByAd = false;
        _mVoPausedByAd = false;
    }
}
