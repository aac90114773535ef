namespace Corvel.QZB.Desserts.Cake;

/// <summary>Tells the cake where decorations may go on its shape.</summary>
public class CakeDataSetter : Component
{
    [Authored]
    CakeDecorationData _cakeDecorationData = new();

    protected override void OnStart()
    {
        if (GetInParents<Cake>() is { } cake)
            _cakeDecorationData.ApplyTo(cake);
    }
}
