/*
 * Plays an ad's film on the player reached through the screen loader. ShowVideoAd opens the
 * content and starts preparing, OnPrepareCompleted starts playback, and an error closes the
 * content again.
 */
using Corvel.Video;

namespace Corvel.CorvelNetwork;

/// <summary>Shows the film of a promotion.</summary>
public class CorvelNetworkVideoPlayer : Component
{
    [Authored]
    SceneObject? m_Content;

    [Authored]
    PlayerScreenLoader? m_Screen;

    CorvelNetworkHubAdService.CachedAd? m_CachedAd;

    public CorvelVideoPlayer? Player => m_Screen.Live?.PlayableScreen.Live?.VideoPlayer;

    protected override void OnWake()
    {
        // ShowVideoAd may run before this wakes; the content it opened must then stay open.
        if (m_CachedAd is null)
            m_Content.Live?.Active = false;
    }

    public void ShowVideoAd(CorvelNetworkHubAdService.CachedAd? ad)
    {
        // A missing player throws, whereas an ad without a film is only logged and leaves the
        // content as it was.
        var player = Player.Live ?? throw new InvalidOperationException("The film has no screen.");
        if (ad?.Video.VideoResource is not { } film)
        {
            Zizorada.LogError("No video or ad available");
            return;
        }
        m_CachedAd = ad;
        m_Content.Live?.Active = true;
        player.PrepareCompleted += OnPrepareCompleted;
        // The error handler stays subscribed after a film has started, so it is removed before it
        // is added. A second film would otherwise have errors handled twice. The prepare handler
        // removes itself on completion.
        player.ErrorReceived -= OnErrorReceived;
        player.ErrorReceived += OnErrorReceived;
        player.Prepare(film);
    }

    void OnPrepareCompleted(VideoResource? film)
    {
        Player?.PrepareCompleted -= OnPrepareCompleted;
        Player?.Play(film);
    }

    /// <summary>The picture behind the film stays.</summary>
    void OnErrorReceived(VideoResource? film, VideoPlayerErrorType error) => ClosePlayer();

    public void StopVideoPlayback() => Player.Live?.Stop();

    public void ClosePlayer()
    {
        StopVideoPlayback();
        m_Content.Live?.Active = false;
    }
}
