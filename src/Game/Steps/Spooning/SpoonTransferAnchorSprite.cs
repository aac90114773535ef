/*
 * Hides its sprite on waking and on Reset, and shows it when a transfer starts.
 */
namespace Corvel.QZB;

/// <summary>Shows its spoonful as a picture.</summary>
public class SpoonTransferAnchorSprite : SpoonTransferAnchor
{
    public CorvelSprite? m_Sprite;

    protected override void OnWake() => Show(false);

    public override void OnTransferStarted()
    {
        base.OnTransferStarted();
        Show(true);
    }

    public override void Reset()
    {
        base.Reset();
        Show(false);
    }

    void Show(bool visible)
    {
        if (m_Sprite == null)
            return;
        m_Sprite.Owner.Active = visible;
        // The renderer is switched along with its object, since an active object with a disabled
        // renderer would stay unseen.
        m_Sprite.Get<Renderer>()?.Enabled = visible;
    }
}
