namespace Corvel.QZB;

/// <summary>On custom icing the finished layer is the mask: all that will be iced may be sprinkled.</summary>
public class CustomSprinklesCanvas : SprinklesCanvas
{
    public override void Initialize()
    {
        if (m_RevealingCanvas is CustomIcingCanvas { AutoFillCanvas.SharedMaterial: { } layer })
            SetIcingTexture(layer.MainTexture, layer.MainScale);
    }
}
