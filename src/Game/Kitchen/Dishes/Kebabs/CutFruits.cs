namespace Corvel.QZB;

/// <summary>The shapes that the child has pressed out of its fruits, one of each, in a row around its owner's middle.</summary>
public class CutFruits : Component
{
    const string Picture = "Kebab";

    [Authored]
    Transform? _row;

    [Authored]
    CorvelSprite[] _places = [];

    protected override void OnEnabled()
    {
        string[] fruits = [.. Get<Bowl>()?.CurrentIngredientsInBowl.Keys.Take(_places.Length) ?? []];
        for (int i = 0; i < _places.Length; i++)
        {
            _places[i].Owner.Active = i < fruits.Length;
            if (i < fruits.Length)
                _places[i].CurrentSprite = Picture + fruits[i];
        }
        if (_row != null && fruits.Length > 0)
            _row.LocalPosition = new Vector3(
                (_places[0].Transform.LocalPosition.X + _places[fruits.Length - 1].Transform.LocalPosition.X) / -2,
                0
            );
    }
}
