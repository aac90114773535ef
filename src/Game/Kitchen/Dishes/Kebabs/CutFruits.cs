namespace Corvel.QZB;

/// <summary>The shapes that the child has pressed out of its fruits, one of each, in their order.</summary>
public class CutFruits : Component
{
    const string Picture = "Kebab";

    [Authored]
    CorvelSprite[] _places = [];

    protected override void OnEnabled() => Show(int.MaxValue);

    /// <summary>Fruits are counted when they are cut, but the last one may still be under its cutter.</summary>
    public void Show(int most)
    {
        int taken = 0;
        foreach (var (fruit, _) in Get<Bowl>()?.CurrentIngredientsInBowl ?? [])
            if (taken < _places.Length && taken < most)
                _places[taken++].CurrentSprite = Picture + fruit;
        for (int i = 0; i < _places.Length; i++)
            _places[i].Owner.Active = i < taken;
    }

    /// <summary>Where the fruit of that number lies.</summary>
    public CorvelSprite? PlaceOf(int number) => _places.ElementAtOrDefault(number);
}
