/*
 * Finds the two bowls of the step by tag, places them at the anchors of the scene and joins them:
 * the giver gets the receiver in LoadStep and is started in OnViewOpened. Events from the giver
 * resume the prompt, and SEQUENCE_FINISHED also ends the step.
 */
namespace Corvel.QZB;

/// <summary>Spoon by spoon out of one bowl into every cup of another.</summary>
public class SpoonTransferStepView<T> : RecipeStepView<T>
    where T : SpoonTransferRecipeStep
{
    const string ReceiverTag = "ReceiverObject";
    const string GiverTag = "GiverObject";
    const string Drag = "Drag";

    public bool m_GiverBowlSpawnFromLeft;
    protected RecipeItem? m_Receiver;
    protected BowlAndSpoon? m_Giver;

    SpoonTransferSceneSetup? Setup => SceneSetup as SpoonTransferSceneSetup;

    protected override void LoadStep()
    {
        base.LoadStep();
        FindBowls();
        // The two bowls come in from opposite sides: the flag is negated here and used as it is
        // for the giver.
        Register(m_Receiver, Setup?.m_ReceiverAnchor, !m_GiverBowlSpawnFromLeft);
        Register(m_Giver, Setup?.m_GiverAnchor, m_GiverBowlSpawnFromLeft);
        if (m_Giver == null)
            return;
        m_Giver.m_Spoon.Live?.Owner.Active = true;
        m_Giver.RegisterObserver(this);
        // A receiver that is not an ISpoonTransferReceiver is passed as null, and the giver then
        // finds no cups to fill.
        m_Giver.Init(m_Receiver as ISpoonTransferReceiver);
    }

    void FindBowls()
    {
        m_Receiver = RecipeManager.Instance.GetRecipeItemFromCurrentStep(ReceiverTag);
        m_Giver = RecipeManager.Instance.GetRecipeItemFromCurrentStep(GiverTag) as BowlAndSpoon;
    }

    void Register(RecipeItem? item, Transform? place, bool fromLeft)
    {
        if (item != null && place != null)
            RegisterRecipeItem(item, place, fromLeft);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        // Begin records the spoon's home from its present position, so it is called here and not
        // in LoadStep.
        m_Giver.Live?.Begin();
        (m_Receiver as ISpoonTransferReceiver)?.Init();
        Prompt(Drag);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, m_Giver))
            return;
        ResumePrompt();
        if (argument is BowlAndSpoon.eObjectEvent.SEQUENCE_FINISHED)
            OnStepFinish();
    }

    /// <summary>A child who comes back finds the cups empty.</summary>
    protected override void Reset()
    {
        base.Reset();
        if (m_Receiver == null)
            FindBowls(); // else it is being left, and the recipe is at another step already
        m_Receiver.Live?.Reset();
        m_Giver.Live?.Reset();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Giver.Live?.UnregisterObserver(this);
        m_Receiver = null;
        m_Giver = null;
    }
}

public class SpoonTransferStepView : SpoonTransferStepView<SpoonTransferRecipeStep>;
