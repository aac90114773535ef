using Corvel.Configurations;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>The child rubs over a dish until enough of it is covered; then it may go on.</summary>
public partial class RevealingStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : RevealingRecipeStep
{
    const string Sound = "Revealing";

    public SoundClip? m_LoopSFXStart;
    public SoundClip? m_LoopSFXLoop;
    public SoundClip? m_LoopSFXEnd;
    public float m_PercentageConsideredColorUsed;
    public bool m_SetBrushOnContainerSelectionOnly;
    protected string m_ItemTag = "RevealingObject";
    protected string m_CurrentRevealColor = "";
    protected RevealingCanvas[] m_Canvas = [];
    protected RevealingTool? m_RevealingTool;
    protected float m_CompletionThreshold = 1;
    protected RecipeItem? m_TargetItem;

    protected RevealingSceneSetup? CustomSceneSetup => SceneSetup as RevealingSceneSetup;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var canvas in m_Canvas)
            canvas.Live?.UnregisterObserver(this);
        m_Canvas = [];
        RemoveButtons();
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        HideNextButton();
        if (m_RecipeStep is null)
            return;
        m_CompletionThreshold = ConfigurationManager.Instance.GetFloatValue("completionThreshold", m_RecipeStep.CompletionThreshold);
        m_TargetItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(m_ItemTag);
        if (m_TargetItem != null && CustomSceneSetup?.m_RecipeItemAnchor is { } place)
            RegisterRecipeItem(m_TargetItem, place);
    }

    // ---- the tool ----

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        m_RevealingTool = appliance as RevealingTool;
        PlaceTool();
        base.InitAppliance(appliance);
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        if (m_RevealingTool != null && !ReferenceEquals(m_RevealingTool, appliance))
        {
            UnregisterRecipeItem(m_RevealingTool);
            Destroy(m_RevealingTool.Owner);
        }
        base.ReplaceAppliance(appliance);
        m_RevealingTool = appliance as RevealingTool;
        PlaceTool();
        SetRevealingMode();
    }

    protected virtual void PlaceTool()
    {
        if (m_RevealingTool == null)
            return;
        var tool = m_RevealingTool;
        tool.Owner.MoveUnder(Owner);
        tool.Transform.PlaceLocally(default, Quaternion.Identity);
        if (CustomSceneSetup?.m_ToolAnchor is not { } place)
            return;
        tool.ComeTo(place.Position);
        RegisterRecipeItem(tool, place);
    }

    // ---- the canvases ----

    protected virtual void FindCanvas()
    {
        if (m_TargetItem == null)
            return;
        var part = string.IsNullOrEmpty(m_RecipeStep!.CanvasParent)
            ? m_TargetItem.Transform
            : BakingUtils.FindTransformInHierarchy(m_TargetItem.Transform, m_RecipeStep.CanvasParent);
        if (part is null)
            return;
        m_Canvas = [.. part.Owner.GetAllInChildren<RevealingCanvas>(true)];
        foreach (var canvas in m_Canvas)
        {
            canvas.RegisterObserver(this);
            canvas.PaintedTogether = m_Canvas;
        }
    }

    protected virtual void ClearCanvas()
    {
        foreach (var canvas in m_Canvas)
        {
            canvas.Clear(default);
            canvas.Evaluation?.Reset();
            canvas.IsEnabled = false;
        }
    }

    protected virtual void GenerateCheckpoints()
    {
        foreach (var canvas in m_Canvas)
            canvas.GenerateCheckpoints();
    }

    /// <summary>No hand is needed any more, though it may go on.</summary>
    protected virtual bool IsCovered => false;

    bool IsHandAwaited() => !IsDestroyed && !IsCovered && m_Canvas is [{ IsDestroyed: false, IsEnabled: true }, ..];

    /// <summary>From now on a veil and a hand show where to rub, whenever the child rests.</summary>
    protected virtual void StartCanvasHint()
    {
        foreach (var canvas in m_Canvas)
            canvas.m_Hint.Live?.ShowWhile(IsHandAwaited);
        var hand = RecipeAssetsLoader.LoadAssetItem<RubbingHint>(RubbingHint.TemplateName, CarryingHint.TemplateFolder);
        hand?.Owner.MoveUnder(Owner);
        hand?.ShowWhile(IsHandAwaited, FindGap);
    }

    /// <summary>On the barest canvas; what is nearly covered needs no hand.</summary>
    Vector2? FindGap() =>
        m_Canvas
            .Select(static canvas => canvas.Evaluation)
            .Where(static covered => covered is { IsCompleted: false })
            .MinBy(static covered => covered!.Percentage)
            ?.FindGap();

    protected virtual void SetCanvasEnabled(bool isEnabled)
    {
        foreach (var canvas in m_Canvas)
            canvas.Live?.IsEnabled = isEnabled;
    }

    protected virtual void SetCanvasColor(ScrollDataItem? scrollDataItem) { }

    protected virtual void SetRevealingMode()
    {
        if (m_RevealingTool == null)
            return;
        m_RevealingTool.Canvas = m_Canvas;
        foreach (var canvas in m_Canvas)
        {
            canvas.SetBrushScale(m_RevealingTool.m_InLineBrushScale, m_RevealingTool.m_OutLineBrushScale);
            canvas.BrushTexture = m_RevealingTool.m_BrushTexture;
        }
    }

    protected override void OnItemDisplayStarted()
    {
        base.OnItemDisplayStarted();
        FindCanvas();
        ClearCanvas();
        if (m_TrayController?.TrayDataController?.m_ScrollItemController?.GetSelectedComponent() is not { } chosen)
            return;
        SetCanvasColor(chosen);
        m_TrayController.HighlightItem(chosen.ItemID);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        FindCanvas();
        if (m_Canvas.Length == 0)
        {
            PassByWithout(m_RecipeStep!.CanvasParent is { Length: > 0 } part ? $"canvas '{part}'" : "canvas");
            return;
        }
        SetRevealingMode();
        GenerateCheckpoints();
        if (!m_SetBrushOnContainerSelectionOnly)
            SetCanvasEnabled(true);
        if (m_RecipeStep is { Appliances.Count: > 1 })
            LoadAndPlaceButtons();
        StartCanvasHint();
        m_TrayController.Live?.OpenTray(true);
    }

    // ---- painting ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is ApplianceButton button && button.IsFired(subject, argument))
            SetTool(button.m_ApplianceName);
        if (subject is not RevealingCanvas canvas)
            return;
        if (argument is CanvasEvaluation)
            CheckCompletion();
        else if (argument is TouchableComponentState.TouchBegan)
            OnCanvasTouched(canvas);
        else if (argument is TouchableComponentState.TouchEnded)
        {
            this.StopLoop(Sound);
            OnCanvasTouchEnded(canvas);
        }
    }

    protected virtual void CheckCompletion()
    {
        if (m_RecipeStep!.CompleteOnAllCanvasFilled ? m_Canvas.All(IsFull) : m_Canvas.Any(IsFull))
            OnRevealingCompleted();
    }

    protected virtual bool IsFull(RevealingCanvas canvas) => canvas.Evaluation is { IsCompleted: true };

    protected virtual void OnRevealingCompleted() => ShowNextButton();

    protected virtual void OnCanvasTouched(RevealingCanvas canvas) => this.StartLoop(Sound, m_LoopSFXStart, m_LoopSFXLoop, m_LoopSFXEnd);

    protected virtual void OnCanvasTouchEnded(RevealingCanvas canvas)
    {
        EvaluateColors(canvas);
        ResumePrompt();
    }

    protected virtual void EvaluateColors(RevealingCanvas canvas)
    {
        if (m_PercentageConsideredColorUsed <= 0)
        {
            AddItem(m_CurrentRevealColor, 1);
            return;
        }
        ClearAddedItems();
        foreach (var (id, share) in canvas.Evaluation?.GetPointValues() ?? [])
            if (share > m_PercentageConsideredColorUsed && id.ToString() is { } colour && !m_RecipeStep!.AddedItems.ContainsKey(colour))
                AddItem(colour, 1);
    }

    /// <summary>Items and the tool of the tray that a document names.</summary>
    protected ScrollDataItem? DefaultTrayItem => m_TrayController.DefaultItem();

    public virtual void OnItemTouchTap(ItemContainer container)
    {
        SetCanvasColor(m_TrayController.ItemOf(container));
        SetCanvasEnabled(true);
    }

    public virtual void OnItemTouchDrag(ItemContainer container)
    {
        if (!ComesOver(m_Canvas, container))
            return;
        if (m_RevealingTool != null)
            TouchManager.Instance.CancelTouches(m_RevealingTool.Owner); // the other hand may still hold it
        foreach (var canvas in m_Canvas)
            TouchManager.Instance.CancelTouches(canvas.Owner); // what that has painted counts in its own colour
        if (!IsPlayedNow)
            return; // it was the last stroke
        OnItemTouchDrop(container);
        Paint(m_Canvas, container, m_RevealingTool.Live?.Owner);
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        var replaced = m_RevealingTool.Live?.LeaveLook();
        OnItemTouchTap(container);
        if (replaced is null)
            return false;
        m_RevealingTool.Live?.ComeFrom(container.Owner);
        return true;
    }

    // ---- away ----

    protected override void OnStepChanged()
    {
        SetRevealingToolExitPath();
        base.OnStepChanged();
        SetCanvasEnabled(false);
        RemoveButtons();
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        ClearCanvas();
    }

    protected virtual void SetRevealingToolExitPath()
    {
        if (m_RevealingTool != null)
            m_RevealingTool.m_DisplayedFromLeftSide = (m_RevealingTool.m_ToolVisual ?? m_RevealingTool.Transform).Position.X <= 0;
    }
}

public class RevealingStepView : RevealingStepView<RevealingRecipeStep>;
