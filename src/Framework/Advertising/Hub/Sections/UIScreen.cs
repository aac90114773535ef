using Corvel.Video;

namespace Corvel.CorvelNetwork;

/// <summary>Where a film is seen.</summary>
public class UIScreen : Component
{
    [Authored]
    CorvelVideoPlayer? m_VideoPlayer;

    public CorvelVideoPlayer? VideoPlayer => m_VideoPlayer;
}
