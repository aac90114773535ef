namespace Corvel.QZB;

/// <summary>The very drink that the child made. While it sinks in its glass, what lies on top is eaten first, one thing after the other.</summary>
public class LunchboxGlass : LunchboxDrinkingItem
{
    /// <summary>So that all that lies on top fits between the drink and the front of the glass.</summary>
    const float Depth = 0.3f;

    /// <summary>When so much is drunk, nothing lies on top any more.</summary>
    const float UntilBare = 0.4f;

    [Authored]
    Transform? _place;

    /// <summary>How much wider than the drink's surface it is.</summary>
    [Authored]
    float _widthOnTop = 1;

    /// <summary>After so many units it has shrunk to the width of the glass.</summary>
    [Authored]
    float _sinksIn = 1;

    Transform? _onTop;
    readonly List<SceneObject> _toEat = [];
    int _eaten;
    Transform? _straw;
    Vector3 _full;
    float _fullWidth;
    Vector3 _strawInFull;
    float _strawAboveGround;

    Transform? Surface => m_BowlMixture?.m_LiquidTopAsset?.Transform;

    public void Serve(Drink drink)
    {
        if (_place == null)
            return;
        drink.Owner.MoveUnder(_place.Owner, keepWorld: false);
        drink.Owner.Active = true;
        m_BowlMixture = drink.Liquid;
        if (Surface is not { } surface)
            return;
        m_BowlMixture!.ForceUpdateLiquid();
        (_full, _fullWidth) = (surface.LocalPosition, surface.LocalScale.X);
        _onTop = new SceneObject("OnTop", surface.Owner.Parent).Transform;
        foreach (var part in drink.OnTop)
            part.Owner.MoveUnder(_onTop.Owner);
        _onTop.LocalScale = new Vector3(1, 1, Depth);
        foreach (var part in drink.OnTop.Reverse()) // the cream carries the rest
            _toEat.AddRange(part.Owner.Children.Count > 0 ? part.Owner.Children : [part.Owner]);
        _straw = drink.Straw;
        if (_straw == null)
            return;
        _strawInFull = _straw.LocalPosition;
        float end = _straw.Owner.GetAllInChildren<Renderer>().Select(part => part.Bounds.Min.Y).DefaultIfEmpty(0).Min();
        _strawAboveGround = MathF.Max(0, (end - m_BowlMixture.GetLowestPoint().Y) / _straw.WorldScale.Y);
    }

    protected override void MoveToppings(float left)
    {
        if (_onTop == null || Surface is not { } surface)
            return;
        var now = surface.LocalPosition;
        float inside = surface.LocalScale.X / _fullWidth / _widthOnTop;
        float size = Numbers.Lerp(1, inside, (_full.Y - now.Y) / _sinksIn);
        _onTop.LocalScale = new Vector3(size, size, Depth);
        _onTop.LocalPosition = new Vector3(now.X - _full.X * size, now.Y - _full.Y * size);
        for (; _eaten < _toEat.Count && 1 - left >= UntilBare * (_eaten + 1) / _toEat.Count; _eaten++)
            Moves.PutAway(_toEat[_eaten]);
        _straw.Live?.LocalPosition = _strawInFull with { Y = _strawInFull.Y - _strawAboveGround * (1 - left) };
    }
}
