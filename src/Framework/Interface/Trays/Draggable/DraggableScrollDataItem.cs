namespace Corvel.UI.Scrollers.Draggable;

/// <summary>A thing that can be pulled out of its tray.</summary>
public class DraggableScrollDataItem : ScrollDataItem
{
    public bool IsDraggable = true;

    /// <summary>Lies under it while it is not highlighted.</summary>
    [Authored]
    SceneObject? _shadow;

    public override void HandOverTo(SceneObject? copy)
    {
        _shadow = Twin(_shadow, copy);
        base.HandOverTo(copy);
    }

    public override void HighlightItem(bool enable)
    {
        _shadow.Live?.Active = !enable;
        base.HighlightItem(enable);
    }
}
