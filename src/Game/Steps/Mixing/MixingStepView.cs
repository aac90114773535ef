/*
 * Runs the stirring step on screen and turns what the tool controller reports into prompts, a
 * checkmark and the move to the next step. LoadStep finds the bowl and its controller,
 * InitAppliance takes the chosen tool, and once that tool reports DISPLAYED the controller is told
 * to bring it into the bowl. From then on OnMixingEvent answers the controller's events. Closing
 * takes two passes: while the tool is inside the bowl StartClosingSequence just sends it out, and
 * the base sequence runs when MixingToolRemoved comes back.
 */
namespace Corvel.QZB;

/// <summary>The child stirs until the mixture is even. Letting go of the tool then leads on.</summary>
public class MixingStepView<T> : RecipeStepView<T>
    where T : MixingRecipeStep
{
    public const string MIXING_EVENT = "MIXING_EVENT";
    public const string MIXING_FAIL = "MIXING_FAIL";
    public const string MIXING_RATIO_CHANGED_EVENT = "MIXING_RATIO_CHANGED_EVENT";
    public const string HAND_MIXING = "HAND_MIXING";
    public const string AUTO_MIXING = "AUTO_MIXING";

    protected Bowl? m_Bowl;
    protected MixingTool? m_MixingTool;
    protected MixingToolController? m_MixingToolController;
    /// <summary>
    /// MixingFinished arrives again with every further movement past completion; this flag lets the
    /// first one through until a Reset clears it.
    /// </summary>
    protected bool m_HasShownCheckmark;

    public MixingToolController? MixingToolController => m_MixingToolController;
    MixingSceneSetup? Setup => SceneSetup as MixingSceneSetup;
    /// <summary>
    /// Null while there is no bowl or when its content is of another kind, so the egg layer and the
    /// slowing down are skipped then.
    /// </summary>
    ScalableMixture? Mixture => m_Bowl?.BowlContentController?.CurrentBowlContent as ScalableMixture;
    bool HasEggs => m_Bowl?.BowlContentController?.SpecialIngredients.ContainsKey(ScalableMixture.EGG_INGREDIENT_NAME) ?? false;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_MixingToolController.Live?.UnregisterObserver(this);
        m_MixingTool.Live?.UnregisterObserver(this);
        m_MixingToolController = null;
        m_MixingTool = null;
        m_SceneSetups = [];
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        m_Bowl = BowlOfStep;
        m_MixingToolController = m_Bowl?.Get<MixingToolController>();
        m_MixingToolController.Live?.RegisterObserver(this);
    }

    public override void StartOpeningSequence()
    {
        if (m_Bowl != null && Setup is { m_BowlAnchor: { } anchor } setup)
            RegisterRecipeItem(m_Bowl, anchor, true, setup.m_MoveBowlIntoScene);
        base.StartOpeningSequence();
    }

    protected override void OnDisplayCompleted()
    {
        base.OnDisplayCompleted();
        if (Mixture is not { } mixture)
            return;
        mixture.EnableEggLayer(HasEggs);
        // A Mixture that is not null has been reached through the bowl and its content controller,
        // so both exist here.
        mixture.ContainsMeltingIngredientUnmelt = m_Bowl!.BowlContentController!.ContainsMeltingIngredientUnmelt();
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is MixingTool tool)
        {
            // Another tool may have been chosen before. It is destroyed here, while choosing the
            // same tool again keeps it.
            if (m_MixingTool != null && !ReferenceEquals(m_MixingTool, tool))
                Destroy(m_MixingTool.Owner);
            m_MixingTool = tool;
            tool.Owner.MoveUnder(Owner);
            if (Setup is { m_MixToolStartAnchor: { } start })
                RegisterRecipeItem(tool, start, false);
            // Registered before the tool is displayed, because its DISPLAYED notice is what starts
            // InitMixing.
            tool.RegisterObserver(this);
            tool.Owner.Active = false;
            m_ItemPositionner.Live?.DisplaySingleItem(tool);
            m_RecipeStep!.CurrentPromptKey = tool is AutomaticMixingTool ? AUTO_MIXING : HAND_MIXING;
            InitializeApplianceToolSelectionButton(tool);
        }
        base.InitAppliance(appliance);
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        InitAppliance(appliance);
    }

    protected virtual void InitMixing(MixingTool? mixingTool)
    {
        if (m_MixingToolController == null)
            return;
        // Init comes first: it stores the tool that MoveToolToBowl then sets in motion.
        m_MixingToolController.Init(mixingTool);
        if (Setup is { } setup)
            m_MixingToolController.MoveToolToBowl(setup);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is MixingTool && argument is RecipeItem.eItemState.DISPLAYED)
            InitMixing(m_MixingTool);
        else if (subject is MixingToolController && argument is MixingToolController.eMixingEvent what)
        {
            // The event goes out before the view reacts to it, so listeners hear of it ahead of a
            // checkmark or a step change.
            SendEvent(MIXING_EVENT, argument);
            OnMixingEvent(what);
        }
    }

    void OnMixingEvent(MixingToolController.eMixingEvent what)
    {
        switch (what)
        {
            case MixingToolController.eMixingEvent.Reset:
                // The controller has put volumes and special ingredients back before it sends
                // Reset, so HasEggs is read from the restored bowl.
                ResetMixing();
                m_HasShownCheckmark = false;
                break;
            case MixingToolController.eMixingEvent.MixingToolReady or MixingToolController.eMixingEvent.MixingStopped:
                ResumePrompt();
                break;
            case MixingToolController.eMixingEvent.Mixing:
                SendEvent(MIXING_RATIO_CHANGED_EVENT, m_MixingToolController!.MixingRatio);
                break;
            case MixingToolController.eMixingEvent.MixingFinished when !m_HasShownCheckmark:
                m_HasShownCheckmark = true;
                // Where stirring too long ends in an explosion, reaching completion brings no
                // checkmark, yet the flag is set all the same.
                if (!m_MixingToolController!.m_ExplosionOnFail)
                    ShowCheckmark(null);
                break;
            case MixingToolController.eMixingEvent.MixingExplosion:
                // The controller sets Exploding while handling the tool's event and passes the
                // event on afterwards, so the flag is already up here.
                if (m_MixingToolController!.Exploding)
                    SendEvent(MIXING_FAIL, null);
                break;
            case MixingToolController.eMixingEvent.MixingToolReadyToExit:
                OnNextStep();
                break;
            case MixingToolController.eMixingEvent.MixingToolRemoved:
                OnToolRemoved();
                break;
        }
    }

    // ---- away ----

    /// <summary>First the tool leaves the bowl, then everything leaves the scene.</summary>
    public override void StartClosingSequence()
    {
        // Stopped before anything else, or the running countdown would reset the mixture and call
        // the tool back while the step closes.
        m_MixingToolController.Live?.StopExplosion();
        // True from the moment the tool starts to sink into the bowl. The base sequence is left to
        // OnToolRemoved in that case.
        if (m_MixingToolController != null && m_MixingTool is { IsDestroyed: false, IsInsideBowl: true })
        {
            m_MixingToolController.RemoveToolFromBowl();
            return;
        }
        m_MixingToolController.Live?.StopTween(); // it may be on its way into the bowl
        base.StartClosingSequence();
    }

    protected virtual void OnToolRemoved()
    {
        base.StartClosingSequence();
        // If the view is already closed, the tool is unloaded at once. Otherwise the mixture runs
        // down slowly and OnHideCompleted unloads the tool.
        if (State == ViewStateId.Closed)
            UnloadMixingTool();
        else if (Mixture is { } mixture)
            mixture.StopMixingSlowly();
    }

    protected virtual void ResetMixing()
    {
        if (m_Bowl?.BowlContentController?.CurrentBowlContent is not { } content)
            return;
        content.Reset();
        // The egg layer is set again after the content's own reset, following what the bowl holds
        // now.
        if (content is ScalableMixture mixture)
            mixture.EnableEggLayer(HasEggs);
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        ResetMixing();
    }

    protected override void OnHideCompleted()
    {
        base.OnHideCompleted();
        UnloadMixingTool();
    }

    protected virtual void UnloadMixingTool()
    {
        m_MixingToolController.Live?.UnloadMixingTool();
        if (Setup is { m_MixToolFadeAnchor: { IsDestroyed: false } surface })
            surface.Owner.MoveUnder(Owner);
    }
}

public class MixingStepView : MixingStepView<MixingRecipeStep>;
