namespace Corvel.QZB;

/// <summary>The shapes that the child has pressed out of its fruits, one of each, in their order.</summary>
public class CutFruits : Component
{
    const string Picture = "Kebab";

    [Authored]
    CorvelSprite[] _places = [];

    readonly List<string> _fruits = []; // a bowl knows how many, but after a turn back not in which order

    protected override void OnEnabled() => Show(int.MaxValue);

    /// <summary>Fruits are counted when they are cut, but the last one may still be under its cutter.</summary>
    public void Show(int most)
    {
        if (Get<Bowl>()?.CurrentIngredientsInBowl is not { } cut)
            return;
        _fruits.RemoveAll(fruit => !cut.ContainsKey(fruit));
        foreach (string fruit in cut.Keys)
            if (!_fruits.Contains(fruit))
                _fruits.Add(fruit);
        for (int i = 0; i < _places.Length; i++)
        {
            bool isTaken = i < _fruits.Count && i < most;
            if (isTaken)
                _places[i].CurrentSprite = Picture + _fruits[i];
            _places[i].Owner.Active = isTaken;
        }
    }

    /// <summary>Where the fruit of that number lies.</summary>
    public CorvelSprite? PlaceOf(int number) => _places.ElementAtOrDefault(number);
}
