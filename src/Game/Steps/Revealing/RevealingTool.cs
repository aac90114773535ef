namespace Corvel.QZB;

/// <summary>Follows the finger over a canvas, sounds, and lends it its brush. The canvas below gets the same touch and paints.</summary>
public class RevealingTool : ApplianceTool, ITouchable
{
    const string Sound = "REVEALING";

    public SoundClip[] m_RandomSFX = [];
    public SoundClip? m_SFXStart;
    public SoundClip? m_SFXLoop;
    public SoundClip? m_SFXEnd;
    public TouchPriority m_TouchPriority = TouchPriority.Lowest;
    public bool m_SwallowsTouches;
    public bool m_DislayOnTouchOnly;
    public bool m_HandleMultiTouch = true;
    public float m_InLineBrushScale = 1;
    public float m_OutLineBrushScale = 1;
    public Texture? m_BrushTexture;
    public Transform? m_ToolVisual;
    protected TouchableComponent? m_TouchableComponent;
    protected bool m_PlayerIsDragging;
    protected bool m_SFXIsPlaying;

    const float HomeTime = 0.3f;

    readonly WayToFinger _wayToFinger = new();
    Vector3? _home;
    Vector3 _behind; // the finger, for a moment

    /// <summary>What it paints.</summary>
    public RevealingCanvas[] Canvas { protected get; set; } = [];

    /// <summary>To its place, as long as nobody touches it.</summary>
    protected Tween? WayHome { get; set; }

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchableComponent = new TouchableComponent(this, m_SwallowsTouches);
        m_TouchableComponent.RegisterTouchComponent(m_TouchPriority);
        m_TouchableComponent.TouchHandler.HandleMultipleTouch = m_HandleMultiTouch;
        m_TouchableComponent.TouchHandler.ShouldCancelPreviousTouches = true;
        m_TouchableComponent.TouchHandler.IsBeside = evt => RevealingCanvas.IsBeside(Canvas, evt); // it is where the canvas paints
        Show(!m_DislayOnTouchOnly);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BrushTexture = null;
        m_ToolVisual = null;
    }

    void Show(bool visible)
    {
        if (m_DislayOnTouchOnly && m_ToolVisual != null)
            m_ToolVisual.Owner.Active = visible;
    }

    public virtual void ComeTo(Vector3 place)
    {
        if (m_ToolVisual == null)
            return;
        _home = place;
        m_ToolVisual.Position = place.WithX(ScreenEdges.BeyondLeft);
        WayHome = Tweens
            .Move(m_ToolVisual, place, StepItemPositionner.ItemMovementVelocity)
            .BySpeed(StepItemPositionner.ItemMovementVelocity)
            .Ease(Ease.InOutQuad);
    }

    /// <summary>For one that is seen all the time: what it looks like now shrinks away.</summary>
    public SceneObject? LeaveLook() =>
        m_DislayOnTouchOnly || m_PlayerIsDragging || m_ToolVisual is not { IsDestroyed: false, Owner.ActiveInScene: true } picture
            ? null
            : Moves.LeaveLook(picture.Owner, [.. picture.GetAllInChildren<CorvelSprite>()]);

    /// <summary>From the hand that has brought it out of the tray.</summary>
    public void ComeFrom(SceneObject carried)
    {
        if (m_ToolVisual == null)
            return;
        WayHome?.Kill();
        m_ToolVisual.Position += (DishPlace.MiddleOf(carried) - DishPlace.MiddleOf(m_ToolVisual.Owner)).WithZ(0);
        GoHome();
    }

    public override void OnBeginHiding() => WayHome?.Kill();

    protected virtual void SetToolPosition(TouchEvent evt)
    {
        if (m_ToolVisual == null)
            return;
        var at = TouchPoints.Of(evt) + _behind;
        m_ToolVisual.Position = at.WithZ(m_ToolVisual.Position.Z);
    }

    /// <summary>A touch far from it does not make its picture jump.</summary>
    protected void MeetFinger(TouchEvent evt)
    {
        if (m_ToolVisual == null)
            return;
        var from = m_ToolVisual.Position;
        m_ToolVisual.Position -= _behind;
        LetGoOfFinger();
        SetToolPosition(evt);
        _wayToFinger.Begin((from - m_ToolVisual.Position).WithZ(0), this, ComeCloser);
        ComeCloser();
    }

    void ComeCloser()
    {
        m_ToolVisual.Live?.Position += _wayToFinger.Left - _behind;
        _behind = _wayToFinger.Left;
    }

    protected void LetGoOfFinger()
    {
        _wayToFinger.End();
        _behind = default;
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        WayHome?.Kill();
        Show(true);
        MeetFinger(evt);
        m_PlayerIsDragging = true;
        PlaySFX();
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt) => SetToolPosition(evt);

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        m_PlayerIsDragging = false;
        StopSFX();
        Show(false);
        if (!MarkedAsHiding && RevealingCanvas.IsBeside(Canvas, evt))
            GoHome();
    }

    /// <summary>Let go beside the dish it might lie behind the tray or the arrow.</summary>
    void GoHome()
    {
        if (m_ToolVisual == null || _home is not { } home)
            return;
        LetGoOfFinger();
        WayHome = Tweens.Move(m_ToolVisual, home, HomeTime).Ease(Ease.InOutQuad);
    }

    protected virtual void PlaySFX()
    {
        if (m_SFXIsPlaying || !m_PlayerIsDragging)
            return;
        m_SFXIsPlaying = true;
        this.StartLoop(Sound, m_SFXStart, m_SFXLoop, m_SFXEnd);
        if (m_RandomSFX.Length > 0)
            BakingAudioManager.Instance.PlayRandomSFX(m_RandomSFX, PlayNextSFX);
    }

    protected virtual void PlayNextSFX()
    {
        m_SFXIsPlaying = false;
        PlaySFX();
    }

    protected virtual void StopSFX()
    {
        m_SFXIsPlaying = false;
        this.StopLoop(Sound);
        if (m_RandomSFX.Length > 0)
            BakingAudioManager.Instance.StopRandomSFX();
    }
}
