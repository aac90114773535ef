/*
 * Connects rolling pin events to a LumpOfDough. OnBegin shows the dough, listens for the events
 * and prepares the first pass; Rolling then moves the clip edge, and ReachedLimit ends the pass.
 * OnEnd stops listening and may hide the dough.
 */
using Corvel.QZB.GameEvents;
using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

/// <summary>The dough follows the rolling pin. Cookies are rolled the same way.</summary>
[Authored]
public class FlattenStep : IStep
{
    [Authored]
    LumpOfDough? _dough;

    [Authored]
    bool _hideDoughOnEnd = true;

    public LumpOfDough? Dough => _dough;

    public void OnBegin()
    {
        // The dough is shown and the handler added before BeginFlattening, which can already send
        // DoughFlattenedEvent.
        _dough.Live?.Owner.Active = true;
        GameEventDispatcher.AddEventHandler<RollingPinRollEvent>(OnRolled);
        _dough?.BeginFlattening();
    }

    public void OnEnd()
    {
        if (_hideDoughOnEnd && _dough != null)
            _dough.Owner.Active = false;
        OnDestroyed();
    }

    /// <summary>Also for a dish that is left while it is rolled.</summary>
    public void OnDestroyed() => GameEventDispatcher.RemoveEventHandler<RollingPinRollEvent>(OnRolled);

    public void Undo() => _dough?.Restore();

    void OnRolled(RollingPinRollEvent roll)
    {
        if (roll.State == RollingPinRollEvent.eState.ReachedLimit)
            _dough?.AdvanceFlatteningStage(roll.YPosition, roll.Direction);
        else if (roll.State == RollingPinRollEvent.eState.Rolling)
            OnRoll(roll.YPosition);
    }

    public void OnRoll(float rollPosition) => _dough?.SetFlatenning(rollPosition);
}
