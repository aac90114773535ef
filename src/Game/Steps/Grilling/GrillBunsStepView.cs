using Corvel.QZB.Cookables;
using Corvel.QZB.Desserts;

namespace Corvel.QZB;

/// <summary>On the grill lies the bun that the child cut.</summary>
public class GrillBunsStepView : GrillStepView
{
    [Authored]
    CookableBun? _bun;

    protected override void PutDishIn()
    {
        base.PutDishIn();
        if (_burger is Burger burger && _bun != null)
            _bun.SetupSprites(burger.BunRampIndex, burger.TopBunDetailsSpriteName);
    }
}
