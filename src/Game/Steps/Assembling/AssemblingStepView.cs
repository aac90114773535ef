namespace Corvel.QZB;

/// <summary>The parts of the dish move apart; the child puts each one on, and the last leads on.</summary>
public class AssemblingStepView<T> : RecipeStepView<T>
    where T : AssemblingRecipeStep
{
    public const string ASSEMBLE_COMPLETE = StepEvents.Assembled;

    public LineHintAnimation? m_Hint;
    protected Dessert? m_Dessert;
    protected List<AssembleController> m_AssembleControllers = [];
    protected int m_AssembledCount;
    int _assembleControllerMovementToSeparatedAnchorCount;

    protected AssembleSceneSetup? CustomSceneSetup => SceneSetup as AssembleSceneSetup;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AssembleParts.Forget(m_AssembleControllers, this);
        m_Dessert = null;
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        m_Dessert = DishOfStep as Dessert;
        m_AssembleControllers = GetAssembleControllers(m_Dessert);
        foreach (var part in m_AssembleControllers)
            part.RegisterObserver(this);
    }

    protected virtual List<AssembleController> GetAssembleControllers(Dessert? dessert) =>
        AssembleParts.Of(dessert, m_RecipeStep!.AssemblingType);

    public override void StartOpeningSequence()
    {
        if (m_Dessert != null && CustomSceneSetup?.m_DessertAnchor is { } place)
            RegisterRecipeItem(m_Dessert, place);
        if (m_AssembleControllers is [{ } part, ..])
            CustomSceneSetup?.LetSteamRiseFrom(part.Owner);
        base.StartOpeningSequence();
    }

    /// <summary>The view opens when all parts are apart.</summary>
    protected override void OnDisplayCompleted()
    {
        _assembleControllerMovementToSeparatedAnchorCount = 0;
        if (m_AssembleControllers.Count == 0)
            OnAllApart();
        foreach (var part in m_AssembleControllers)
            part.MoveTopLayerToSeparatedAnchor(OnAllAssemblingPieceDisplayed);
    }

    void OnAllAssemblingPieceDisplayed()
    {
        if (++_assembleControllerMovementToSeparatedAnchorCount == m_AssembleControllers.Count)
            OnAllApart();
    }

    void OnAllApart()
    {
        base.OnDisplayCompleted();
        foreach (var part in m_AssembleControllers)
        {
            if (part.IsAssembled)
                part.Reset(); // it was put on before, and is apart again
            part.SharedHint = m_Hint;
        }
        SetAssembleControllersActive(true);
        m_Hint.Live?.ShowWhile(() => m_AssembleControllers.Exists(static part => part is { IsDestroyed: false, IsHandAwaited: true }));
    }

    protected virtual void SetAssembleControllersActive(bool enabled) => AssembleParts.SetActive(m_AssembleControllers, enabled);

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_AssembleControllers.Count > 0)
            return;
        Log.Error($"The dish has no part of the kind \"{m_RecipeStep!.AssemblingType}\".", Owner);
        PassBy();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not AssembleController)
            return;
        if (argument is AssembleController.eAssemblingEvent.ASSEMBLED)
            OnAssembleControllerAssembled();
        else if (argument is AssembleController.eAssemblingEvent.ASSEMBLING)
            OnAssembleControllerAssembling();
    }

    protected virtual void OnAssembleControllerAssembling() { }

    protected virtual void OnAssembleControllerAssembled()
    {
        if (++m_AssembledCount != m_AssembleControllers.Count)
            return;
        SendEvent(ASSEMBLE_COMPLETE, null);
        SetAssembleControllersActive(false);
        OnNextStep();
    }

    protected virtual void ResetAssembling()
    {
        if (m_Dessert == null)
            return;
        m_AssembledCount = 0;
        foreach (var part in m_AssembleControllers)
            part.Reset();
        SetAssembleControllersActive(true);
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        ResetAssembling();
    }
}

public class AssemblingStepView : AssemblingStepView<AssemblingRecipeStep>;
