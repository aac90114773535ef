using QZB;

namespace Corvel;

/// <summary>A thing of a tray in one colour of a strip.</summary>
public class ColorRampColorScrollDataItem : DraggableScrollDataItem
{
    [Authored]
    ColorRampSelector? _selector;
    public int RampIndex => _selector == null ? 0 : _selector.RampIndex;

    public override void HandOverTo(SceneObject? copy)
    {
        _selector = Twin(_selector, copy);
        base.HandOverTo(copy);
    }
}
