/*
 * Runs the slush step: on load it places the glass and the machine bowl at their anchors, and once
 * they are displayed it removes the machine bowl and starts the machine controller on the glass.
 * The controller's GlassFull event, heard through OnNotify, ends the step after a pause.
 * BowlOfStep has to be a SlushBowl, or the controller is switched on without Init.
 */
using System.Collections;

namespace Corvel.QZB;

/// <summary>Machine and glass slide in; the child fills the glass with the colours it likes.</summary>
public class SlushPouringStepView<T> : RecipeStepView<T>
    where T : SlushPouringRecipeStep
{
    const string MachineName = "SlushMachineBowl";

    public SlushMachineController? m_SlushMachineController;
    public Transform? m_SlushMachineAnchor;
    public float m_TimeBeforeColorChange;
    public float m_DelayBeforePouring = 0.5f;
    public float m_TimeBeforeGoingToNextStep = 1.5f;
    protected SlushBowl? m_SlushBowl;
    protected SlushMachineBowl? m_SlushMachineBowl;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is null)
            return;
        // GlassFull reaches OnNotify through this, and that event leads to OnStepFinish.
        m_SlushMachineController.Live?.RegisterObserver(this);
        m_SlushBowl = BowlOfStep as SlushBowl;
        if (m_SlushBowl != null && SceneSetup is SlushPouringSceneSetup { m_GlassAnchor: { } place })
            RegisterRecipeItem(m_SlushBowl, place);
        m_SlushMachineBowl = RecipeManager.Instance.GetRecipeItem<SlushMachineBowl>(MachineName, BakingEnums.eComponentTypes.BOWL);
        if (m_SlushMachineBowl != null && m_SlushMachineAnchor != null)
            RegisterRecipeItem(m_SlushMachineBowl, m_SlushMachineAnchor);
    }

    protected override void OnDisplayCompleted()
    {
        base.OnDisplayCompleted();
        if (m_SlushMachineBowl != null)
        {
            UnregisterRecipeItem(m_SlushMachineBowl);
            DestroyItem(m_SlushMachineBowl);
            // Set to null so that a second call does not destroy the item again.
            m_SlushMachineBowl = null;
        }
        if (m_SlushMachineController == null)
            return;
        m_SlushMachineController.Owner.Active = true;
        if (m_SlushBowl != null)
            m_SlushMachineController.Init(m_SlushBowl);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is SlushMachineController.eSlushEvent.GlassFull)
            StartRoutine(OnGlassFull());
    }

    IEnumerator OnGlassFull()
    {
        // By default the full glass stays in view for 1.5 s before the step ends.
        yield return Wait.Seconds(m_TimeBeforeGoingToNextStep);
        OnStepFinish();
    }

    /// <summary>However much was poured, the next step has a full glass.</summary>
    protected override void OnNextStep()
    {
        m_SlushBowl.Live?.Fill(1);
        base.OnNextStep();
    }

    protected override void Reset()
    {
        // The bowl is looked up anew below, so this reset does not depend on OnStepViewLoaded
        // having set m_SlushBowl.
        base.Reset();
        (BowlOfStep as SlushBowl)?.Reset();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SlushBowl = null;
    }
}

public class SlushPouringStepView : SlushPouringStepView<SlushPouringRecipeStep>;
