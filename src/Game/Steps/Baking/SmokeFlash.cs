/*
 * Turns the alpha of a flash into a cloud that grows and thickens while a figure rises from below.
 * SetAlpha does it all from the one value it is given, so the same alpha gives the same picture
 * whether the flash is coming or going.
 */
namespace Corvel.QZB;

/// <summary>What is burnt is gone in a cloud of smoke, over which Yuzette looks in dismay.</summary>
public class SmokeFlash : BakingFlash
{
    const float Thickness = 2; // the cloud hides all for half of the time
    const float Smallest = 0.5f;

    [Authored]
    SceneObject? _moment;

    [Authored]
    Transform? _cloud;

    [Authored]
    ClipPlayer? _yuzette;

    [Authored]
    string _dismay = "";

    [Authored]
    float _hiddenBelow;

    CorvelSprite[] _puffs = [];
    float _height;

    protected override void OnWake()
    {
        base.OnWake();
        _puffs = _cloud == null ? [] : [.. _cloud.Owner.GetAllInChildren<CorvelSprite>(true)];
        // The authored height is kept as the top of the rise, because SetAlpha overwrites the
        // position.
        _height = _yuzette == null ? 0 : _yuzette.Transform.LocalPosition.Y;
    }

    public override void SetAlpha(float alpha)
    {
        if (_moment == null || _cloud == null || _yuzette == null)
            return;
        bool wasSeen = _moment.Active;
        _moment.Active = alpha > 0;
        // Started on the change from hidden to seen, else the clip would begin again with every
        // new alpha.
        if (_moment.Active && !wasSeen)
            _yuzette.Play(_dismay);
        // Alpha 0.25 gives 0.5 before and after easing: scale 0.75, puffs half opaque, the figure
        // halfway up. From alpha 0.5 on, the cover stays at 1.
        float cover = Ease.InOutQuad.At(Numbers.Clamp01(alpha * Thickness));
        _cloud.LocalScale = Vector3.One * Numbers.Lerp(Smallest, 1, cover);
        foreach (var puff in _puffs)
            puff.Alpha = cover;
        var place = _yuzette.Transform;
        place.LocalPosition = place.LocalPosition.WithY(Numbers.Lerp(_hiddenBelow, _height, cover));
    }
}
