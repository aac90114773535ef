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

    /// <summary>A copy takes the place of what was shown; it is the one that is marked from now on.</summary>
    public virtual void ShowCopy(SceneObject? copy)
    {
        _highlightItem = InCopy(_highlightItem, copy);
        ToBeDisplayed = copy;
    }

    /// <summary>What a part of the picture is called in its copy; anything else stays itself.</summary>
    protected SceneObject? InCopy(SceneObject? part, SceneObject? copy) => Find(part, copy) ?? part;

    SceneObject? Find(SceneObject? part, SceneObject? copy) =>
        part is null || copy is null ? null
        : ReferenceEquals(part, ToBeDisplayed) ? copy
        : Find(part.Parent, copy)?.Children[part.SiblingIndex];

    public virtual void HighlightItem(bool enable)
    {
        ItemIsHighlighted = enable;
        _highlightItem.Live?.Active = enable;
    }
}
