namespace Corvel.QZB;

/// <summary>A thing of a tray that stands for the colour of a brush.</summary>
public class IcingScrollDataItem : DraggableScrollDataItem
{
    public Color m_InlineColor = Color.White;
    public Color m_OutlineColor = Color.White;
}
