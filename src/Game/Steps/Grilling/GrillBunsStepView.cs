using Corvel.QZB.Cookables;
using Corvel.QZB.Desserts;

namespace Corvel.QZB;

/// <summary>On the grill lies the bun that the child cut.</summary>
public class GrillBunsStepView : GrillStepView
{
    const float OpeningTime = 0.5f;

    [Authored]
    CookableBun? _bun;

    [Authored]
    SceneObject[] _halves = [];

    protected override void PutDishIn()
    {
        base.PutDishIn();
        if (_bun == null)
            return;
        if (_burger is Burger burger)
            _bun.SetupSprites(burger.BunRampIndex, burger.TopBunDetailsSpriteName);
        foreach (var half in _halves)
            Moves.ComeFrom(half, _bun.Transform.Position, OpeningTime); // it was closed when it was cut
    }
}
