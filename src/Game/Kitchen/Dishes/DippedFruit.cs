namespace Corvel.QZB;

/// <summary>A fruit that comes out of a bowl with a coat.</summary>
public class DippedFruit : Dessert, IDippable
{
    [Authored]
    CorvelSprite? _coat;

    public bool IsDipped => _coat is { IsDestroyed: false, Owner.Active: true };

    public void RevealDippingLayer(Color color)
    {
        if (_coat == null)
            return;
        _coat.Owner.Active = true;
        MixtureLayer.Paint(_coat.Get<Renderer>(), color);
        m_DessertColors = [color];
    }

    public void HideDippingLayer() => _coat.Live?.Owner.Active = false;
}
