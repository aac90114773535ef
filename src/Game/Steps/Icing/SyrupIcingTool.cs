namespace Corvel.QZB;

/// <summary>A bottle that looks like the syrup in it.</summary>
public class SyrupIcingTool : IcingTool
{
    [Authored]
    CorvelSprite? _icingToolSprite;
    public CorvelSprite? IcingToolSprite => _icingToolSprite;
}
