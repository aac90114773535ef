/*
 * Alternates between loading a tool at a bowl and spreading the load over one or more canvases.
 * OnStepStarted sets the first state, and messages arriving in OnNotify drive the rest: a finished
 * dip sequence leads to REVEALING, and a depleted tool leads back to DIPPING through FetchMore.
 * While spreading, OnFrame takes the newly covered share off the tool's load. Once enough is
 * covered, OnRevealingCompleted ends the dipping and either shows the next button or leaves it to
 * the end of the touch to fill the canvases and finish.
 */
namespace Corvel.QZB;

/// <summary>The child dips a tool into a bowl and spreads what is on it, over and over until the dish is covered.</summary>
public class DipAndRevealStepView<T> : RevealingStepView<T>
    where T : DipAndRevealRecipeStep
{
    public enum eDipAndRevealState
    {
        NONE,
        DIPPING,
        REVEALING,
    }

    public const string EVENT_CANVAS_COMPLETED = CustomRevealingCanvas.CanvasCompleted;

    /// <summary>
    /// When true, a canvas that reports its completion ends the step; when false,
    /// OnCanvasTouchEnded ends an automatic step without waiting for that report.
    /// </summary>
    public bool m_FinishOnCanvasDoneRevealing = true;
    protected eDipAndRevealState m_CurrentState;
    protected Bowl? m_Bowl;
    protected Dessert? m_Dessert;
    protected DipAndRevealTool? m_DipAndRevealTool;
    protected float m_CurrentCompletionRatio;
    protected bool m_IsRevealingCompleted;
    protected bool m_IsGoingToNextStep;
    Renderer? _offered;

    public eDipAndRevealState CurrentState => m_CurrentState;
    /// <summary>
    /// Hides the base property with a narrower type; it is null if the scene has another kind of
    /// setup, which callers must allow for.
    /// </summary>
    protected new DipAndRevealSceneSetup? CustomSceneSetup => SceneSetup as DipAndRevealSceneSetup;

    protected override void OnWake()
    {
        base.OnWake();
        m_ItemTag = "ObjectToReveal";
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Bowl = null;
        m_Dessert = null;
        m_DipAndRevealTool = null;
    }

    // ---- what stands there ----

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is null)
            return;
        m_Bowl = BowlOfStep;
        m_Dessert = DishOfStep as Dessert;
        if (CustomSceneSetup is not { } setup)
            return;
        if (m_Dessert != null && setup.m_DessertAnchor is { } dish)
            RegisterRecipeItem(m_Dessert, dish, setup.IsDessertFromLeft);
        if (m_Bowl != null && setup.m_BowlAnchor is { } bowl)
            RegisterRecipeItem(m_Bowl, bowl, setup.IsBowlFromLeft, setup.m_MoveBowlIntoScene);
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        m_DipAndRevealTool = appliance as DipAndRevealTool;
        if (m_DipAndRevealTool != null)
            BringTool(m_DipAndRevealTool);
        base.InitAppliance(appliance);
    }

    void BringTool(DipAndRevealTool tool)
    {
        tool.HideDippingLayer();
        if (CustomSceneSetup is { } setup)
        {
            // Place and tilt are set before the tool is registered and displayed, so that it
            // starts from outside with the angle of the dip anchor.
            if (setup.m_ToolOffscreenAnchor is { } outside)
                tool.Transform.Position = outside.Position;
            if (setup.m_ToolDipAnchor is { } place)
            {
                tool.Transform.LocalEuler = tool.Transform.Euler.WithZ(place.LocalEuler.Z);
                RegisterRecipeItem(tool, place, false);
            }
        }
        m_ItemPositionner.Live?.DisplaySingleItem(tool);
    }

    /// <summary>
    /// Left empty because BringTool, called from InitAppliance, has already placed the tool.
    /// </summary>
    protected override void PlaceTool() { }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_DipAndRevealTool != null)
        {
            m_DipAndRevealTool.Init(m_Bowl);
            m_DipAndRevealTool.RegisterObserverToTool(this);
        }
        // Starting from NONE makes the first state DIPPING. A DIPPING left over from an earlier
        // start would turn into REVEALING instead. The tool is initialised before this, since the
        // change of state already calls it.
        m_CurrentState = eDipAndRevealState.NONE;
        UpdateToNextState();
    }

    // ---- dipping and spreading by turns ----

    protected virtual void UpdateToNextState()
    {
        var previous = m_CurrentState;
        // NONE and REVEALING both lead to DIPPING, and DIPPING leads to REVEALING. Every call
        // switches, so callers check the state first where a message may come at the wrong time.
        m_CurrentState = previous == eDipAndRevealState.DIPPING ? eDipAndRevealState.REVEALING : eDipAndRevealState.DIPPING;
        OnStateChanged(previous);
    }

    protected virtual void OnStateChanged(eDipAndRevealState previousState)
    {
        bool isSpreading = m_CurrentState == eDipAndRevealState.REVEALING;
        if (m_DipAndRevealTool != null)
        {
            // The tool's resting place goes back to the bowl here. The one for spreading is set in
            // OnDipping, as soon as there is something on the tool.
            if (!isSpreading)
                m_DipAndRevealTool.SetInitialAnchorValues(CustomSceneSetup?.m_ToolDipAnchor);
            m_DipAndRevealTool.UpdateToolFunction(isSpreading ? DipAndRevealTool.eFunction.REVEALING : DipAndRevealTool.eFunction.DIPPING);
        }
        SetCanvasEnabled(isSpreading);
    }

    /// <summary>
    /// Runs when the dip itself is done, while the state is still DIPPING; the change to REVEALING
    /// waits for the end of the whole sequence. Without a bowl the load is white.
    /// </summary>
    protected virtual void OnDipping()
    {
        m_CurrentCompletionRatio = Covered; // the end of the last stroke does not use up the new load
        if (m_DipAndRevealTool != null)
        {
            m_DipAndRevealTool.RevealDippingLayer(m_Bowl == null ? Color.White : m_Bowl.GetAverageTint());
            m_DipAndRevealTool.SetInitialAnchorValues(CustomSceneSetup?.m_ToolRevealAnchor);
        }
        if (m_Bowl is IDippingContainer bowl)
            bowl.OnObjectDipped();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_CurrentState != eDipAndRevealState.REVEALING)
            return;
        float before = m_CurrentCompletionRatio;
        m_CurrentCompletionRatio = Covered;
        // Going over what is already covered costs nothing, since just the increase is charged:
        // from 0.40 to 0.43 takes 0.03 off the load.
        if (m_CurrentCompletionRatio > before)
            m_DipAndRevealTool.Live?.DepleteSpread(m_CurrentCompletionRatio - before);
        GoOnUnderFinger();
    }

    /// <summary>The finger that has dipped the tool may spread without being lifted.</summary>
    void GoOnUnderFinger()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        // The shared predicate reads _offered, so the field must hold this canvas's renderer
        // before the fingers are offered. Canvases without a live renderer are skipped.
        foreach (var canvas in m_Canvas)
            if ((_offered = canvas.Renderer.Live) is not null)
                TouchManager.Instance.OfferIdleFingers(canvas.Owner, IsOnOffered);
    }

    /// <summary>Made once: it is asked in every frame.</summary>
    Predicate<TouchEvent> IsOnOffered => field ??= evt => DropZones.IsIn(_offered!.Bounds, TouchPoints.Of(evt));

    /// <summary>The share of all canvases.</summary>
    float Covered
    {
        get
        {
            // Two canvases at 0.4 and 0.8 give 0.6. One without an evaluation counts as 0, and the
            // divisor of at least 1 makes the result 0 when there are no canvases.
            float covered = 0;
            foreach (var canvas in m_Canvas)
                covered += canvas.Evaluation?.Percentage ?? 0;
            return covered / Math.Max(1, m_Canvas.Length);
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // The order matters little, as each branch asks for a different subject. A tool that runs
        // empty after the dish is covered is ignored, so the child is not sent back to the bowl
        // for nothing.
        if (subject is RevealToolDippingController && argument is DippingController.eDippingEvent dipping)
            OnDippingEvent(dipping);
        else if (subject is RevealingCanvas canvas)
            OnCanvasEvent(canvas, argument);
        else if (
            m_DipAndRevealTool != null
            && ReferenceEquals(subject, m_DipAndRevealTool)
            && argument is DipAndRevealTool.ToolSpreadDepleted
            && !m_IsRevealingCompleted
        )
            FetchMore();
    }

    void OnDippingEvent(DippingController.eDippingEvent what)
    {
        // The child may go back to the bowl before the load is used up, and that drag switches to
        // DIPPING. The state checks keep a repeated message from switching back: a second end of
        // sequence while REVEALING would otherwise return to DIPPING.
        if (what == DippingController.eDippingEvent.DRAG_SUCCESSFUL && m_CurrentState != eDipAndRevealState.DIPPING)
            UpdateToNextState();
        else if (what == DippingController.eDippingEvent.DIP_COMPLETED)
            OnDipping();
        else if (what == DippingController.eDippingEvent.DIP_SEQUENCE_COMPLETED && m_CurrentState == eDipAndRevealState.DIPPING)
            UpdateToNextState();
    }

    void OnCanvasEvent(RevealingCanvas canvas, object? argument)
    {
        if (argument is EVENT_CANVAS_COMPLETED)
        {
            if (m_FinishOnCanvasDoneRevealing)
                OnStepFinish();
            return;
        }
        // The tool follows the touch that the canvas has accepted.
        if (argument is TouchableComponentState)
            m_DipAndRevealTool.Live?.UpdateToolPosition(canvas.SuccessfulTouchEvent);
    }

    /// <summary>In the middle of a stroke: it ends here, and the tool goes back to the bowl.</summary>
    void FetchMore()
    {
        // The state changes first, which disables the canvases. Then the tool gets a cancelled
        // touch to end its stroke, and the fingers lose their hold on tool and canvases, so that
        // one still pressed does not carry the old stroke on. The tool is not null here, as
        // OnNotify has checked it.
        UpdateToNextState();
        m_DipAndRevealTool!.UpdateToolPosition(new TouchEvent { Phase = FingerPhase.Canceled });
        TouchManager.Instance.CancelTouches(m_DipAndRevealTool.Owner);
        foreach (var canvas in m_Canvas)
            TouchManager.Instance.CancelTouches(canvas.Owner);
    }

    // ---- covered ----

    protected override bool IsFull(RevealingCanvas canvas) => canvas.Evaluation?.Percentage >= m_CompletionThreshold;

    /// <summary>
    /// Nothing in this class sets the flag back, so the dish stays covered for the life of the
    /// view.
    /// </summary>
    protected override bool IsCovered => m_IsRevealingCompleted;

    protected override void OnRevealingCompleted()
    {
        m_IsRevealingCompleted = true;
        // No further dip is wanted, though the finger may still be in mid-stroke; an automatic
        // step therefore waits for OnCanvasTouchEnded.
        m_DipAndRevealTool.Live?.DippingEnabled = false;
        if (!m_RecipeStep!.AutoCompleteAndFinish)
            ShowNextButton();
    }

    protected override void OnCanvasTouchEnded(RevealingCanvas canvas)
    {
        base.OnCanvasTouchEnded(canvas);
        // The second flag lets this run once, even if touches end on several canvases.
        if (!m_RecipeStep!.AutoCompleteAndFinish || !m_IsRevealingCompleted || m_IsGoingToNextStep)
            return;
        m_IsGoingToNextStep = true;
        bool isAwaited = false;
        foreach (var covered in m_Canvas)
        {
            covered.Fill();
            // Every canvas is filled, whatever the earlier ones answered. If one of them tells
            // when it is filled, its message ends the step in OnCanvasEvent; finishing here as
            // well would end it twice. If none does, nobody else would end it.
            isAwaited |= covered is CustomRevealingCanvas { TellsWhenFilled: true };
        }
        if (!m_FinishOnCanvasDoneRevealing || !isAwaited)
            OnStepFinish();
    }

    // ---- away ----

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        // Undoes the registration made in OnStepStarted, so the tool no longer reports to a step
        // that is over.
        m_DipAndRevealTool.Live?.UnregisterObserverFromTool(this);
    }

    protected override void SetRevealingToolExitPath()
    {
        // Bowl and tool are both marked as not from the left for their exit, even if the bowl came
        // in from there.
        m_Bowl.Live?.m_DisplayedFromLeftSide = false;
        m_DipAndRevealTool.Live?.m_DisplayedFromLeftSide = false;
    }
}

public class DipAndRevealStepView : DipAndRevealStepView<DipAndRevealRecipeStep>;
