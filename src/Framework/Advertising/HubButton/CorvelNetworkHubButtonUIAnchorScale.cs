/*
 * Shifts the hub button's container once, on waking, by half the button's local scale away from
 * the chosen corner or edge. SetAnchorPoint takes the direction from Inwards and multiplies it by
 * the half size; a later change of the scale or of the place is not followed.
 */
namespace Corvel.CorvelNetwork;

/// <summary>Keeps the whole hub button inside the corner or edge where its container hangs.</summary>
public class CorvelNetworkHubButtonUIAnchorScale : Component
{
    public enum eScreenPosition
    {
        TOP_LEFT,
        TOP_RIGHT,
        BOTTOM_RIGHT,
        BOTTOM_LEFT,
        RIGHT_EDGE,
        LEFT_EDGE,
        TOP_EDGE,
        BOTTOM_EDGE,
    }

    [Authored]
    eScreenPosition m_ScreenPosition = eScreenPosition.BOTTOM_LEFT;

    [Authored]
    Transform? m_CorvelNetworkHubButtonContainer;

    /// <summary>Its scale is the button's size.</summary>
    [Authored]
    Transform? m_CorvelNetworkHubButtonTransform;

    protected override void OnWake() => SetAnchorPoint();

    void SetAnchorPoint()
    {
        if (m_CorvelNetworkHubButtonContainer is not { IsDestroyed: false } container || m_CorvelNetworkHubButtonTransform == null)
        {
            Zizorada.LogError(nameof(CorvelNetworkHubButtonUIAnchorScale), "The hub button or its container is not set.");
            return;
        }
        // The reset comes before the button's Position.Z is read below, so that an old offset of
        // the container cannot enter it if the button hangs under the container.
        container.LocalPosition = Vector3.Zero;
        var half = m_CorvelNetworkHubButtonTransform.LocalScale / 2;
        var (x, y) = Inwards(m_ScreenPosition);
        container.LocalPosition = new Vector3(x * half.X, y * half.Y, m_CorvelNetworkHubButtonTransform.Position.Z);
    }

    /// <summary>
    /// Signs that point from the place to the middle, with x to the right and y upwards.
    /// BOTTOM_LEFT gives (1, 1), so a button scaled 2 by 1 moves its container to x 1, y 0.5. An
    /// edge leaves the other axis at 0, and BOTTOM_EDGE takes the default arm.
    /// </summary>
    static (int X, int Y) Inwards(eScreenPosition place) =>
        place switch
        {
            eScreenPosition.TOP_LEFT => (1, -1),
            eScreenPosition.TOP_RIGHT => (-1, -1),
            eScreenPosition.BOTTOM_RIGHT => (-1, 1),
            eScreenPosition.BOTTOM_LEFT => (1, 1),
            eScreenPosition.RIGHT_EDGE => (-1, 0),
            eScreenPosition.LEFT_EDGE => (1, 0),
            eScreenPosition.TOP_EDGE => (0, -1),
            _ => (0, 1),
        };
}
