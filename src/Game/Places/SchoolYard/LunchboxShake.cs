namespace Corvel.QZB;

/// <summary>The very shake that the child made: it sinks in its glass, and what lies on top goes down with it.</summary>
public class LunchboxShake : LunchboxDrinkingItem
{
    /// <summary>So that all that lies on top fits between the shake and the front of the glass.</summary>
    const float Depth = 0.3f;

    [Authored]
    Transform? _place;

    /// <summary>How much wider than the shake's surface it is.</summary>
    [Authored]
    float _widthOnTop = 1;

    /// <summary>After so many units it has shrunk to the width of the glass.</summary>
    [Authored]
    float _sinksIn = 1;

    Transform? _onTop;
    Transform? _straw;
    Vector3 _full;
    float _fullWidth;
    Vector3 _strawInFull;
    float _strawAboveGround;

    Transform? Surface => m_BowlMixture?.m_LiquidTopAsset?.Transform;

    public void Serve(Desserts.Milkshake.Milkshake shake)
    {
        if (_place == null)
            return;
        shake.Owner.MoveUnder(_place.Owner, keepWorld: false);
        shake.Owner.Active = true;
        m_BowlMixture = shake.LiquidMixture as DynamicLiquidMixture;
        if (Surface is not { } surface)
            return;
        m_BowlMixture!.ForceUpdateLiquid();
        (_full, _fullWidth) = (surface.LocalPosition, surface.LocalScale.X);
        _onTop = new SceneObject("OnTop", surface.Owner.Parent).Transform;
        foreach (var part in shake.OnTop)
            part.Owner.MoveUnder(_onTop.Owner);
        _onTop.LocalScale = new Vector3(1, 1, Depth);
        _straw = shake.Straw;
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
        float size = Numbers.Lerp(1, inside, (_full.Y - now.Y) / _sinksIn) * Numbers.Clamp01(left / RATIO_FOR_TOPPINGS_TO_FADE);
        _onTop.LocalScale = new Vector3(size, size, Depth);
        _onTop.LocalPosition = new Vector3(now.X - _full.X * size, now.Y - _full.Y * size);
        if (_straw != null)
            _straw.LocalPosition = _strawInFull with { Y = _strawInFull.Y - _strawAboveGround * (1 - left) };
    }
}
