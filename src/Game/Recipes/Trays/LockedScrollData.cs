namespace Corvel.QZB;

/// <summary>A list whose things have a size of their own.</summary>
public class LockedScrollData : BakingInGameScrollData
{
    public Vector3 m_ItemScale = Vector3.One;
    public bool m_ScaleOnlyForSmallDevices;

    public override void Initialization(bool forceInitialized)
    {
        base.Initialization(forceInitialized);
        if (!m_ScaleOnlyForSmallDevices || CustomHardwareManager.Instance.IsSmallScreenDevice())
            UpdateScale();
    }

    public override void FeedComponentList()
    {
        base.FeedComponentList();
        SortComponentList();
    }

    protected virtual void UpdateScale()
    {
        foreach (var item in ComponentList)
            item.Transform.LocalScale = m_ItemScale;
    }

    protected virtual void SortComponentList() => ComponentList = [.. ComponentList.Order()];
}
