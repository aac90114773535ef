namespace Corvel.UI.Scrollers;

public enum ScrollDataItemAlignment
{
    Center,
    LeftOrBottom,
    RightOrTop,
}

/// <summary>One thing of a tray: what is shown for it, how much room it needs, how it sounds.</summary>
public class ScrollDataItem : Component, IComparable
{
    public SceneObject? ToBeDisplayed;
    public Collider? ItemCollider;
    public SoundClip? SfxTouchBegin;
    public SoundClip? SfxTouchEnded;
    public SoundClip? SfxTap;
    public ScrollDataItemAlignment Alignment;
    public float AlignmentPadding;

    [Authored]
    string _itemID = "";

    [Authored]
    SceneObject? _highlightItem;

    [Authored]
    bool _enableItemTappedFeedback;

    [Authored]
    Vector3 _feedbackPositionOffset;

    [Authored]
    Vector3 _feedbackScaleOffset;

    public virtual string ItemID
    {
        get => _itemID;
        set => _itemID = value;
    }
    public bool ItemTappedFeedbackEnabled => _enableItemTappedFeedback;
    public Vector3 FeedbackPositionOffset => _feedbackPositionOffset;
    public Vector3 FeedbackScaleOffset => _feedbackScaleOffset;
    public bool ItemIsHighlighted { get; private set; }

    /// <summary>A thing that is not shown keeps its place in the list, but takes no room.</summary>
    public bool ShowInTray { get; set; } = true;

    public SceneObject? GetHighlightItem() => _highlightItem;

    public virtual int CompareTo(object? obj)
    {
        if (obj is null)
            return 0;
        if (obj is ScrollDataItem other)
            return TextOrder.Default.Compare(Name, other.Name);
        Log.Warning("CompareTo: Object is not an ScrollDataItem");
        return 0;
    }

    /// <summary>The picture leaves the tray; a copy stands there for it from now on, and has the frame.</summary>
    public virtual void HandOverTo(SceneObject? copy)
    {
        var frame = _highlightItem;
        _highlightItem = Twin(frame, copy);
        ToBeDisplayed = copy;
        if (_highlightItem != frame)
            frame.Live?.Active = false;
    }

    /// <summary>The part of a copied picture that was made from this part of the shown one.</summary>
    protected SceneObject? Twin(SceneObject? part, SceneObject? copy)
    {
        if (part == null || part == ToBeDisplayed)
            return part == null ? part : copy;
        return Twin(part.Parent, copy) is { } parent && parent != part.Parent ? parent.Children[part.SiblingIndex] : part;
    }

    protected T? Twin<T>(T? part, SceneObject? copy)
        where T : Component => Twin(part.Live?.Owner, copy)?.Get<T>();

    public virtual void HighlightItem(bool enable)
    {
        ItemIsHighlighted = enable;
        _highlightItem.Live?.Active = enable;
    }
}
