namespace Corvel.QZB;

/// <summary>Hides the decorated side of the lid while it is turned away, and the food while the lid covers it.</summary>
public class LunchboxAnimationEvents : Component
{
    /// <summary>So much of its height is left to a high dish with the lid on it. It must not look out above.</summary>
    const float UnderLid = 0.55f;
    const float PressingTime = 0.12f;

    public LunchboxManager? m_LunchBoxManager;
    public QZLunchbox? m_QZLunchBox;
    public SceneObject? m_LunchBoxGradient;
    public SceneObject? m_ItemToDeactivateWhenClosed;

    /// <summary>Where a dish stands in the box.</summary>
    [NotAuthored]
    public BoxShape? m_Standing;

    float _height = 1;

    [Callable]
    public void InsideAppears()
    {
        if (m_ItemToDeactivateWhenClosed is not { IsDestroyed: false, Active: false } food)
            return;
        food.Active = true;
        ShowHeight(UnderLid);
    }

    [Callable]
    public void LunchboxOpening()
    {
        LunchboxAnimation(true);
        ChangeHeight(1);
    }

    [Callable]
    public void LidComesDown() => ChangeHeight(UnderLid);

    [Callable]
    public void LunchboxClosing() => LunchboxAnimation(false);

    [Callable]
    public void InsideDisappears()
    {
        m_ItemToDeactivateWhenClosed.Live?.Active = false;
        Tweens.Kill(this);
        ShowHeight(1);
    }

    void ChangeHeight(float to)
    {
        if (to != _height)
            Tweens.Value(_height, to, PressingTime, ShowHeight, this);
    }

    /// <summary>Of the food's own height.</summary>
    void ShowHeight(float height)
    {
        float change = height / _height;
        _height = height;
        if (m_ItemToDeactivateWhenClosed is not { IsDestroyed: false, Transform: var food } || m_Standing == null)
            return;
        float floor = m_Standing.Bounds.Min.Y;
        food.LocalScale = food.LocalScale.WithY(food.LocalScale.Y * change);
        food.Position = food.Position.WithY(floor + (food.Position.Y - floor) * change);
    }

    public void LunchboxAnimation(bool open)
    {
        if (m_LunchBoxManager is { } manager && !(HasPicture(m_QZLunchBox?.SurfaceTexture) && HasPicture(m_QZLunchBox?.GlitterTexture)))
            foreach (LunchboxLayer? layer in (LunchboxLayer?[])[manager.StickerLayer, manager.DrawingLayer, manager.BackgroundLayer])
                layer.Live?.Owner.Active = !open;
        else if (m_QZLunchBox != null)
            m_QZLunchBox.Owner.Active = !open;
        m_LunchBoxGradient.Live?.Active = !open;
    }

    static bool HasPicture(Renderer? renderer) => renderer?.OwnMaterial?.MainTexture is not null;
}
