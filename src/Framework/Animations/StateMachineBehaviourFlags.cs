/*
 * Gives each state machine callback one bit, so that several fit in one value: OnStateEnter |
 * OnStateExit is 6.
 */
namespace Corvel.Animations;

[Flags]
public enum StateMachineBehaviourFlags
{
    None = 0,
    OnStateEnter = 2,
    OnStateExit = 4,
    OnStateIK = 8,
    OnStateMove = 16,
    OnStateUpdate = 32,
    OnStateMachineEnter = 64,
    OnStateMachineExit = 128,
    OnStateTransitionInEnded = 256,
    OnStateTransitionOutStarted = 512,
}
