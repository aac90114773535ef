using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>Sprinkles fall where the finger goes; the child ends it when it likes.</summary>
public class SprinklesStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : SprinklesRecipeStep
{
    public const string CLEAR_BUTTON_ITEMID = "Clear";
    public const string ITEM_TAG = "SprinkleObject";
    const string Sound = "Sprinkles";
    const float PouringAngle = 160;
    const float TurningTime = 0.15f;
    static readonly Vector3 s_mouthOfJar = new(0, -40);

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
    ItemContainer? _pulledTool;
    SprinklesJar? _jar;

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
        if (m_RecipeStep is { HasWork: true })
            SetCanvasEnabled(false);
        else
            ClearCanvas(m_Canvas);
        if (!m_SetBrushOnContainerSelectionOnly)
            SetCurrentSprinklesItem(m_TrayController?.TrayDataController?.m_ScrollItemController?.GetSelectedComponent());
        if (m_RecipeStep?.TrayData?.CurrentDefaultItem(m_TrayController) is not { } first)
            return;
        SetCurrentSprinklesItem(first);
        m_TrayController!.HighlightItem(first.ItemID);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        _jar = RecipeAssetsLoader.LoadAssetItem<SprinklesJar>(nameof(SprinklesJar), "ApplianceTool");
        _jar?.Owner.MoveUnder(Owner);
        _jar?.Show(m_CurrentSprinklesItem, PouringAngle);
        if (!m_SetBrushOnContainerSelectionOnly)
            SetCanvasEnabled(true);
        ShowNextButton();
        var canvases = m_Canvas;
        m_RecipeStep!.BeginWork(() => ClearCanvas(canvases));
        m_TrayController.Live?.OpenTray(true);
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

    static void ClearCanvas(SprinklesCanvas[] canvases)
    {
        foreach (var canvas in canvases)
        {
            if (canvas == null)
                continue;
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
    protected bool IsHandAwaited() => !IsDestroyed && m_RecipeStep is { AddedItems.Count: 0 };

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
        _jar.Live?.Show(m_CurrentSprinklesItem, PouringAngle);
        SetCanvasEnabled(true);
    }

    void TakeEraser()
    {
        Mark(true);
        Use(m_EraserTexture, m_EraserScale, BrushMode.Erase, true);
        _jar.Live?.Show(CLEAR_BUTTON_ITEMID, 0);
        SetCanvasEnabled(true);
    }

    void OnEraserButtonFired()
    {
        TakeEraser();
        m_TrayController.Live?.UnHighlight();
    }

    void OnSprinklesButtonFired()
    {
        SetCurrentSprinklesItem(m_TrayController.Named(m_CurrentSprinklesItem));
        m_TrayController.Live?.HighlightItem(m_CurrentSprinklesItem);
    }

    // ---- the finger ----

    /// <summary>The sponge takes off only what it is rubbed over.</summary>
    public virtual void OnItemTouchTap(ItemContainer container)
    {
        if (container.ItemID != CLEAR_BUTTON_ITEMID)
        {
            SetCurrentSprinklesItem(m_TrayController.ItemOf(container));
            return;
        }
        TakeEraser();
        m_CurrentSprinklesItem = "";
    }

    /// <summary>A jar is turned over and sprinkles where it is pulled; the sponge rubs there.</summary>
    public virtual void OnItemTouchDrag(ItemContainer container)
    {
        bool isJar = container.ItemID != CLEAR_BUTTON_ITEMID;
        if (!ReferenceEquals(container, _pulledTool))
        {
            _pulledTool = container;
            OnItemTouchTap(container);
            TurnTool(container, isJar ? PouringAngle : 0);
        }
        var at = container.Transform.Position + (isJar ? s_mouthOfJar : default);
        foreach (var canvas in m_Canvas)
            canvas.Live?.FollowTool(at);
    }

    public virtual void OnItemTouchDrop(ItemContainer container)
    {
        LeaveCanvas();
        TurnTool(container, 0);
        DraggableItemContainer.GlideHome(container);
    }

    void LeaveCanvas()
    {
        foreach (var canvas in m_Canvas)
            canvas.Live?.LeaveTool();
    }

    static void TurnTool(ItemContainer container, float degrees)
    {
        if (container.Item is { IsDestroyed: false } tool)
            Tweens.Turn(tool.Transform, new Vector3(0, 0, degrees), TurningTime).Ease(Ease.OutQuad);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SprinklesCanvas canvas)
            return;
        if (argument is TouchableComponentState.TouchBegan)
        {
            PausePrompt();
            OnCanvasTouched(canvas);
        }
        else if (argument is TouchableComponentState.TouchEnded)
        {
            ResumePrompt();
            this.StopLoop(Sound);
        }
    }

    protected virtual void OnCanvasTouched(SprinklesCanvas canvas)
    {
        bool erases = canvas.BrushMode == BrushMode.Erase;
        if (!erases && !m_RecipeStep!.AddedItems.ContainsKey(m_CurrentSprinklesItem))
            AddItem(m_CurrentSprinklesItem, 1);
        HandSound.Lead(
            erases ? this.StartLoop(Sound, m_EraserSFXLoop) : this.StartLoop(Sound, m_LoopSFXStart, m_LoopSFXLoop, m_LoopSFXEnd)
        );
    }

    // ---- away ----

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        LeaveCanvas(); // another finger may press the arrow while a jar is held over the dish
        Show(_jar.Live?.Owner, false);
        SetCanvasEnabled(false);
    }
}

public class SprinklesStepView : SprinklesStepView<SprinklesRecipeStep>;
