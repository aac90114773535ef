namespace Corvel.QZB;

/// <summary>Hides the decorated side of the lid while it is turned away, and the food while the lid covers it.</summary>
public class LunchboxAnimationEvents : Component
{
    const float FromAbove = 0.4f;
    const float RisingTime = 0.25f;

    public LunchboxManager? m_LunchBoxManager;
    public QZLunchbox? m_QZLunchBox;
    public SceneObject? m_LunchBoxGradient;
    public SceneObject? m_ItemToDeactivateWhenClosed;

    Action? _standUp;

    [Callable]
    public void LunchboxOpening() => LunchboxAnimation(true);

    [Callable]
    public void LunchboxClosing()
    {
        LunchboxAnimation(false);
        if (m_ItemToDeactivateWhenClosed is { IsDestroyed: false, ActiveInScene: true } food)
            Flatten(food);
    }

    /// <summary>The viewpoint rises over the shut lid: what is high must not look out above it.</summary>
    void Flatten(SceneObject food)
    {
        if (DishPlace.SeenBounds(food) is not { } seen)
            return;
        var place = food.Transform;
        var (at, size) = (place.LocalPosition, place.LocalScale);
        float aboveFoot = (place.Position.Y - seen.Min.Y) * size.Y / place.WorldScale.Y;
        void Show(float height)
        {
            place.LocalScale = size.WithY(size.Y * height);
            place.LocalPosition = at.WithY(at.Y - aboveFoot * (1 - height));
        }
        var rising = Tweens.Value(1f, FromAbove, RisingTime, Show, food);
        _standUp = () =>
        {
            rising.Kill();
            Show(1);
        };
    }

    [Callable]
    public void InsideAppears() => m_ItemToDeactivateWhenClosed.Live?.Active = true;

    [Callable]
    public void InsideDisappears()
    {
        m_ItemToDeactivateWhenClosed.Live?.Active = false;
        _standUp?.Invoke();
        _standUp = null;
    }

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
