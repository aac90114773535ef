/*
 * Clears triggers on the animator it is applied to: first the chosen parameter, unless its name is
 * empty, then, if so set, each parameter whose kind is Trigger.
 */
namespace Corvel.Animations.Behaviours;

public sealed class ResetTriggerModifier : AnimatorModifier
{
    [Authored]
    bool _resetAllTriggers;

    [Authored]
    AnimatorParameter _parameterToReset = new();

    public override void Apply(StatePlayer animator)
    {
        ArgumentNullException.ThrowIfNull(animator);
        if (_parameterToReset.Name.Length > 0)
            animator.ResetTrigger((int)_parameterToReset);
        if (_resetAllTriggers)
            foreach (var parameter in animator.Parameters)
                if (parameter.Kind == ParameterKind.Trigger)
                    animator.ResetTrigger(parameter.Hash);
    }
}
