namespace Corvel.QZB;

/// <summary>Hides the decorated side of the lid while it is turned away, and the food while the lid covers it.</summary>
public class LunchboxAnimationEvents : Component
{
    public LunchboxManager? m_LunchBoxManager;
    public QZLunchbox? m_QZLunchBox;
    public SceneObject? m_LunchBoxGradient;
    public SceneObject? m_ItemToDeactivateWhenClosed;

    [Callable]
    public void LunchboxOpening() => LunchboxAnimation(true);

    [Callable]
    public void LunchboxClosing() => LunchboxAnimation(false);

    [Callable]
    public void InsideAppears() => m_ItemToDeactivateWhenClosed.Live?.Active = true;

    [Callable]
    public void InsideDisappears() => m_ItemToDeactivateWhenClosed.Live?.Active = false;

    public void LunchboxAnimation(bool open)
    {
        if (m_LunchBoxManager is { } manager && !(HasPicture(m_QZLunchBox?.SurfaceTexture) && HasPicture(m_QZLunchBox?.GlitterTexture)))
            foreach (LunchboxLayer? layer in (LunchboxLayer?[])[manager.StickerLayer, manager.DrawingLayer, manager.BackgroundLayer])
            {
                layer.Live?.Owner.Active = !open;
            }
        else if (m_QZLunchBox != null)
            m_QZLunchBox.Owner.Active = !open;
        m_LunchBoxGradient.Live?.Active = !open;
    }

    static bool HasPicture(Renderer? renderer) => renderer?.OwnMaterial?.MainTexture is not null;
}
