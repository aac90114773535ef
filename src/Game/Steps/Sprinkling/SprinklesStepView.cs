using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>Sprinkles fall where the finger goes; the child ends it when it likes.</summary>
public class SprinklesStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : SprinklesRecipeStep
{
    public const string CLEAR_BUTTON_ITEMID = "Clear";
    public const string ITEM_TAG = "SprinkleObject";
    const string Sound = "Sprinkles";
    const float JarSize = 1.6f;

    public SoundClip? m_LoopSFXStart;
    public SoundClip? m_LoopSFXLoop;
    public SoundClip? m_LoopSFXEnd;
    public SoundClip? m_EraserSFXLoop;
    protected RecipeItem? m_SprinkleItem;
    protected SprinklesCanvas[] m_Canvas = [];
    protected string m_CurrentSprinklesItem = "";
    public bool m_SetBrushOnContainerSelectionOnly;
    public UIButton? m_sprinklesButton;
    public UIButton? m_eraserButton;
    public SceneObject? m_sprinklesCheckMark;
    public SceneObject? m_eraserCheckMark;
    public float m_EraserScale = 1;
    public Texture? m_EraserTexture;
    protected float m_CanvasScale = 1;
    int _touches;

    protected SprinklesSceneSetup? CustomSceneSetup => SceneSetup as SprinklesSceneSetup;

    static void Show(SceneObject? thing, bool visible) => thing.Live?.Active = visible;

    protected override void OnWake()
    {
        base.OnWake();
        Show(m_sprinklesButton?.Owner, false);
        Show(m_eraserButton?.Owner, false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var canvas in m_Canvas)
            canvas.Live?.UnregisterObserver(this);
        m_Canvas = [];
        if (m_eraserButton != null)
            m_eraserButton.ButtonFiredResponse -= OnEraserButtonFired;
        if (m_sprinklesButton != null)
            m_sprinklesButton.ButtonFiredResponse -= OnSprinklesButtonFired;
    }

    protected override void LoadSceneSetups()
    {
        base.LoadSceneSetups();
        m_CanvasScale = CustomSceneSetup?.InitScale ?? 1;
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        m_SprinkleItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(ITEM_TAG);
        if (m_SprinkleItem != null && CustomSceneSetup?.m_DessertAnchor is { } place)
            RegisterRecipeItem(m_SprinkleItem, place);
    }

    protected override void OnItemDisplayStarted()
    {
        base.OnItemDisplayStarted();
        FindCanvas();
        ClearCanvas();
        if (!m_SetBrushOnContainerSelectionOnly)
            SetCurrentSprinklesItem(m_TrayController?.TrayDataController?.m_ScrollItemController?.GetSelectedComponent());
        if (m_TrayController.DefaultItem() is not { } first)
            return;
        SetCurrentSprinklesItem(first);
        m_TrayController!.HighlightItem(first.ItemID);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (!m_SetBrushOnContainerSelectionOnly)
            SetCanvasEnabled(true);
        ShowNextButton();
        OfferTray(() => m_CurrentSprinklesItem.Length == 0);
        if (m_RecipeStep is { ShowTools: true })
        {
            if (m_eraserButton != null)
                m_eraserButton.ButtonFiredResponse += OnEraserButtonFired;
            if (m_sprinklesButton != null)
                m_sprinklesButton.ButtonFiredResponse += OnSprinklesButtonFired;
            Show(m_eraserButton?.Owner, true);
            Show(m_sprinklesButton?.Owner, true);
        }
        StartCanvasHint();
    }

    // ---- the canvases ----

    protected virtual void FindCanvas()
    {
        if (string.IsNullOrEmpty(m_RecipeStep!.CanvasParent))
            m_Canvas = [.. SceneObject.FindAll<SprinklesCanvas>()];
        else if (
            m_SprinkleItem != null
            && BakingUtils.FindTransformInHierarchy(m_SprinkleItem.Transform, m_RecipeStep.CanvasParent) is { } part
        )
            m_Canvas = [.. part.Owner.GetAllInChildren<SprinklesCanvas>()];
        foreach (var canvas in m_Canvas)
        {
            canvas.RegisterObserver(this);
            canvas.Initialize();
        }
    }

    protected virtual void ClearCanvas()
    {
        foreach (var canvas in m_Canvas)
        {
            canvas.Clear();
            canvas.IsEnabled = false;
        }
    }

    protected virtual void SetCanvasEnabled(bool isEnabled)
    {
        foreach (var canvas in m_Canvas)
            canvas.Live?.IsEnabled = isEnabled;
    }

    /// <summary>As long as nothing is sprinkled.</summary>
    protected bool IsHandAwaited() => !IsDestroyed && m_RecipeStep is { AddedItems.Count: 0 } && m_Canvas is [{ IsEnabled: true }, ..];

    protected virtual void StartCanvasHint()
    {
        foreach (var canvas in m_Canvas)
            canvas.Hint.Live?.ShowWhile(IsHandAwaited);
    }

    void Use(Texture? brush, float scale, BrushMode mode, bool allowDrag)
    {
        foreach (var canvas in m_Canvas)
        {
            canvas.BrushTexture = brush;
            canvas.SetPixelPerfectBrushScale(scale);
            canvas.SwitchBrushMode(mode);
            canvas.AllowDrag = allowDrag;
        }
    }

    void Mark(bool erases)
    {
        Show(m_sprinklesCheckMark, !erases);
        Show(m_eraserCheckMark, erases);
    }

    void SetCurrentSprinklesItem(ScrollDataItem? item)
    {
        if (item is not SprinklesDataItem sprinkles)
            return;
        Mark(false);
        if (m_Canvas.Length == 0)
            return;
        Use(sprinkles.m_BrushTexture, sprinkles.m_BrushScale * m_CanvasScale, BrushMode.Blend, m_RecipeStep!.AllowDrag);
        m_CurrentSprinklesItem = sprinkles.ItemID;
        SetCanvasEnabled(true);
    }

    void OnEraserButtonFired()
    {
        Mark(true);
        Use(m_EraserTexture, m_EraserScale, BrushMode.Erase, true);
        SetCanvasEnabled(true);
        m_TrayController.Live?.UnHighlight();
    }

    void OnSprinklesButtonFired()
    {
        SetCurrentSprinklesItem(m_TrayController.Named(m_CurrentSprinklesItem));
        m_TrayController.Live?.HighlightItem(m_CurrentSprinklesItem);
    }

    // ---- the finger ----

    /// <summary>The sponge takes everything off; then the child chooses anew.</summary>
    public virtual void OnItemTouchTap(ItemContainer container)
    {
        if (container.ItemID != CLEAR_BUTTON_ITEMID)
        {
            SetCurrentSprinklesItem(m_TrayController.ItemOf(container));
            return;
        }
        ClearCanvas();
        ClearAddedItems();
        m_CurrentSprinklesItem = "";
    }

    public virtual void OnItemTouchDrag(ItemContainer container)
    {
        if (!ComesOver(m_Canvas, container))
            return;
        OnItemTouchTap(container);
        Paint(m_Canvas, container);
        (container as DraggableItemContainer)?.TurnOver();
    }

    /// <summary>Only the tray shows the jars, smaller than they are.</summary>
    public SceneObject? MakeForHand(string item)
    {
        if (item == CLEAR_BUTTON_ITEMID || m_TrayController.Named(item)?.ToBeDisplayed?.Get<CorvelSprite>() is not { } small)
            return null;
        var jar = new SceneObject(item);
        jar.Add<CorvelSprite>().SwitchCollectionAndSprite(small.AtlasData, small.CurrentSprite ?? "");
        jar.Transform.LocalScale = new Vector3(JarSize, JarSize, 1);
        return jar;
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        OnItemTouchTap(container);
        return false;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SprinklesCanvas canvas)
            return;
        if (argument is TouchableComponentState.TouchBegan)
        {
            _touches++;
            OnCanvasTouched(canvas);
        }
        else if (argument is TouchableComponentState.TouchEnded && --_touches == 0)
            this.StopLoop(Sound);
    }

    protected virtual void OnCanvasTouched(SprinklesCanvas canvas)
    {
        bool erases = canvas.BrushMode == BrushMode.Erase;
        if (!erases && !m_RecipeStep!.AddedItems.ContainsKey(m_CurrentSprinklesItem))
            AddItem(m_CurrentSprinklesItem, 1);
        if (erases)
            this.StartLoop(Sound, m_EraserSFXLoop);
        else
            this.StartLoop(Sound, m_LoopSFXStart, m_LoopSFXLoop, m_LoopSFXEnd);
    }

    // ---- away ----

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        SetCanvasEnabled(false);
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        ClearCanvas();
    }
}

public class SprinklesStepView : SprinklesStepView<SprinklesRecipeStep>;
