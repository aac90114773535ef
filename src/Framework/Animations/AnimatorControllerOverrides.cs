/*
 * Replaces the animator's whole graph with a loaded one, through a command the base class can
 * revert.
 */
using Corvel.Commands;

namespace Corvel.Animations.Overrides;

public sealed class AnimatorControllerOverrides : AnimatorOverrides<StateGraph>
{
    public void PushOverrides(RuntimeAnimatorControllerReference reference) => Push(reference);

    public RuntimeAnimatorControllerReference? PopOverrides() => Pop() as RuntimeAnimatorControllerReference;

    protected override bool Bind(StateGraph asset)
    {
        // Returning false keeps the base from later reverting a command that never ran.
        if (Animator is null)
            return false;
        BindingCommands.Execute(new SetRuntimeAnimatorControllerCommand(Animator, asset));
        return true;
    }
}
