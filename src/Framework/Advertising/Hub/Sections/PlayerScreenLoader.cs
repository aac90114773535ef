/*
 * Gives CorvelNetworkVideoPlayer access to the authored screen.
 */
namespace Corvel.CorvelNetwork;

public class PlayerScreenLoader : Component
{
    [Authored]
    UIScreen? m_CurrentScreen;

    public UIScreen? PlayableScreen => m_CurrentScreen;
}
