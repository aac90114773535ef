namespace Corvel.Flow.LoadingScreens;

/// <summary>Where in one long room a background lies, counted in screens.</summary>
public class RoomPlace : Component
{
    public Vector2 m_At;

    /// <summary>From here a curtain leads on, not a way through the room.</summary>
    public bool m_IsLeftByCurtain;
}
