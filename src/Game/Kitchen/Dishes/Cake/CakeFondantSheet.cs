namespace Corvel.QZB.Desserts.Cake;

/// <summary>Tells the fondant how far the patting is: what moves the sheet knows only its own object.</summary>
public class CakeFondantSheet : Component
{
    CakeFondant? Fondant => GetInParents<CakeFondant>(true);

    [Callable]
    public void OnFondantTapStateChanged() => Fondant?.OnFondantTapStateChanged();

    [Callable]
    public void OnFinalStateReached() => Fondant?.OnFinalStateReached();
}
