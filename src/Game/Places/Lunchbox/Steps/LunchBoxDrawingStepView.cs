namespace Corvel.QZB;

/// <summary>Crayons, glitter and hearts on the lid, and a rubber.</summary>
public class LunchBoxDrawingStepView<T> : LunchBoxCustomizationStepView<T>
    where T : LunchBoxCustomizationRecipeStep
{
    [Authored]
    UIButton? _crayonButton;

    [Authored]
    UIButton? _eraserButton;

    [Authored]
    SceneObject? _crayonCheckMark;

    [Authored]
    SceneObject? _eraserCheckMark;

    ColorScrollDataItem? _lastColorItem;

    DrawingLayer? Drawing => m_LunchBoxManager?.DrawingLayer;

    public override bool IsTelemetryHandledByTap() => false;

    protected override void OnWake()
    {
        base.OnWake();
        ShowTools(false);
    }

    void ShowTools(bool show)
    {
        foreach (var tool in (UIButton?[])[_crayonButton, _eraserButton])
            tool.Live?.Owner.Active = show;
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        EnableDrawing(false);
        m_TrayController?.OpenTray(true);
        ShowNextButton();
        foreach (var canvas in (LunchboxCanvas?[])[Drawing?.DrawingCanvas, Drawing?.GlitterMaskCanvas])
        {
            if (canvas == null)
                continue;
            if (canvas.Renderer?.OwnMaterial is { } material)
                material.Color = Color.White;
            canvas.RegisterObserver(this);
        }
        if (_eraserButton != null)
            _eraserButton.ButtonFiredResponse += OnEraserButtonFired;
        if (_crayonButton != null)
            _crayonButton.ButtonFiredResponse += OnCrayonButtonFired;
        ShowTools(true);
        // With a crayon in the hand the child can begin at once.
        if (
            Strip is { } strip
            && (strip.ScrollData?.HighlightedItemId ?? m_TrayController?.TrayDataController?.CurrentStepScrollData?.DefaultSelectedItemID)
                is { Length: > 0 } chosen
            && strip.GetItemContainerIndex(strip.GetItemIndexByItemId(chosen)) is >= 0 and var place
            && place < strip.ItemContainers.Count
        )
            OnItemTouchTap(strip.ItemContainers[place].Get<ItemContainer>()!);
    }

    public override void OnItemTouchTap(ItemContainer item)
    {
        base.OnItemTouchTap(item);
        if (!IsOwned(item))
            PlayGiftSelectedSequence();
        else if (item.ScrollDataItem is ColorScrollDataItem colour)
        {
            _lastColorItem = colour;
            Drawing?.OnColourSelected(colour);
            EnableDrawing(true);
            OnCrayonButtonFired();
        }
    }

    void OnCrayonButtonFired()
    {
        if (_lastColorItem == null)
            return;
        Drawing?.OnColourSelected(_lastColorItem);
        Check(crayon: true);
        m_TrayController?.HighlightItem(_lastColorItem.ItemID);
    }

    void OnEraserButtonFired()
    {
        Drawing?.OnEraserSelected();
        Check(crayon: false);
        m_TrayController?.UnHighlight();
    }

    void Check(bool crayon)
    {
        _crayonCheckMark.Live?.Active = crayon;
        _eraserCheckMark.Live?.Active = !crayon;
    }

    public void EnableDrawing(bool enable)
    {
        if (Drawing?.DrawingCanvas is { } canvas)
            canvas.IsEnabled = enable;
        if (enable)
            Drawing?.ActivateGlitter();
        else
            Drawing?.DeactivateGlitter();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is LunchboxCanvas && argument is TouchableComponentState.TouchBegan && _lastColorItem != null)
            AddItemsForTelemetry(_lastColorItem.ItemID, true);
    }

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        EnableDrawing(false);
        StopWatching();
    }

    void StopWatching()
    {
        Drawing?.DrawingCanvas?.UnregisterObserver(this);
        Drawing?.GlitterMaskCanvas?.UnregisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_eraserButton != null)
            _eraserButton.ButtonFiredResponse -= OnEraserButtonFired;
        if (_crayonButton != null)
            _crayonButton.ButtonFiredResponse -= OnCrayonButtonFired;
        StopWatching();
    }
}

public class LunchBoxDrawingStepView : LunchBoxDrawingStepView<LunchBoxDrawingRecipeStep>;
