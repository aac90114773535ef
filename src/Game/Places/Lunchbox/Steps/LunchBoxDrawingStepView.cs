using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>Crayons, glitter and hearts on the lid, and a rubber.</summary>
public class LunchBoxDrawingStepView<T> : LunchBoxCustomizationStepView<T>, IBakingTrayListener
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

    [Authored]
    CorvelSprite? _heldCrayon;

    [Authored]
    Hint? _strokeHint;

    bool _hasDrawn;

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
        {
            if (tool == null)
                continue;
            tool.Owner.Active = show;
            if (show)
                Moves.Arrive(tool.Owner);
        }
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        EnableDrawing(false);
        m_TrayController?.OpenTray(true);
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
        TakeCrayon();
        m_TrayController.Live?.TabSelected += TakeCrayon;
        OfferNext();
        if (_strokeHint == null)
            return;
        _strokeHint.Transform.Position = m_LunchBoxManager!.Transform.Position.WithZ(_strokeHint.Transform.Position.Z);
        _strokeHint.ShowWhile(() => !_hasDrawn);
    }

    /// <summary>With a crayon in the hand the child can begin at once, after every change of tab too.</summary>
    void TakeCrayon()
    {
        if (Strip is not { } strip)
            return;
        string? chosen = strip.ScrollData?.HighlightedItemId
            ?? m_TrayController?.TrayDataController?.CurrentStepScrollData?.DefaultSelectedItemID;
        ItemContainer? crayon = null;
        foreach (var place in strip.ItemContainers)
        {
            if (place.Get<ItemContainer>() is not { ItemID.Length: > 0 } item || !IsOwned(item))
                continue;
            if (crayon == null || item.ItemID == chosen)
                crayon = item;
        }
        if (crayon != null)
            OnItemTouchTap(crayon);
    }

    public override void OnItemTouchTap(ItemContainer item)
    {
        base.OnItemTouchTap(item);
        if (!IsOwned(item))
            PlayGiftSelectedSequence(item.ItemID ?? "");
        else if (item.ScrollDataItem is ColorScrollDataItem colour)
        {
            if (!colour.IsDataInitialized)
                colour.ApplyColor(""); // its tab has only just come
            _lastColorItem = colour;
            if (_heldCrayon != null)
                colour.ShowOn(_heldCrayon);
            Drawing?.OnColourSelected(colour);
            EnableDrawing(true);
            OnCrayonButtonFired();
        }
    }

    public override void OnItemTouchDrag(ItemContainer item)
    {
        base.OnItemTouchDrag(item);
        if (!IsOwned(item) || Drawing is not { DrawingCanvas: { } lid, GlitterMaskCanvas: { } glitter } || !ComesOver([lid, glitter], item))
            return;
        OnItemTouchTap(item);
        lid.BringBrush(item);
        Paint([lid, glitter], item, lid.BrushVisual);
    }

    public SceneObject? MakeForHand(string item) =>
        m_TrayController.Named(item) is ColorScrollDataItem colour && Rewards?.IsItemOwned(item) != false
            ? Drawing?.MakeTool(colour)
            : null;

    void OnCrayonButtonFired()
    {
        if (_lastColorItem == null)
        {
            TakeCrayon(); // the one before went with its tab
            return;
        }
        Drawing?.OnColourSelected(_lastColorItem);
        Check(crayon: true);
        FrameChosen(_lastColorItem.ItemID);
    }

    void OnEraserButtonFired()
    {
        Drawing?.OnEraserSelected();
        Check(crayon: false);
        Chosen = "";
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
        if (subject is not LunchboxCanvas canvas)
            return;
        _hasDrawn |= canvas.WasReached;
        if (argument is TouchableComponentState.TouchBegan && _lastColorItem != null)
            AddItemsForTelemetry(_lastColorItem.ItemID, true);
    }

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        PutCrayonsAway();
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        PutCrayonsAway();
    }

    void PutCrayonsAway()
    {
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
        m_TrayController.Live?.TabSelected -= TakeCrayon;
        StopWatching();
    }
}

public class LunchBoxDrawingStepView : LunchBoxDrawingStepView<LunchBoxDrawingRecipeStep>;
