namespace Corvel.QZB;

/// <summary>A syrup: its picture shows on the bottle too.</summary>
public class SyrupColorScrollDataItem : ColorScrollDataItem
{
    [Authored]
    CorvelSprite? _scrollDataSprite;
    public CorvelSprite? ScrolLDataSprite => _scrollDataSprite;

    public override void HandOverTo(SceneObject? copy)
    {
        _scrollDataSprite = Twin(_scrollDataSprite, copy);
        base.HandOverTo(copy);
    }
}
