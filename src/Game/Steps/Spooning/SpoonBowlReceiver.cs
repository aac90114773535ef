/*
 * Keeps a row of cups and remembers the one the spoon was last found over. IsToolInDraggingZone
 * picks that cup, and the transfer calls go to it until another is picked or Reset clears it.
 */
namespace Corvel.QZB;

/// <summary>A row of cups.</summary>
public class SpoonBowlReceiver : Bowl, ISpoonTransferReceiver
{
    public List<SpoonTransferAnchor> m_Anchors = [];
    SpoonTransferAnchor? m_CurrentAnchor;

    public virtual void Init()
    {
        foreach (var anchor in m_Anchors)
            anchor.Live?.Owner.Active = true;
    }

    public virtual SpoonTransferAnchor? IsToolInDraggingZone(Vector3 toolPosition)
    {
        // The first match in list order wins; without a match the earlier cup stays current.
        foreach (var anchor in m_Anchors)
            if (anchor != null && anchor.IsToolInDraggingZone(toolPosition))
                return m_CurrentAnchor = anchor;
        return null;
    }

    public virtual SpoonTransferAnchor? GetCurrentAnchor() => m_CurrentAnchor;

    public virtual void OnTransferStarted() => m_CurrentAnchor.Live?.OnTransferStarted();

    public virtual void OnTransferCompleted() => m_CurrentAnchor.Live?.OnTransferCompleted();

    public virtual int GetNumberOfRecipientsUnfilled() => m_Anchors.Count(a => a is { IsDestroyed: false, IsEmpty: true });

    public override void Reset()
    {
        base.Reset();
        m_CurrentAnchor = null;
        foreach (var anchor in m_Anchors)
            anchor.Live?.Reset();
    }
}
