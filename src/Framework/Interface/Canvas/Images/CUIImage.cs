namespace Corvel.UI;

public class CUIImage : WidgetImage, ICUIElement
{
    /// <summary>The whole texture; none leaves the picture as it is.</summary>
    public void SetTexture(Texture? texture)
    {
        if (texture != null)
            Texture = texture;
    }
}
