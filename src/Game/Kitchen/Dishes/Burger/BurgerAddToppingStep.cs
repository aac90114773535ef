/*
 * Switches the listed colliders on when the step begins and off when it ends; Burger also sets
 * them directly after going back, to match the step it returned to.
 */
namespace Corvel.QZB.Desserts;

/// <summary>Something comes on top: only that can be touched.</summary>
public class BurgerAddToppingStep : BurgerStep
{
    [Authored]
    List<Collider> _enabledColliders = [];

    public void SetTouchable(bool enabled)
    {
        foreach (var collider in _enabledColliders)
            collider.Enabled = enabled;
    }

    public override void OnBegin()
    {
        base.OnBegin();
        SetTouchable(true);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        SetTouchable(false);
    }
}
