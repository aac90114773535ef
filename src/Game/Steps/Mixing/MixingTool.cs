/*
 * Measures stirring as the angle the grip travels around a focal point, and tells observers how
 * far it has come. A touch that moves runs through Stir, which keeps the grip within the mixture
 * and hands the turn to Mix; that adds to the total, drives the mixture and tilts the grip.
 * AddTotalAngle reports completion and, where enabled, the explosion. The controller must supply
 * the mixture, then the focal point, and enable the tool before it can be stirred. Each late frame
 * ApplyShader hides the part of the tool below the fade anchor.
 */
using Corvel.Configurations;
using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>Stirs: what counts is how far it has been led around the middle of the mixture.</summary>
public class MixingTool : ApplianceTool
{
    /// <summary>
    /// Negated where it is used: the grip leans to +20 degrees at the right edge and to -20 at the
    /// left.
    /// </summary>
    public const float MAX_TILTING_ANGLE = -20;
    /// <summary>
    /// Mix raises the mixture's size to at least this, then takes MAX_MIXING_MOVEMENT_THRESHOLD
    /// off. A size of 50 gives 100 - 60 = 40, a size of 220 gives 160, so the reach set there is
    /// never below 40.
    /// </summary>
    public const float MIN_MIXING_MOVEMENT_THRESHOLD = 100;
    public const float MAX_MIXING_MOVEMENT_THRESHOLD = 60;
    const float SamePlace = 1e-5f;
    const float RestsAfter = 0.1f;
    /// <summary>
    /// Lower limit for the mixture's spread when it scales the ellipse, so a small heap still
    /// leaves the tool 40 percent of its room.
    /// </summary>
    const float LeastRoom = 0.4f;
    static readonly int s_bottom = Shaders.Property("_PositionMin");
    static readonly int s_top = Shaders.Property("_PositionMax");
    static readonly int s_fade = Shaders.Property("_FadeDistance");

    public Vector3 m_MixingOffset;
    public float m_OffSetFromBorder;
    public bool m_UseEllipticalMovement;
    public Vector2 m_EllipticalRadii;
    public float m_AssetFadeDistance;
    public bool m_UseFading = true;
    public BakingTouchableObject? m_TouchableObject;
    public CorvelSprite? m_ToolSprite;
    public Transform? m_ToolComponentToFade;
    public Transform? m_FadingStartAnchor;
    public SoundClip? m_MixingStartSFX;
    public SoundClip? m_MixingMoveSFX;
    public HintAnimation? m_HintAnimation;

    [Authored]
    Hint? _touchHint;

    protected Shader? m_MixtureShaderClipping;
    protected ScalableMixture? m_Mixture;
    protected Transform? _dragFocalPoint;
    ScalableMixture? _underTool; // unless it is led around something else
    protected Transform? m_AssetFadeAnchor;
    protected bool m_ExplosionOnFail;
    protected bool m_IsExploding;
    /// <summary>
    /// When false, movement adds no angle in Stir and the hand counts as moving all the time.
    /// </summary>
    protected bool m_MixOnMovement = true;
    protected bool m_Tilt = true;
    protected bool m_IsInsideBowl;
    protected float m_TotalAngle;
    /// <summary>
    /// Five full turns by default; the configuration can replace it in OnWake.
    /// </summary>
    protected float m_DegreesAmountCompletion = 1800;
    /// <summary>
    /// Counted on top of completion: with the defaults the explosion comes at 1800 + 2160 = 3960
    /// degrees.
    /// </summary>
    protected float m_ExtraDegreesForExplosion = 2160;
    protected float m_LastAngle;
    protected float m_MaxMixingDistance;
    Vector2 _heardAt;
    /// <summary>
    /// Negative infinity makes the time since the last movement infinite, so the hand counts as
    /// resting until it first moves.
    /// </summary>
    float _movedAt = float.NegativeInfinity;
    readonly List<Renderer> _painters = [];

    protected virtual string ExtraAngleKey => "ManualMixingExtraAngleForExplosion";

    /// <summary>A finger that rests does not stir.</summary>
    public bool IsHandMoving => !m_MixOnMovement || Time.Now - _movedAt < RestsAfter;

    /// <summary>
    /// 900 of 1800 degrees give 0.5. Past completion it stays at 1, while TotalAngle keeps growing
    /// towards the explosion.
    /// </summary>
    public float MixedRatio => Numbers.Clamp01(m_TotalAngle / m_DegreesAmountCompletion);
    public float DegreesAmountCompletion
    {
        get => m_DegreesAmountCompletion;
        set => m_DegreesAmountCompletion = value;
    }
    public float TotalAngle => m_TotalAngle;
    public float ExtraDegreesForExplosion => m_ExtraDegreesForExplosion;
    public ScalableMixture? ScalableMixture
    {
        get => m_Mixture;
        set => m_Mixture = value;
    }
    public Transform? FocalPoint
    {
        set
        {
            _dragFocalPoint = value;
            // Stays null when the focal point has no mixture among its parents; StayInside then
            // uses the ellipse at full size.
            _underTool = value?.Owner.GetInParents<ScalableMixture>(true);
            // Reads m_Mixture, so ScalableMixture has to be set before FocalPoint. This first
            // reach lasts until Mix works out its own.
            if (value != null && m_Mixture != null)
                m_MaxMixingDistance = m_Mixture.GetHighestVolumeSize();
        }
    }
    public Transform? AssetFadeAnchor
    {
        set => m_AssetFadeAnchor = value;
    }
    public bool IsInsideBowl
    {
        get => m_IsInsideBowl;
        set => m_IsInsideBowl = value;
    }
    public bool ExplosionOnFail
    {
        get => m_ExplosionOnFail;
        set => m_ExplosionOnFail = value;
    }
    protected Transform Grip => m_TouchableObject == null ? Transform : m_TouchableObject.Transform;

    protected override void OnWake()
    {
        // The handle takes no touches until EnableAppliance(true), which the controller calls once
        // the tool has arrived in the mixture.
        m_TouchableObject.Live?.IsActive = false;
        m_MixtureShaderClipping = Shaders.ByName("Corvel Studios/Generic Clip Height Fade");
        if (m_ToolComponentToFade == null)
            m_ToolComponentToFade = Transform;
        if (ConfigurationManager.Present is not { } configured)
            return;
        m_DegreesAmountCompletion = configured.GetFloatValue("MixingCompletionAngle", m_DegreesAmountCompletion);
        m_ExtraDegreesForExplosion = configured.GetFloatValue(ExtraAngleKey, m_ExtraDegreesForExplosion);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchableObject.Live?.RegisterObserver(this);
        m_HintAnimation.Live?.ShowWhile(IsHandAwaited);
        _touchHint.Live?.ShowWhile(IsHandAwaited);
    }

    /// <summary>
    /// The hints show while the handle can be touched and the mixture is not yet done.
    /// </summary>
    bool IsHandAwaited() => m_TouchableObject is { IsDestroyed: false, CanBeTouched: true } && MixedRatio < 1;

    protected override void OnLateFrame()
    {
        if (!PauseManager.Instance.IsPaused && m_AssetFadeAnchor != null)
            ApplyShader();
    }

    /// <summary>What is under the surface cannot be seen.</summary>
    protected virtual void ApplyShader()
    {
        if (!m_UseFading || m_MixtureShaderClipping is null || m_ToolComponentToFade == null)
            return;
        // One list is reused from frame to frame, so it is emptied before the renderers are
        // collected anew.
        _painters.Clear();
        m_ToolComponentToFade.Owner.GetAllInChildren(_painters);
        foreach (var painter in _painters)
        {
            if (painter.OwnMaterial is not { } material)
                continue;
            if (!ReferenceEquals(material.Shader, m_MixtureShaderClipping))
                material.Shader = m_MixtureShaderClipping;
            // The fade starts at the height of the anchor, which the controller keeps at the
            // mixture's surface, and runs up to the top of each renderer.
            material.SetFloat(s_bottom, m_AssetFadeAnchor!.Position.Y);
            material.SetFloat(s_top, painter.Bounds.Max.Y);
            material.SetFloat(s_fade, m_AssetFadeDistance);
        }
    }

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        m_TouchableObject.Live?.IsActive = enable;
    }

    public override void OnStepChange()
    {
        TouchManager.Instance.CancelTouches(Owner);
        // The controller answers MixingExit by lifting the tool out, or by stopping its glide if
        // it is not inside the bowl.
        NotifyObservers(MixingToolController.eMixingEvent.MixingExit);
    }

    /// <summary>
    /// Becomes true again when the controller has finished lifting the tool out.
    /// </summary>
    public override bool IsReadyToExit() => !m_IsInsideBowl;

    public override void Reset()
    {
        base.Reset();
        m_TotalAngle = 0;
        m_IsExploding = false;
    }

    public virtual Vector3 ToolBottomPosition()
    {
        if (m_ToolSprite?.MeshRenderer is not { } painter)
            return Transform.Position;
        var bounds = painter.Bounds;
        return bounds.Center.WithY(bounds.Min.Y);
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not BakingTouchableObject || argument is not TouchableComponentState touch)
            return;
        if (touch == TouchableComponentState.TouchBegan)
            OnToolTouchBegan();
        else if (touch == TouchableComponentState.TouchMoved)
            OnToolTouchMoved();
        else if (touch == TouchableComponentState.TouchEnded)
            OnToolTouchEnded();
    }

    /// <summary>
    /// Degrees from -180 to 180, with 0 pointing right and 90 up. On the focal point itself, or
    /// without one, there is no direction and the angle is 0.
    /// </summary>
    protected virtual float GetAngle(Vector3 toolPosition) =>
        GetDirection(toolPosition) is var way && way == default ? 0 : MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees;

    protected virtual Vector3 GetDirection(Vector3 toolPosition)
    {
        if (_dragFocalPoint == null)
            return default;
        var way = toolPosition - _dragFocalPoint.Position;
        return way.Length <= SamePlace ? default : way / way.Length;
    }

    static void Silence(SoundClip? clip)
    {
        if (clip != null)
            AudioManager.Instance?.StopSFX(clip);
    }

    protected virtual void OnToolTouchBegan()
    {
        // Taken afresh at each touch, so that the first movement is not measured from where the
        // last touch ended.
        m_LastAngle = GetAngle(Grip.Position);
        AudioManager.Instance?.PlaySFXUnlessHeard(m_MixingStartSFX);
        NotifyObservers(MixingToolController.eMixingEvent.MixingBegan);
    }

    protected virtual void OnToolTouchMoved() => Stir(m_MixingMoveSFX);

    protected void Stir(SoundClip? sound)
    {
        var finger = (Vector2)(m_TouchableObject?.LastTouchWorldPosition ?? default);
        // Small shifts add up, since the remembered place changes only when the threshold is
        // reached: of three steps of 0.4 in one direction, the third is 1.2 away and counts as
        // movement.
        if ((finger - _heardAt).Length >= 1)
            (_heardAt, _movedAt) = (finger, Time.Now);
        float angle = GetAngle(Grip.Position);
        // Atan2 jumps from 180 to -180 on the left side, so the turn is taken with DeltaAngle and
        // not by plain subtraction.
        float turned = Numbers.DeltaAngle(m_LastAngle, angle);
        StayInside(angle);
        if (angle != m_LastAngle)
            AudioManager.Instance?.PlaySFXUnlessHeard(sound);
        m_LastAngle = angle;
        if (m_MixOnMovement)
            OnMixing(turned, m_TouchableObject?.DeltaTime ?? 0);
        // Sent after the angle was added, so observers read the new ratio. It goes out even if the
        // grip has not turned.
        NotifyObservers(MixingToolController.eMixingEvent.Mixing);
    }

    void StayInside(float angle)
    {
        if (_dragFocalPoint == null)
            return;
        var centre = _dragFocalPoint.Position.WithZ(Transform.Position.Z);
        // On the elliptical path the plain distance serves merely as the fallback for an ellipse
        // without extent; m_OffSetFromBorder shrinks the circular path.
        float radius = m_UseEllipticalMovement
            ? CalculatedEllipticalMovement(centre, m_MaxMixingDistance - m_OffSetFromBorder)
                * MathF.Max(LeastRoom, _underTool.Live?.Spread() ?? 1)
            : m_MaxMixingDistance - m_OffSetFromBorder;
        if (Vector3.Distance(centre, Grip.Position) <= radius)
            return;
        float radians = angle * Numbers.ToRadians;
        // The grip is pulled back along the ray it is already on, so its angle, and with it the
        // counted turn, does not change.
        Grip.Position = centre + new Vector3(MathF.Cos(radians), MathF.Sin(radians)) * radius;
    }

    /// <summary>From the middle to the rim of the ellipse, towards the tool.</summary>
    protected float CalculatedEllipticalMovement(Vector3 centre, float inOutMaxDistance)
    {
        float rx = m_EllipticalRadii.X;
        float ry = m_EllipticalRadii.Y;
        var way = Grip.Position - centre;
        float angle = MathF.Atan2(way.Y, way.X);
        // Polar form of an ellipse: rx * ry / sqrt((ry cos)² + (rx sin)²). With radii 200 and 100,
        // a grip straight to the right gets 200 * 100 / 100 = 200, one straight above gets 200 *
        // 100 / 200 = 100.
        float across = ry * MathF.Cos(angle);
        float up = rx * MathF.Sin(angle);
        float length = MathF.Sqrt(across * across + up * up);
        return length == 0 ? inOutMaxDistance : rx * ry / length;
    }

    protected virtual void OnMixing(float deltaAngle, float deltaTime) => Mix(deltaAngle, deltaTime);

    protected void Mix(float deltaAngle, float deltaTime)
    {
        // Both directions count: 30 degrees forward and 30 back make 60.
        AddTotalAngle(MathF.Abs(deltaAngle));
        if (m_Mixture == null)
            return;
        // The first value is the speed in degrees per unit of time, signed by direction; it is 0
        // when no time has passed, which avoids a division by zero.
        m_Mixture.Mix(deltaTime > 0 ? deltaAngle / deltaTime : 0, deltaAngle, MixedRatio);
        m_MaxMixingDistance = MathF.Max(m_Mixture.GetHighestVolumeSize(), MIN_MIXING_MOVEMENT_THRESHOLD) - MAX_MIXING_MOVEMENT_THRESHOLD;
        StayInside(GetAngle(Grip.Position)); // it may have become smaller
        if (!m_Tilt || _dragFocalPoint == null || m_MaxMixingDistance <= 0)
            return;
        // The lean follows the sideways distance: 50 to the right with a reach of 100 gives 20 *
        // 0.5 = 10 degrees.
        Grip.LocalAngle = -MAX_TILTING_ANGLE * Numbers.Clamp((Grip.Position.X - _dragFocalPoint.Position.X) / m_MaxMixingDistance, -1, 1);
    }

    protected virtual void AddTotalAngle(float angle)
    {
        m_TotalAngle += MathF.Max(0, angle);
        // Tested before completion, because a total this high satisfies both conditions. Without
        // m_ExplosionOnFail the tool goes on reporting MixingFinished however long it is stirred.
        if (m_ExplosionOnFail && m_TotalAngle >= m_DegreesAmountCompletion + m_ExtraDegreesForExplosion)
        {
            if (m_IsExploding)
                return;
            // Set before observers are told and touches cancelled, so a touch ending from here on
            // sends no MixingEnd and the step does not move on.
            m_IsExploding = true;
            NotifyObservers(MixingToolController.eMixingEvent.MixingExplosion);
            TouchManager.Instance.CancelTouches(Owner);
            m_TouchableObject.Live?.IsActive = false;
        }
        else if (m_TotalAngle >= m_DegreesAmountCompletion)
            NotifyObservers(MixingToolController.eMixingEvent.MixingFinished);
    }

    protected virtual void OnToolTouchEnded()
    {
        if (MixedRatio < 1)
            NotifyObservers(MixingToolController.eMixingEvent.MixingStopped);
        else if (m_TouchableObject != null)
            m_TouchableObject.IsActive = false;
        Silence(m_MixingStartSFX);
        Silence(m_MixingMoveSFX);
        // For the controller, a MixingEnd at full ratio means the step may be left. An explosion
        // also has a full ratio, so it has to be held back here.
        if (!m_IsExploding)
            NotifyObservers(MixingToolController.eMixingEvent.MixingEnd);
    }
}
