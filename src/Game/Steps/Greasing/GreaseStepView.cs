namespace Corvel.QZB.Steps.Grease;

/// <summary>The child butters a mould. When enough is covered the rest is done for it, and the brush goes back into its pot.</summary>
public class GreaseStepView<T> : RevealingStepView<T>
    where T : GreaseRecipeStep
{
    const float CompletionThresholdOnTouch = 0.9f;

    bool _isRevealingCompleted;
    bool _isTouchingCanvas;
    GreaseToolContainer? _greaseContainer;

    protected override void OnWake()
    {
        base.OnWake();
        m_ItemTag = "GreaseObject";
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is null)
            return;
        _greaseContainer =
            RecipeManager.Instance.CustomRecipeItemsInRecipe?.GetValueOrDefault(m_RecipeStep.RecipeStepRecipeItem()) as GreaseToolContainer;
        if (_greaseContainer != null && SceneSetup is GreaseSceneSetup { ContainerAnchor: { } place })
            RegisterRecipeItem(_greaseContainer, place, false);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        _greaseContainer.Live?.StartHint(() => !IsDestroyed && !_isRevealingCompleted);
    }

    protected override bool IsCovered => _isRevealingCompleted;

    protected override void OnItemDisplayStarted()
    {
        base.OnItemDisplayStarted();
        foreach (var canvas in m_Canvas)
            canvas.SetColors(Color.White, Color.White);
    }

    /// <summary>There is one brush only.</summary>
    protected override void LoadAndPlaceButtons() { }

    protected override void OnCanvasTouched(RevealingCanvas canvas)
    {
        _isTouchingCanvas = true;
        base.OnCanvasTouched(canvas);
    }

    protected override void OnCanvasTouchEnded(RevealingCanvas canvas)
    {
        _isTouchingCanvas = false;
        base.OnCanvasTouchEnded(canvas);
        if (!_isRevealingCompleted)
            CheckCompletion();
    }

    /// <summary>A stroke that goes well is not cut short.</summary>
    protected override bool IsFull(RevealingCanvas canvas) =>
        canvas.Evaluation?.Percentage >= (_isTouchingCanvas ? CompletionThresholdOnTouch : m_CompletionThreshold);

    protected override void OnRevealingCompleted()
    {
        if (_isRevealingCompleted)
            return;
        _isRevealingCompleted = true;
        foreach (var canvas in m_Canvas)
            canvas.Clear(Color.White);
        if (m_RevealingTool != null)
            PutBack(m_RevealingTool);
        OnNextStep();
    }

    void PutBack(RevealingTool tool)
    {
        if (tool is GreaseTool brush && _greaseContainer != null)
            brush.LeaveWith(_greaseContainer.Owner);
        UnregisterRecipeItem(tool);
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        if (_isRevealingCompleted || m_RevealingTool == null)
            return; // it leaves in its pot
        m_RevealingTool.m_DisplayedFromLeftSide = false;
        m_ItemPositionner.Live?.HideSingleItem(m_RevealingTool);
    }

    protected override void OnDestroyed()
    {
        if (_isRevealingCompleted && m_RevealingTool != null)
            Destroy(m_RevealingTool.Owner); // the pot outlives this step, and gets a new one when it comes back
        base.OnDestroyed();
    }
}

public class GreaseStepView : GreaseStepView<GreaseRecipeStep>;
