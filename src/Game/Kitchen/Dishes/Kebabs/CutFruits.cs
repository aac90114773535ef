namespace Corvel.QZB;

/// <summary>The shapes that the child has pressed out of its fruits, one of each.</summary>
public class CutFruits : Component
{
    const string Picture = "Kebab";

    [Authored]
    CorvelSprite[] _places = [];

    protected override void OnEnabled()
    {
        int taken = 0;
        foreach (var (fruit, _) in Get<Bowl>()?.CurrentIngredientsInBowl ?? [])
            if (taken < _places.Length)
                _places[taken++].CurrentSprite = Picture + fruit;
        for (int i = 0; i < _places.Length; i++)
            _places[i].Owner.Active = i < taken;
    }
}
