namespace Corvel.QZB;

/// <summary>Comes out of a bowl with something on it.</summary>
public interface IDippable
{
    bool IsDipped { get; }
    void RevealDippingLayer(Color color);
    void HideDippingLayer();
}
