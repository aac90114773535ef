/*
 * Lets a finger carry a tool that takes a load from a bowl and then loses it bit by bit. Each
 * touch goes through HandleTouchEvent, which moves the tool and then hands the phase to
 * m_DippingController while m_DippingEnabled is set. The controller answers through OnNotify,
 * where its messages swap shaders and block touches during the automatic dip. RevealDippingLayer
 * fills the load to 1, and DepleteSpread lowers it until observers get ToolSpreadDepleted. Init
 * has to come before a dip, since it gives the controller the bowl and registers this tool with
 * it.
 */
namespace Corvel.QZB;

/// <summary>Fetches something out of a bowl and spreads it until nothing is left on it.</summary>
public class DipAndRevealTool : RevealingTool, IDippable
{
    public enum eFunction
    {
        NONE,
        DIPPING,
        REVEALING,
    }

    public const string ToolSpreadDepleted = "ToolSpreadDepleted";
    const float ClipMin = -384;
    const float ClipMax = 384;
    /// <summary>
    /// Limit for the local scale of the spread layer, not for SpreadLevel.
    /// </summary>
    const float SmallestSpread = 0.08f;
    static readonly int s_bottom = Shaders.Property("_PositionBottom");
    static readonly int s_top = Shaders.Property("_PositionTop");

    public RevealToolDippingController? m_DippingController;

    /// <summary>What paints; the finger is always there.</summary>
    public Transform? m_SpreadingPoint;
    public Transform? m_SpreadLayerAnchor;
    /// <summary>
    /// Load lost per unit of completion: at 2, a load of 1 is used up after 0.5 of completion.
    /// </summary>
    public float m_DepletionSpeedAlpha = 2;
    public float m_DepletionSpeedScale = 2;
    public string m_ClipShaderForDipping = "Corvel Studios/Clip Height";

    /// <summary>What of the tool is seen while it is in the bowl, between two heights in the world.</summary>
    public float m_ClipMin = ClipMin;
    public float m_ClipMax = ClipMax;
    public Vector3 m_HintWorldPosition = new(0, 0, -200);

    [Authored]
    float _toolFixedDepth = -100;

    /// <summary>
    /// Read once, in OnWake, when the timer is made; the timer's completion stops the spreading
    /// sound.
    /// </summary>
    [Authored]
    float _sfxDelay = 0.15f;

    Bowl? m_Bowl;
    IDipAndRevealToolContent? _spreadContent;
    /// <summary>
    /// The size each new load starts from; taken in OnWake, before DepleteSpread can shrink the
    /// anchor.
    /// </summary>
    Vector3 m_InitialSpreadScale = Vector3.One;
    eFunction m_CurrentFunction = eFunction.DIPPING;
    /// <summary>
    /// Set while a finger that began on the tool leads it, so that UpdateToolPosition does not
    /// handle that finger a second time.
    /// </summary>
    bool m_TouchComponentDragged;
    bool m_BlockTouches;
    /// <summary>
    /// Decides whether touches reach the controller. The controller's own DippingEnabled is a
    /// different switch, which decides whether the tool is taken home.
    /// </summary>
    bool m_DippingEnabled = true;
    /// <summary>
    /// One entry per renderer below m_ToolVisual, matched by index when the shaders are put back.
    /// </summary>
    Shader[] m_OriginalShaders = [];
    float _currentSpreadLevel;
    AutoTimer? _sfxDelayTimer;

    public bool DippingEnabled
    {
        get => m_DippingEnabled;
        set => m_DippingEnabled = value;
    }
    public float SpreadLevel => _currentSpreadLevel;
    /// <summary>
    /// Follows what is shown, not the level. DippingController asks for it on arrival at home, to
    /// tell a finished dip from a carry that missed the bowl.
    /// </summary>
    public virtual bool IsDipped => _spreadContent is { IsShown: true };

    protected override void OnWake()
    {
        base.OnWake();
        m_DislayOnTouchOnly = false;
        if (m_DippingController == null)
            m_DippingController = Get<RevealToolDippingController>();
        if (m_SpreadLayerAnchor != null)
            m_InitialSpreadScale = m_SpreadLayerAnchor.LocalScale;
        _spreadContent = GetInChildren<IDipAndRevealToolContent>(true);
        _spreadContent?.InitContent();
        _sfxDelayTimer = new AutoTimer(_sfxDelay);
        _sfxDelayTimer.Completed += OnDelayTimerCompleted;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _sfxDelayTimer?.Dispose();
        m_DippingController.Live?.UnregisterObserver(this);
        m_DippingController = null;
        m_Bowl = null;
        m_SpreadingPoint = null;
        m_SpreadLayerAnchor = null;
    }

    public void Init(Bowl? bowl)
    {
        m_Bowl = bowl;
        m_DippingEnabled = true; // a recipe may keep it, and the step before has ended with it
        if (m_DippingController == null)
            return;
        m_DippingController.RegisterObserver(this);
        m_DippingController.Init(bowl);
        m_DippingController.ReparentHintTransform(FlowManager.Instance.CurrentView?.Transform, m_HintWorldPosition);
    }

    public void RegisterObserverToTool(IObserver observer)
    {
        RegisterObserver(observer);
        m_DippingController.Live?.RegisterObserver(observer);
    }

    public void UnregisterObserverFromTool(IObserver observer)
    {
        UnregisterObserver(observer);
        m_DippingController.Live?.UnregisterObserver(observer);
    }

    public void SetInitialAnchorValues(Transform? anchor) => m_DippingController.Live?.SetInitialValues(anchor);

    // ---- what it is for now ----

    public void UpdateToolFunction(eFunction function)
    {
        m_CurrentFunction = function;
        // NONE has no setup, so the sound and the controller stay as the function before left
        // them.
        if (function == eFunction.REVEALING)
            SetupForRevealing();
        else if (function == eFunction.DIPPING)
            SetupForDipping();
    }

    protected virtual void SetupForDipping()
    {
        StopSFX();
        m_DippingController.Live?.DippingEnabled = true;
    }

    protected virtual void SetupForRevealing()
    {
        m_DippingController.Live?.DippingEnabled = false;
    }

    public override void OnStepChange()
    {
        base.OnStepChange();
        StopSFX();
        m_DippingController.Live?.OnStepChange();
    }

    public override bool IsReadyToExit() => m_DippingController == null || m_DippingController.IsReadyToExit();

    // ---- the finger ----

    public override bool OnTouchBegan(TouchEvent evt) => m_TouchComponentDragged = HandleTouchEvent(evt);

    public override void OnTouchMoved(TouchEvent evt) => HandleTouchEvent(evt);

    public override void OnTouchEnded(TouchEvent evt)
    {
        // Cleared here because HandleTouchEvent does nothing while touches are blocked.
        m_TouchComponentDragged = false;
        HandleTouchEvent(evt);
    }

    /// <summary>A finger on the dish leads the tool as well.</summary>
    public void UpdateToolPosition(TouchEvent evt)
    {
        if (!m_TouchComponentDragged)
            HandleTouchEvent(evt);
    }

    bool HandleTouchEvent(TouchEvent evt)
    {
        // A blocked touch reaches neither the tool nor the controller, and OnTouchBegan then
        // answers false.
        if (m_BlockTouches)
            return false;
        if (evt.Phase == FingerPhase.Began)
            TouchPhaseBegan(evt);
        else if (evt.Phase == FingerPhase.Moved)
            TouchPhaseMoved(evt);
        else if (evt.Phase == FingerPhase.Ended)
            TouchPhaseEnded(evt);
        else if (evt.Phase == FingerPhase.Canceled)
            TouchPhaseCancelled(evt);
        // Comes after the move, so on Began and Moved the tool is already at the finger when the
        // controller acts.
        if (m_DippingController != null && m_DippingEnabled)
            m_DippingController.HandleTouchEvent(evt.Phase);
        return true;
    }

    protected virtual void TouchPhaseBegan(TouchEvent evt)
    {
        if (m_CurrentFunction == eFunction.DIPPING)
            AudioManager.Instance?.PlaySFX("Interface/ItemPickUp");
        m_PlayerIsDragging = true;
        MeetFinger(evt);
        // A press counts as a first move: the tool jumps to the finger, and when revealing the
        // sound starts with it.
        TouchPhaseMoved(evt);
    }

    protected virtual void TouchPhaseMoved(TouchEvent evt)
    {
        if (m_CurrentFunction == eFunction.REVEALING)
            StartSfxWithStopDelay();
        SetToolPosition(evt);
    }

    protected virtual void TouchPhaseEnded(TouchEvent evt)
    {
        // Stopped together with the sound, so that no delayed stop stays pending.
        _sfxDelayTimer?.Stop();
        StopSFX();
        m_PlayerIsDragging = false;
        ResetToolDepth();
    }

    protected virtual void TouchPhaseCancelled(TouchEvent evt) => TouchPhaseEnded(evt);

    protected override void SetToolPosition(TouchEvent evt)
    {
        var at = TouchPoints.Of(evt);
        // When revealing, the spreading point and not the tool's origin must land under the
        // finger. With the tool at (100, 50), the point at (80, 20) and the finger at (10, 10),
        // the tool goes to (30, 40) and the point to (10, 10).
        if (m_CurrentFunction == eFunction.REVEALING && m_SpreadingPoint != null)
            at += Transform.Position - m_SpreadingPoint.Position;
        Transform.Position = at.WithZ(Transform.Position.Z);
    }

    void ResetToolDepth() => Transform.Position = Transform.Position.WithZ(_toolFixedDepth);

    /// <summary>Makes the middle of the picture the place that the finger holds.</summary>
    protected virtual void CenterToolVisualToTouchableComponent()
    {
        if (m_ToolVisual == null)
            return;
        // The tool moves by the offset and the picture moves back by it, so with an unrotated,
        // unscaled tool the picture stays where it was seen. Z is left out to keep the layering.
        var offset = m_ToolVisual.LocalPosition with { Z = 0 };
        Transform.Position += offset;
        m_ToolVisual.LocalPosition -= offset;
    }

    /// <summary>The sound goes on as long as the finger does.</summary>
    void StartSfxWithStopDelay()
    {
        PlaySFX();
        _sfxDelayTimer?.Start();
    }

    void OnDelayTimerCompleted(Corvel.Timing.ITimer timer) => StopSFX();

    // ---- in the bowl ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, m_DippingController))
            return;
        // The patterns compare the enum type as well, so DIP_IN of eDippingState is not mistaken
        // for DIP_COMPLETED of eDippingEvent, though both have the value 5.
        if (argument is DippingController.eDippingState.DIP_IN)
            SetClippingShaderForDipping(true);
        else if (argument is DippingController.eDippingState.DIP_OUT)
            SetClippingShaderForDipping(false);
        else if (argument is DippingController.eDippingEvent.DRAG_SUCCESSFUL)
            m_BlockTouches = true;
        else if (argument is DippingController.eDippingEvent.BACK_TO_IDLE)
            m_BlockTouches = false;
        else if (argument is DippingController.eDippingEvent.DIP_SEQUENCE_COMPLETED)
        {
            m_BlockTouches = false;
            // A finger lifted while touches were blocked did not get to TouchPhaseEnded, so the
            // resting depth is set here too.
            ResetToolDepth();
        }
    }

    /// <summary>
    /// Call it with true and false in turn: a second true would record the clipping shader as the
    /// one to restore. The shaders are put back only if the number of renderers is still the same,
    /// since the saved ones are found by index.
    /// </summary>
    void SetClippingShaderForDipping(bool enableMask)
    {
        if (m_ToolVisual == null || Shaders.ByName(m_ClipShaderForDipping) is not { } clipping)
            return;
        var painters = m_ToolVisual.GetAllInChildren<Renderer>(true);
        if (enableMask)
        {
            // A renderer without a material still gets an entry, which keeps the indices in step.
            m_OriginalShaders = [.. painters.Select(p => p.OwnMaterial?.Shader ?? Shaders.Plain)];
            foreach (var painter in painters)
            {
                if (painter.OwnMaterial is not { } material)
                    continue;
                material.Shader = clipping;
                if (material.Has(s_bottom))
                    material.SetFloat(s_bottom, m_ClipMin);
                if (material.Has(s_top))
                    material.SetFloat(s_top, m_ClipMax);
            }
        }
        else if (painters.Count == m_OriginalShaders.Length)
            for (int i = 0; i < painters.Count; i++)
                painters[i].OwnMaterial?.Shader = m_OriginalShaders[i];
    }

    // ---- its load ----

    public virtual void RevealDippingLayer(Color color)
    {
        // The last load may have shrunk the layer, so size and level both start afresh.
        m_SpreadLayerAnchor.Live?.LocalScale = m_InitialSpreadScale;
        _currentSpreadLevel = 1;
        if (m_Bowl != null)
            _spreadContent?.Dip(m_Bowl);
    }

    public virtual void HideDippingLayer() => _spreadContent?.Hide();

    /// <summary>The last drop would be a dot in an empty spoon.</summary>
    static float WithoutSpeck(float size) => size < SmallestSpread ? 0 : size;

    public void DepleteSpread(float completionIncrement)
    {
        // With a speed of 2 and an increment of 0.1, the level goes from 1 to 0.8. A step may
        // overshoot, as from 0.1 to -0.1, so the test below takes zero or less as empty.
        _currentSpreadLevel -= m_DepletionSpeedAlpha * completionIncrement;
        if (_currentSpreadLevel <= 0)
        {
            HideDippingLayer();
            StopSFX();
            NotifyObservers(ToolSpreadDepleted);
        }
        _spreadContent?.UpdateContent(_currentSpreadLevel);
        if (m_SpreadLayerAnchor == null)
            return;
        float smaller = m_DepletionSpeedScale * completionIncrement;
        var size = m_SpreadLayerAnchor.LocalScale;
        // Each axis is cut off on its own: a scale of 0.25 by 0.5 less 0.2 gives 0.05 by 0.3, and
        // the 0.05 becomes 0. Negative results become 0 in the same way.
        m_SpreadLayerAnchor.LocalScale = new Vector3(WithoutSpeck(size.X - smaller), WithoutSpeck(size.Y - smaller), 1);
    }
}
