namespace Corvel.Flow.LoadingScreens;

/// <summary>Where in one long room a background lies, counted in screens.</summary>
public class RoomPlace : Component
{
    public Vector2 m_At;

    /// <summary>From here no way leads on through the room.</summary>
    public bool m_IsLeftByCurtain;
}
