/*
 * Lets the blades of a cranked blender follow the crank. Each notice goes to the base class first;
 * then a turn the right way starts the blades and other movement states stop them, as does a
 * failed blend.
 */
namespace Corvel.QZB;

public class CustomManualBlender : ManualBlender
{
    protected BlenderBladeAnimator? blenderBladeAnimator;

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        blenderBladeAnimator = m_BlenderController?.Get<BlenderBladeAnimator>();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (blenderBladeAnimator == null || subject is not CrankingBehaviour || argument is not CrankingBehaviour.eStates state)
            return;
        // These two do not describe a movement, so the blades are left as they are.
        if (state is CrankingBehaviour.eStates.STARTED or CrankingBehaviour.eStates.COMPLETED_REQUIRED_REVOLUTIONS)
            return;
        // This comes with each move of the crank; the animator ignores a start while the blades
        // are spinning.
        if (IsRightWay(state))
            blenderBladeAnimator.OnStartBlenderBladeAnimation();
        else
            blenderBladeAnimator.OnStopBlenderBladeAnimation();
    }

    protected override void OnBlendFailed()
    {
        base.OnBlendFailed();
        blenderBladeAnimator.Live?.OnStopBlenderBladeAnimation();
    }
}
