namespace Corvel.QZB;

/// <summary>The shapes that the child has pressed out of its fruits, one of each, in their order.</summary>
public class CutFruits : Component
{
    const string Picture = "Kebab";
    const float MakingRoomTime = 0.3f;

    [Authored]
    Transform? _row;

    [Authored]
    CorvelSprite[] _places = [];

    readonly List<string> _fruits = []; // a bowl knows how many, but after a turn back not in which order
    int _taken;

    protected override void OnEnabled()
    {
        Show(int.MaxValue);
        if (_row == null)
            return;
        Tweens.Kill(_row);
        _row.LocalPosition = InTheMiddle;
    }

    /// <summary>Fruits are counted when they are cut, but the last one may still be under its cutter.</summary>
    public void Show(int most)
    {
        if (Get<Bowl>()?.CurrentIngredientsInBowl is not { } cut)
            return;
        _fruits.RemoveAll(fruit => !cut.ContainsKey(fruit));
        foreach (string fruit in cut.Keys)
            if (!_fruits.Contains(fruit))
                _fruits.Add(fruit);
        _taken = Math.Min(Math.Min(_fruits.Count, most), _places.Length);
        for (int i = 0; i < _places.Length; i++)
        {
            bool isTaken = i < _taken;
            if (isTaken)
                _places[i].CurrentSprite = Picture + _fruits[i];
            else if (_places[i].Owner.ActiveInScene)
                Moves.LeaveLook(_places[i].Owner, _places[i]);
            _places[i].Owner.Active = isTaken;
        }
        if (_row != null)
            Tweens.MoveLocally(_row, InTheMiddle, MakingRoomTime).Ease(Ease.InOutQuad);
    }

    /// <summary>Where the row is when what it holds lies around its owner's middle.</summary>
    Vector3 InTheMiddle =>
        _taken == 0 ? default : new Vector3((_places[0].Transform.LocalPosition.X + _places[_taken - 1].Transform.LocalPosition.X) / -2, 0);

    /// <summary>Where the fruit of that number lies.</summary>
    public CorvelSprite? PlaceOf(int number) => _places.ElementAtOrDefault(number);
}
