namespace Corvel.QZB;

/// <summary>A kind of sprinkles with its brush.</summary>
public class SprinklesDataItem : DraggableScrollDataItem
{
    public float m_BrushScale = 1;
    public Texture? m_BrushTexture;
}
