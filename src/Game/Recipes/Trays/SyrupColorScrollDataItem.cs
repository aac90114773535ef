namespace Corvel.QZB;

/// <summary>A syrup: its picture shows on the bottle too.</summary>
public class SyrupColorScrollDataItem : ColorScrollDataItem
{
    [Authored]
    CorvelSprite? _scrollDataSprite;
    public CorvelSprite? ScrolLDataSprite => _scrollDataSprite;
}
