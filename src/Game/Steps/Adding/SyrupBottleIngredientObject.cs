namespace Corvel.QZB.Steps.IngredientObjects;

/// <summary>Ready to pour where it stands.</summary>
public class SyrupBottleIngredientObject : TappableIngredientObject
{
    [Authored]
    Particles? _stream;

    protected override bool ComesByItself => true;

    /// <summary>Squeezed, it lets its syrup run.</summary>
    protected override void OnAllIngredientTapped()
    {
        base.OnAllIngredientTapped();
        _stream.Live?.Play();
        if (TouchableObject is { } part)
            Moves.Squash(part.Transform);
    }

    /// <summary>Nothing runs out on its way.</summary>
    public override void OnBeginHiding()
    {
        base.OnBeginHiding();
        _stream.Live?.Stop();
    }
}
