/*
 * Shows the lump while it is kneaded and passes the ratio on to it. OnBegin starts it at 0, and
 * OnEnd hides it with the ratio set to 1.
 */
using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

[Authored]
public class PizzaMixStep : IStep, IMixingHandler
{
    [Authored]
    LumpOfDough? _dough;

    void Show(bool visible, float mixed)
    {
        _dough.Live?.Owner.Active = visible;
        OnMixed(mixed);
    }

    public void OnBegin() => Show(true, 0);

    /// <summary>However little the child has kneaded, the dough is one now.</summary>
    public void OnEnd() => Show(false, 1);

    public float MixedRatio => _dough?.MixedRatio ?? 0;

    public void OnMixed(float ratio) => _dough?.OnMixed(ratio);

    public void Reset() => _dough?.Reset();
}
