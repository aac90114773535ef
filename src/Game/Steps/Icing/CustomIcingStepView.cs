using Corvel.Configurations;

namespace Corvel.QZB;

/// <summary>The cupcake comes close first; what the child leaves out is iced for it at the end.</summary>
public class CustomIcingStepView<T> : IcingStepView<T>
    where T : CustomIcingRecipeStep
{
    public const float CompletionShare = 0.8f;
    public const string SelectPaidToolAutomatically = "SelectPaidToolAutomatically";

    readonly List<SceneObject> m_ZoomInTargets = [];
    readonly List<Vector3> _homes = [];
    bool m_IsRevealingCompleted;
    bool m_IsGoingToNextStep;

    static bool TakesPaidTool => ConfigurationManager.Instance.GetBoolValue(SelectPaidToolAutomatically);

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (CupcakeZoom.Target is { } cake)
        {
            m_ZoomInTargets.Add(cake);
            _homes.Add(cake.Transform.LocalPosition);
        }
    }

    public override void StartOpeningSequence()
    {
        if (m_ZoomInTargets.Count == 0)
            base.StartOpeningSequence();
        else
            StartZoomIn();
    }

    void StartZoomIn()
    {
        foreach (var target in m_ZoomInTargets)
            CupcakeZoom.In(target, ReferenceEquals(target, m_ZoomInTargets[0]) ? OnZoomInDone : null);
    }

    void OnZoomInDone() => base.StartOpeningSequence();

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        if (m_RecipeStep is { ShowNextButton: true })
            ShowNextButton();
    }

    protected override void LoadApplianceMenu()
    {
        int index = RecipeManager.Instance.LastRecipeName == GameConstants.CUPCAKE_RECIPE_NAME ? 0 : m_RecipeStep!.DefaultIcingAppliance;
        if (index < 0 || index >= m_RecipeStep!.Appliances.Count || !TakesPaidTool)
            base.LoadApplianceMenu();
        else
        {
            string name = m_RecipeStep.SelectUpgradeAutomatically ? m_RecipeStep.Appliances[index] : m_RecipeStep.Appliances[^1];
            AutoLoadAppliance(name);
            UpdatedSelectedVisual(name);
        }
    }

    protected override void SelectNextApplianceToolIfUnlocked(ApplianceTool? appliance)
    {
        if (!TakesPaidTool)
            base.SelectNextApplianceToolIfUnlocked(appliance);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is ApplianceButton button && button.IsFired(subject, argument))
            UpdatedSelectedVisual(button.m_ApplianceName);
    }

    void UpdatedSelectedVisual(string selected)
    {
        foreach (var button in SceneObject.FindAll<ApplianceButton>())
            if (button.GetInChildren<CheckmarkExtended>(true) is not { } mark)
                continue;
            else if (button.m_ApplianceName == selected)
                mark.Show(null);
            else
                mark.Hide();
    }

    /// <summary>When all is iced, a hand shows the arrow.</summary>
    protected override void StartCanvasHint()
    {
        base.StartCanvasHint();
        m_NextButton?.GetInChildren<Hints.Hint>(true)?.ShowWhile(() => m_IsRevealingCompleted);
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        base.InitAppliance(appliance);
        if (m_TrayController == null)
            SetCanvasEnabled(true);
    }

    protected override void CheckCompletion()
    {
        if (m_RecipeStep!.CompleteOnAllCanvasFilled)
            base.CheckCompletion();
        else if (m_Canvas.Length > 0 && m_Canvas.Average(c => c.Evaluation?.Percentage ?? 0) > CompletionShare)
            OnRevealingCompleted();
    }

    protected override bool IsCovered => m_IsRevealingCompleted;

    protected override void OnRevealingCompleted()
    {
        m_IsRevealingCompleted = true;
        if (!m_RecipeStep!.AutoCompleteAndFinish)
            ShowNextButton();
    }

    void FillAll()
    {
        foreach (var canvas in m_Canvas)
            canvas.Fill();
    }

    protected override void OnCanvasTouchEnded(RevealingCanvas canvas)
    {
        base.OnCanvasTouchEnded(canvas);
        if (!m_RecipeStep!.AutoCompleteAndFinish || !m_IsRevealingCompleted)
            return;
        FillAll();
        if (m_IsGoingToNextStep)
            return;
        m_IsGoingToNextStep = true;
        OnStepFinish();
    }

    protected override void OnStepFinish()
    {
        if (m_RecipeStep!.AutoCompleteOnNext)
            FillAll();
        base.OnStepFinish();
    }

    /// <summary>Left backwards, the cupcake goes back onto its plate.</summary>
    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        for (int i = 0; i < m_ZoomInTargets.Count; i++)
            CupcakeZoom.Restore(m_ZoomInTargets[i], _homes[i]);
    }
}

public class CustomIcingStepView : CustomIcingStepView<CustomIcingRecipeStep>;
