namespace Corvel.QZB;

/// <summary>A fruit that comes out of a bowl with a coat.</summary>
public class DippedFruit : Dessert, IDippable, ICarried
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

    public bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        from = default;
        to = default;
        return Get<DippingController>() is { } dipping && dipping.TryFindWay(out from, out to);
    }

    public void HideDippingLayer() => _coat.Live?.Owner.Active = false;
}
