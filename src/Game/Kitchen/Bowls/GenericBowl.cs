namespace Corvel.QZB;

/// <summary>Holds something and may be poured into another one.</summary>
public class GenericBowl : RecipeItem
{
    protected bool m_IsTransfering;
    protected BowlContentController? m_BowlContentController;
    protected BowlTransferController? m_BowlTransferController;

    public virtual bool IsTransfering
    {
        get => m_IsTransfering;
        set => m_IsTransfering = value;
    }

    // A bowl that has not been shown yet has not woken, but recipes copy into it.
    public BowlContentController? BowlContentController => m_BowlContentController ??= IsDestroyed ? null : Get<BowlContentController>();
    public BowlTransferController? BowlTransferController =>
        m_BowlTransferController ??= IsDestroyed ? null : Get<BowlTransferController>();
    public int SubContainerCount => BowlContentController?.m_BowlContents.Count ?? 0;
    public int SubContainerIndex
    {
        get => BowlContentController?.SubContainerIndex ?? 0;
        set { BowlContentController?.SubContainerIndex = value; }
    }

    protected override void OnWake() =>
        (m_BowlContentController, m_BowlTransferController) = (Get<BowlContentController>(), Get<BowlTransferController>());

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BowlContentController = null;
        m_BowlTransferController = null;
    }
}
