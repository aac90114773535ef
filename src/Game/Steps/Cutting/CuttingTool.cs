namespace Corvel.QZB;

/// <summary>A knife on one straight cut. The finger decides only how far along the line it is, and never takes it back.</summary>
public class CuttingTool : ApplianceTool
{
    public enum eCuttingEvents
    {
        ToolTouchBegan,
        ToolMoved,
        ToolTouchEnded,
        AutoCompleting,
        TargetReached,
        CuttingStopped,
    }

    public const float SFX_RATIO_THRESHOLD = 0.2f;
    public const float AUTO_COMPLETE_SLICING_VELOCITY = 150;
    const string SlicingTag = "Slicing";
    const float BesideCut = 120;

    public BakingTouchableObject? m_TouchableObject;
    public List<SoundClip> m_RandomSFX = [];

    /// <summary>Soft food and bread have sounds of their own.</summary>
    [NotAuthored]
    public List<SoundClip> FoodSFX = [];

    public SoundClip? m_SlicingLoopSFX;
    public List<SoundClip> m_OrderedEndOfCutSFX = [];
    public bool m_UseSFXPerCut;
    public int m_SFXPerCut = 1;
    public float m_AutoCompleteRatio = 0.8f;
    public float m_AutoCompleteSlicingVelocity = AUTO_COMPLETE_SLICING_VELOCITY;
    public float m_BladeWidth;

    /// <summary>From its place, the middle of the blade, to its point.</summary>
    [Authored("_lengthToPoint")]
    public float LengthToPoint { get; private set; }

    protected bool m_IsPlayingSLicingSFX => this.IsLooping(SlicingTag);
    protected bool m_IsSlicing;
    protected bool m_IsAutoCompleting;
    protected float m_CurrentRatio;
    protected float m_DistanceToTarget;
    protected float m_CurrentTargetRatio;
    protected float m_SFXIterator = SFX_RATIO_THRESHOLD;
    protected Vector3 m_StartPosition;
    protected Vector3 m_TargetPosition;
    protected Vector3 m_ProjectedTargetPosition;
    protected Vector3 m_StartTouch;
    protected int m_SFXPlayCount;
    float _lengthOfCut;

    public float BladeWidth => m_BladeWidth;

    /// <summary>In the middle of a stroke the button that brings another knife has no effect. To be called with all that the knife tells.</summary>
    public void LockExchange(Collider? button, object? told)
    {
        if (told is eCuttingEvents what)
            button.Live?.Enabled = RestsAfter(what);
    }

    /// <summary>Its last move, and the finger that goes, may come after the stop.</summary>
    bool RestsAfter(eCuttingEvents what) =>
        what is eCuttingEvents.TargetReached or eCuttingEvents.CuttingStopped
        || !IsCutting && what is eCuttingEvents.ToolMoved or eCuttingEvents.ToolTouchEnded;

    /// <summary>On its way to where the finger asked for, or to the end by itself.</summary>
    public bool IsCutting => m_IsSlicing || m_IsAutoCompleting;

    protected Vector3 Finger => m_TouchableObject == null ? default : m_TouchableObject.LastTouchWorldPosition;

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchableObject.Live?.IsDraggable = false; // it keeps to its line
        if (m_UseSFXPerCut)
            m_SFXIterator = 1f / (m_SFXPerCut + 1);
        else
        {
            m_SFXPerCut = 1;
            m_SFXIterator = SFX_RATIO_THRESHOLD;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TouchableObject = null;
    }

    /// <param name="from">Where the cut begins, if the knife waits before it.</param>
    public virtual void StartSlicing(Transform target, Transform? from = null)
    {
        EnableAppliance(true);
        (m_StartPosition, m_TargetPosition) = (Transform.Position, target.Position);
        m_DistanceToTarget = ((Vector2)(m_TargetPosition - m_StartPosition)).Length;
        _lengthOfCut = ((Vector2)(m_TargetPosition - (from ?? Transform).Position)).Length;
        m_TouchableObject.Live?.Reach = m_DistanceToTarget + BesideCut;
        Reset();
    }

    public virtual void StopSlicing() => m_IsSlicing = false;

    public override void Reset()
    {
        base.Reset();
        m_IsSlicing = false;
        m_IsAutoCompleting = false;
        m_CurrentRatio = 0;
        m_CurrentTargetRatio = 0;
        m_SFXPlayCount = 0;
    }

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        m_TouchableObject.Live?.IsActive = enable;
    }

    /// <summary>Stays where it is, also in the middle of a stroke.</summary>
    public void Rest()
    {
        EnableAppliance(false);
        TouchManager.Present?.CancelTouches(Owner);
        Reset(); // a finger that goes may have let it finish the cut by itself
    }

    /// <summary>Lies where another one lay, which goes away; the first one at the place itself.</summary>
    public void TakePlaceOf(CuttingTool? old, SceneObject place)
    {
        var (parent, at, turn, isActive) =
            old == null
                ? (place, default, Quaternion.Identity, false)
                : (
                    old.Transform.Parent?.Owner ?? place,
                    old.Transform.LocalPosition,
                    old.Transform.LocalRotation,
                    old.m_TouchableObject is { IsActive: true }
                );
        Destroy(old.Live?.Owner);
        Owner.MoveUnder(parent);
        Transform.PlaceLocally(at, turn);
        m_TouchableObject.Live?.IsActive = isActive;
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, m_TouchableObject) || argument is not TouchableComponentState touch)
            return;
        if (touch == TouchableComponentState.TouchBegan)
            OnToolTouchBegan();
        else if (touch == TouchableComponentState.TouchMoved && !m_IsAutoCompleting)
            OnToolTouchMoved();
        else if (touch == TouchableComponentState.TouchEnded)
            OnToolTouchEnded();
    }

    protected virtual void OnToolTouchBegan()
    {
        m_StartTouch = Finger;
        m_ProjectedTargetPosition = (m_StartTouch + m_TargetPosition - Transform.Position) with { Z = 0 };
        NotifyObservers(eCuttingEvents.ToolTouchBegan);
    }

    protected virtual void OnToolTouchMoved()
    {
        if (IsMovingTowardsTarget(Finger))
            PlaySlicingSFX();
    }

    protected virtual void OnToolTouchEnded()
    {
        StopSlicingSFX();
        // the blade may still be on its way there
        float asked = m_CurrentTargetRatio * m_DistanceToTarget;
        if (asked >= m_AutoCompleteRatio * _lengthOfCut && m_CurrentRatio < 1 && !m_IsAutoCompleting)
            AutoCompleteCut();
        NotifyObservers(eCuttingEvents.ToolTouchEnded);
    }

    public bool IsMovingTowardsTarget(Vector3 position) =>
        Vector2.Dot((Vector2)(m_ProjectedTargetPosition - m_StartTouch), (Vector2)(position - m_StartTouch)) >= 0;

    /// <summary>Counts what the finger did along the cut, also while the blade is still behind; it only grows.</summary>
    protected virtual void SetTargetRatio(Vector3 touchPosition)
    {
        Vector2 way = (Vector2)(m_ProjectedTargetPosition - m_StartTouch);
        Vector2 done = (Vector2)(touchPosition - m_StartTouch);
        float left = way.Length;
        float progress = left > 0 ? Vector2.Dot(way, done) / left : done.Length;
        float ratio = m_DistanceToTarget > 0 ? Numbers.Clamp01(m_CurrentTargetRatio + progress / m_DistanceToTarget) : 1;
        m_CurrentTargetRatio = MathF.Max(m_CurrentTargetRatio, ratio);
        float part = left > 0 ? Numbers.Clamp01(progress / left) : 1;
        m_StartTouch = (m_StartTouch + (m_ProjectedTargetPosition - m_StartTouch) * part) with { Z = 0 };
        if (part >= 1)
            m_CurrentTargetRatio = 1;
        m_IsSlicing = m_CurrentTargetRatio > m_CurrentRatio;
    }

    // ---- the blade ----

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_IsAutoCompleting && !PauseManager.Instance.IsPaused)
            Advance(m_AutoCompleteSlicingVelocity);
    }

    protected void Advance(float velocity)
    {
        float ratio =
            m_DistanceToTarget > 0
                ? MathF.Min(m_CurrentRatio + velocity * Time.Delta / m_DistanceToTarget, m_CurrentTargetRatio)
                : m_CurrentTargetRatio;
        m_CurrentRatio = ratio;
        if (ratio == m_CurrentTargetRatio)
            OnToolReachedTargetRatio();
        MoveTowardsTarget(ratio);
    }

    /// <summary>Whoever already makes the next stroke has the knife when it is there.</summary>
    protected virtual void AutoCompleteCut()
    {
        m_TouchableObject.Live?.IsActive = false;
        m_IsSlicing = false;
        m_IsAutoCompleting = true;
        m_CurrentTargetRatio = 1;
    }

    protected virtual void OnToolReachedTargetRatio()
    {
        m_IsSlicing = false;
        NotifyObservers(eCuttingEvents.CuttingStopped);
    }

    protected virtual void MoveTowardsTarget(float ratio)
    {
        Transform.Position = m_StartPosition + (m_TargetPosition - m_StartPosition) * Numbers.Clamp01(ratio);
        m_CurrentRatio = ratio;
        OnToolMoved();
        if (ratio != 1)
            NotifyObservers(eCuttingEvents.ToolMoved);
        else
        {
            m_IsSlicing = m_IsAutoCompleting = false;
            NotifyObservers(eCuttingEvents.TargetReached);
            if (m_OrderedEndOfCutSFX.Count > 0)
                AudioManager.Instance?.PlaySFX(m_OrderedEndOfCutSFX[Math.Min(m_SFXPlayCount++, m_OrderedEndOfCutSFX.Count - 1)]);
        }
        var sounds = FoodSFX.Count > 0 ? FoodSFX : m_RandomSFX;
        if (
            ratio <= m_SFXIterator * (m_SFXPlayCount + 1)
            || m_SFXPlayCount == m_SFXPerCut
            || sounds.Count == 0
            || sounds[Random.Range(0, sounds.Count)] is not { } sound
        )
            return;
        AudioManager.Instance?.PlaySFX(sound);
        m_SFXPlayCount++;
    }

    protected virtual void OnToolMoved() { }

    protected virtual void PlaySlicingSFX() => this.StartLoop(SlicingTag, m_SlicingLoopSFX);

    protected virtual void StopSlicingSFX() => this.StopLoop(SlicingTag);
}
