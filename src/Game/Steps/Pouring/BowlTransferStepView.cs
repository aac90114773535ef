/*
 * Runs a step in which a source bowl is moved to a target bowl and emptied into it. LoadStep finds
 * both bowls, observes the source, places them at the scene's anchors and sets their fill levels;
 * OnStepStarted then allows the transfer. From there the source's controller drives the view
 * through OnNotify: events change the prompt, plain notifications raise the target's level, and
 * the first one after completion ends the step. StartClosingSequence takes the controls away
 * again, and Reset puts both bowls back.
 */
namespace Corvel.QZB;

/// <summary>One bowl is dragged over another and poured into it.</summary>
public class BowlTransferStepView<T> : RecipeStepView<T>
    where T : BowlTransferRecipeStep
{
    public const float MINIMUM_START_POURING_RATIO = 0.9f;
    public const string DRAG = "Drag";
    public const string TILT = "Tilt";

    public UIButton? m_TransferButton;
    protected BowlTransferController? m_BowlTo;
    protected BowlTransferController? m_BowlFrom;
    /// <summary>
    /// The target's level runs from this value to m_BowlTo_FullRatioAfterFill during the pour;
    /// SetInitialRatios sets both.
    /// </summary>
    protected float m_BowlTo_FullRatioBeforeFill;
    protected float m_BowlTo_FullRatioAfterFill;
    /// <summary>
    /// A subclass that places a bowl itself must clear its flag before calling base.LoadStep, which
    /// reads it. The bowl is still found and prepared for the transfer.
    /// </summary>
    public bool m_RegisterBowlToAsRecipeItem = true;
    public bool m_RegisterBowlFromAsRecipeItem = true;
    protected readonly List<Particles> m_SpecialIngredientDroppables = [];
    protected bool m_DroppablesPlayed;
    /// <summary>
    /// Once true, notifications without an argument are ignored, so the step is not finished a
    /// second time.
    /// </summary>
    protected bool _isTransferOver;

    /// <summary>
    /// Null when the step's set-up is of another type; then no bowl is placed, prepared or put
    /// back.
    /// </summary>
    protected BowlTransferSceneSetup? CustomSceneSetup => SceneSetup as BowlTransferSceneSetup;

    protected override void OnWake()
    {
        base.OnWake();
        m_TransferButton.Live?.Owner.Active = false;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The bowl comes from the RecipeManager and not from this view, so the view has to take
        // itself off its list of observers.
        m_BowlFrom.Live?.UnregisterObserver(this);
        m_TransferButton = null;
        m_BowlTo = null;
        m_BowlFrom = null;
    }

    // ---- getting ready ----

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        RetrieveBowl(m_RecipeStep.BowlFrom);
        RetrieveBowl(m_RecipeStep.BowlTo);
        // The bowls must have been retrieved by now: without this the view hears nothing of the
        // pour, and the droppables below are built from the source's contents.
        m_BowlFrom.Live?.RegisterObserver(this);
        if (m_RecipeStep.TransferSpecialIngredientsDroppablePath.Length > 0)
            CreateSpecialIngredientDroppables();
        if (CustomSceneSetup is { } setup)
        {
            if (m_RegisterBowlToAsRecipeItem)
                Register(m_BowlTo, setup.m_BowlToAnchor, true, false);
            // With MoveToPouringAnchor the source is registered at its present position, because
            // OnStepStarted sends it to the transfer anchor itself.
            if (m_RegisterBowlFromAsRecipeItem)
                Register(m_BowlFrom, setup.m_BowlFromAnchor, false, m_RecipeStep.MoveToPouringAnchor && m_BowlTo != null);
        }
        SetInitialRatios();
        m_RecipeStep.CurrentPromptKey = DRAG;
    }

    void Register(BowlTransferController? controller, Transform? anchor, bool fromLeft, bool staysWhereItIs)
    {
        // Needs both a bowl and an anchor. The controller's offset is added to the anchor only,
        // not to a bowl that stays where it is.
        if (controller?.Bowl is not { } bowl || anchor == null)
            return;
        RegisterRecipeItem(
            bowl,
            staysWhereItIs ? bowl.Transform.Position : anchor.Position + controller.m_BowlTransferOffset,
            anchor.LocalScale,
            fromLeft,
            true
        );
    }

    protected virtual void RetrieveBowl(string bowlType)
    {
        // A name that is not among the recipe's bowls falls back to the dish of this step. If that
        // gives no Bowl with a transfer controller, the field keeps its former value.
        var bowl = (RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(bowlType) ?? DishOfStep)?.Get<Bowl>();
        if (bowl?.BowlTransferController is not { } controller)
            return;
        if (bowlType == m_RecipeStep!.BowlFrom)
        {
            m_BowlFrom = controller;
            controller.TransferPercentage = m_RecipeStep.TransferPercentage;
        }
        else if (bowlType == m_RecipeStep.BowlTo)
            m_BowlTo = controller;
    }

    void SetInitialRatios()
    {
        // In the step's data -1 means "not given", and the mixture then keeps the level it has.
        if (m_BowlFrom?.MixtureController is { } source && m_RecipeStep!.BowlFrom_BeforeFill != -1)
            source.m_LiquidFullRatio = m_RecipeStep.BowlFrom_BeforeFill;
        if (m_BowlTo?.MixtureController is not { } target)
            return;
        if (m_RecipeStep!.BowlTo_BeforeFill != -1)
            target.m_LiquidFullRatio = m_RecipeStep.BowlTo_BeforeFill;
        // Read back only after the override above, so that it holds the level really shown.
        // Without an AfterFill the end equals the start: a target at 0.3 stays at 0.3 throughout
        // the pour.
        m_BowlTo_FullRatioBeforeFill = target.m_LiquidFullRatio;
        m_BowlTo_FullRatioAfterFill = m_RecipeStep.BowlTo_AfterFill != -1 ? m_RecipeStep.BowlTo_AfterFill : m_BowlTo_FullRatioBeforeFill;
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (CustomSceneSetup is { } setup)
        {
            // The source is told which bowl it pours into; the target gets null, as it pours into
            // nothing.
            if (setup.m_BowlFromAnchor != null)
                m_BowlFrom?.InitBowlTransfer(setup.m_BowlFromAnchor, m_BowlTo?.Bowl);
            if (setup.m_BowlToAnchor != null)
                m_BowlTo?.InitBowlTransfer(setup.m_BowlToAnchor, null);
            if (m_RecipeStep!.MoveToPouringAnchor)
                m_BowlFrom?.MoveToTransferAnchor();
        }
        m_BowlFrom?.EnableBowlTransfer(true);
        MayPour(true);
    }

    void MayPour(bool may)
    {
        // Where the scene has a transfer button, that button alone is switched and the bowl's
        // draggability is left untouched. Without one the bowl itself is the control.
        if (m_TransferButton != null)
            m_TransferButton.Owner.Active = may;
        else if (m_BowlFrom?.m_TouchableObject is { IsDestroyed: false } handle)
            handle.IsDraggable = may;
    }

    // ---- pouring ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // The controller speaks in two ways: an enum value tells of a change in handling, a null
        // argument tells that the pour has moved on.
        if (argument is BowlTransferController.eBowlObjectEvent what)
            HandleBowlTransferEvent(what);
        else if (argument is null && subject is BowlTransferController source && !_isTransferOver)
        {
            if (!source.IsTransferCompleted)
            {
                UpdateBowlTo_FullRatio();
                return;
            }
            _isTransferOver = true; // on its way back the pot tells it again
            OnTransferOver();
            // Sets the exact end level, since the last progress notification need not have come
            // with a mix ratio of 0.
            m_BowlTo?.MixtureController?.m_LiquidFullRatio = m_BowlTo_FullRatioAfterFill;
        }
    }

    protected virtual void HandleBowlTransferEvent(BowlTransferController.eBowlObjectEvent bowlTransferEvent)
    {
        if (bowlTransferEvent == BowlTransferController.eBowlObjectEvent.READY_TO_POUR)
            Prompt(TILT);
        else
            ResumePrompt();
    }

    protected virtual void CopyBowlContent()
    {
        if (m_BowlFrom?.Bowl is { } from && m_BowlTo?.Bowl is { } to)
            from.CopyContentFrom(to);
    }

    protected virtual void OnTransferOver()
    {
        // A child who is going back must not be sent forward by a pour that completes meanwhile.
        if (m_StepState != eStepState.GOING_TO_PREVIOUS)
            OnStepFinish();
    }

    protected virtual void UpdateBowlTo_FullRatio()
    {
        if (m_BowlTo?.MixtureController is not { } target || m_BowlFrom?.MixtureController is not { } source)
            return;
        // The source's mix ratio falls from 1 to 0 as it empties. With 0.2 before and 0.8 after, a
        // ratio of 0.75 gives 0.2 + 0.25 * 0.6 = 0.35.
        target.m_LiquidFullRatio =
            m_BowlTo_FullRatioBeforeFill + (1 - source.m_CurrentMixRatio) * (m_BowlTo_FullRatioAfterFill - m_BowlTo_FullRatioBeforeFill);
        // The pieces start once, when the source has lost a tenth: at 0.95 nothing happens, at 0.9
        // they play.
        if (m_DroppablesPlayed || source.m_CurrentMixRatio > MINIMUM_START_POURING_RATIO)
            return;
        m_DroppablesPlayed = true;
        foreach (var effect in m_SpecialIngredientDroppables)
            effect.Live?.Play();
    }

    /// <summary>Pieces that fall along with the pour.</summary>
    void CreateSpecialIngredientDroppables()
    {
        if (m_BowlFrom?.Bowl?.BowlContentController is not { } contents)
            return;
        // Only the first content is asked for its stream. Without one the pieces get no parent
        // from it and a depth of 0.
        var stream = contents.m_BowlContents.Count > 0 ? (contents.m_BowlContents[0] as DynamicMixture)?.m_TransferParticleSystem : null;
        foreach (var (type, pieces) in contents.SpecialIngredients)
        {
            string path = m_RecipeStep!.TransferSpecialIngredientsDroppablePath + type;
            // The first piece of a type decides for all of them, and a type with no pieces is
            // passed over. The asset is looked for before it is loaded, so a type without an
            // effect is simply skipped.
            if (
                pieces is not [{ CanTransferBowls: true } piece, ..]
                || !Assets.Exists(path)
                || Assets.ByPath<SceneObject>(path) is not { } template
            )
                continue;
            var effect = Copy(template);
            effect.MoveUnder(stream?.Owner.Parent, keepWorld: false);
            (effect.Transform.LocalPosition, effect.Transform.LocalScale) = (
                new Vector3(0, 0, stream?.Transform.LocalPosition.Z ?? 0),
                Vector3.One
            );
            foreach (var grains in effect.GetAllInChildren<Particles>(true))
                grains.Color = piece.Colour;
            if (effect.Get<Particles>() is { } particles)
                m_SpecialIngredientDroppables.Add(particles);
        }
    }

    void DestroySpecialIngredientDroppables()
    {
        foreach (var effect in m_SpecialIngredientDroppables)
            Destroy(effect.Live?.Owner);
        m_SpecialIngredientDroppables.Clear();
    }

    // ---- away and back ----

    public override void StartClosingSequence()
    {
        if (State == ViewStateId.Closed)
            return;
        // The control goes first, so that no new pour is begun while the view closes.
        MayPour(false);
        base.StartClosingSequence();
        m_BowlFrom?.EnableBowlTransfer(false);
        DestroySpecialIngredientDroppables();
    }

    protected override void Reset()
    {
        base.Reset();
        if (m_RecipeStep is null)
            return;
        // Looks up only what is missing. The observer is not registered here; LoadStep does that.
        if (m_BowlFrom == null)
            RetrieveBowl(m_RecipeStep.BowlFrom);
        if (m_BowlTo == null)
            RetrieveBowl(m_RecipeStep.BowlTo);
        if (CustomSceneSetup is not { } setup)
            return;
        // The target is reset with what this step added to it, the source with what it took out.
        PutBack(m_BowlTo, setup.m_BowlToAnchor, m_RecipeStep.AddedIngredientsToBowl, m_RecipeStep.AddedFoodColoringToBowl);
        PutBack(m_BowlFrom, setup.m_BowlFromAnchor, m_RecipeStep.RemovedIngredientsFromBowl, null);
    }

    /// <summary>One that is in sight glides to its place from where the child has seen it.</summary>
    void PutBack(
        BowlTransferController? bowl,
        Transform? anchor,
        Dictionary<string, float>? ingredients,
        Dictionary<string, float>? colours
    )
    {
        if (bowl == null || anchor == null)
            return;
        // Has to be read before ResetBowl, which is given the anchor and may move the bowl there.
        var (seenAt, seenSize) = (bowl.Transform.Position, bowl.Transform.LocalScale);
        bowl.ResetBowl(anchor, ingredients, colours);
        if (bowl.Owner.ActiveInScene && !m_RecipeStep!.MoveToPouringAnchor)
            (bowl.Transform.Position, bowl.Transform.LocalScale) = (seenAt, seenSize);
    }
}

public class BowlTransferStepView : BowlTransferStepView<BowlTransferRecipeStep>;
