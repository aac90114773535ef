/*
 * Shows a cake baking by moving it and by fading raw, cooked and burnt sprites over each other.
 * OnWake works out three heights from the position in the scene; baking lifts the cake from the
 * first to the second, and burning lowers it to the third. The dough under the cooked look appears
 * only through OnBaking.
 */
namespace Corvel.QZB.Cookables;

/// <summary>A cake that rises until it is done. Burnt, it sinks and gets dark.</summary>
public class CookableCake : BurningCookable
{
    const float BurntCakeDeflateOffset = 15;
    const float FlatDome = 0.87f;
    const float DomeComesWithin = 0.1f;

    [Authored]
    Transform? _cakeTransform;

    [Authored]
    float _cookedCakeOffset;

    [Authored]
    List<CorvelSprite> _sprites = [];

    [Authored]
    List<CorvelSprite> _burntSprites = [];

    [Authored]
    List<CorvelSprite> _cookedSprites = [];

    /// <summary>What grows out of the mould: it stands on its lower edge.</summary>
    [Authored]
    Transform? _dome;

    /// <summary>Below the cooked look that fades in, so that the mould does not show through.</summary>
    [Authored]
    CorvelSprite? _dough;

    /// <summary>
    /// Starting at 10 with an offset of 40, the cake rises to 50 and sinks to 35 when burnt.
    /// </summary>
    float _targetHeight;
    float _burntCakeDeflateHeight;
    Vector3 _initialPosition;

    protected override void OnWake()
    {
        base.OnWake();
        // The later looks start unseen, as they lie over the raw one and are faded in.
        SetAlpha(_cookedSprites, 0);
        SetAlpha(_burntSprites, 0);
        _dough.Live?.Alpha = 0;
        if (_cakeTransform == null)
            return;
        _initialPosition = _cakeTransform.LocalPosition;
        _targetHeight = _initialPosition.Y + _cookedCakeOffset;
        _burntCakeDeflateHeight = _targetHeight - BurntCakeDeflateOffset;
    }

    static void SetAlpha(List<CorvelSprite> sprites, float alpha)
    {
        foreach (var sprite in sprites)
            sprite.Alpha = alpha;
    }

    /// <summary>
    /// Moves along y only. A share outside 0 to 1 is held at the nearer end, so the cake cannot
    /// pass its goal.
    /// </summary>
    void Lift(float from, float to, float share)
    {
        if (_cakeTransform != null)
            _cakeTransform.LocalPosition = _cakeTransform.LocalPosition.WithY(from + Numbers.Clamp01(share) * (to - from));
    }

    protected override void Show(float raw, float cooked, float burnt)
    {
        SetAlpha(_sprites, raw);
        SetAlpha(_cookedSprites, cooked);
        SetAlpha(_burntSprites, burnt);
        // Once the looks are set outright, the dough has nothing left to cover.
        _dough.Live?.Alpha = 0;
    }

    protected override void ShowCooked(float alpha) => SetAlpha(_cookedSprites, alpha);

    protected override void ShowBurnt(float alpha)
    {
        // The darkening also drives the sinking: at an alpha of 0.5 the cake has lost 7.5 of its
        // 15.
        Lift(_targetHeight, _burntCakeDeflateHeight, alpha);
        SetAlpha(_burntSprites, alpha);
    }

    protected override void OnBaking(float share)
    {
        Lift(_initialPosition.Y, _targetHeight, share);
        // The dome stretches from 0.87 of its height to all of it; halfway through it stands at
        // 0.935.
        _dome.Live?.LocalScale = new Vector3(1, Numbers.Lerp(FlatDome, 1, share), 1);
        if (_dough == null || _sprites.Count == 0 || _cookedSprites.Count == 0)
            return;
        // Uses the outline of the first cooked sprite with the colour of the first raw one. It is
        // opaque after a tenth of the baking: a share of 0.05 gives an alpha of 0.5.
        _dough.SpriteId = _cookedSprites[0].SpriteId;
        _dough.Color = _sprites[0].Color.WithAlpha(Numbers.Clamp01(share / DomeComesWithin));
    }

    /// <summary>Again, for a child who goes back.</summary>
    public void BecomeRaw() => ResetSprites();

    protected override void ResetSprites()
    {
        base.ResetSprites();
        // Takes back both the rising and the sinking.
        _cakeTransform.Live?.LocalPosition = _initialPosition;
    }
}
