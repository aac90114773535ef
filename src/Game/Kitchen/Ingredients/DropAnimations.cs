/*
 * Moves ingredients into the bowl, frame by frame or with tweens for the ice cream, and reports
 * their arrival. In the spoon family OnAddAnimationStarted fixes start, target and duration in
 * that order, and OnFrame calls UpdateDrop while m_IsDropping is set. Advance, Fade and Arrive
 * work from the one clock m_CurrentTime, and Arrive leads to OnTargetReached, where the egg hands
 * over to EggSlideAnimation. IngredientDropAnimation runs its fall from the ADDING state instead,
 * and PowderAnimation counts timed puffs.
 */
using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>A spoonful falls into the bowl and fades there.</summary>
public class SpoonAnimation : GenericDropIngredientAnimation
{
    public SoundClip[] m_RandomDropSFX = [];
    public SoundClip[] m_OrderedDropSFX = [];
    public float m_DropSpeed = 700;
    /// <summary>
    /// A share of the fall from 0 to 1, after which fading begins; 1 or more turns fading off.
    /// </summary>
    public float m_FadeDropPourcentage = 0.8f;
    public float m_DropOffset;
    /// <summary>
    /// The share of the drop time at which arrival is reported; 1 means on landing.
    /// </summary>
    public float m_PreStartTime = 1;
    public SceneObject? m_Asset;
    public InterpolationEaseInOutType m_FadeType = InterpolationEaseInOutType.Expo;
    protected Vector3 m_TargetPosition;
    protected Vector3 m_StartDropPosition;
    protected float m_CurrentTime;
    protected float m_DropTime;
    protected readonly List<CorvelSprite> m_Sprites = [];
    protected bool m_IsDropping;
    protected short m_CurrentDropOrder;
    bool _hasArrived;

    public Vector3 TargetPosition
    {
        get => m_TargetPosition;
        set => m_TargetPosition = value;
    }
    public float DropTime => m_DropTime;
    /// <summary>
    /// Signed height still to cover from the start, negative when the target lies below; valid only
    /// once start and target are set.
    /// </summary>
    protected float Fall => m_TargetPosition.Y + m_DropOffset - m_StartDropPosition.Y;

    protected override void OnAddAnimationStarted()
    {
        if (m_AddAnimationName.Length > 0)
            PlayAnimationClip(m_AddAnimationName);
        // Without an asset the clip still plays, but nothing drops and no drop sound is heard.
        if (m_Asset == null)
            return;
        m_StartDropPosition = m_Asset.Transform.Position;
        // A target set from outside or left from an earlier drop is kept; only the default value
        // is worked out anew.
        if (m_TargetPosition == default)
            SetTargetPosition();
        // After start and target, since the duration comes from the distance between them.
        SetDroppingTime();
        m_Sprites.Clear();
        m_Asset.GetAllInChildren(m_Sprites, true);
        m_IsDropping = true;
        _hasArrived = false;
        PlayRandom(m_RandomDropSFX);
        // Each drop takes the next clip and the last one repeats, so three clips play 0, 1, 2, 2.
        if (m_OrderedDropSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_OrderedDropSFX[Math.Min(m_CurrentDropOrder++, m_OrderedDropSFX.Length - 1)]);
    }

    protected virtual void SetTargetPosition() => m_TargetPosition = BottomOfBowl;

    protected virtual void SetDroppingTime()
    {
        m_CurrentTime = 0;
        // A fall of 350 units at speed 700 takes 0.5 seconds.
        m_DropTime = MathF.Abs(Fall) / m_DropSpeed;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_IsDropping && !PauseManager.Instance.IsPaused)
            UpdateDrop();
    }

    /// <summary>
    /// Moves the clock as well as reading it, so it must be called just once per frame.
    /// </summary>
    protected float Advance(InterpolationEaseInOutType ease)
    {
        m_CurrentTime += Time.Delta;
        // With no distance to fall the drop counts as finished at once; otherwise the time is held
        // at the end of the drop.
        return m_DropTime <= 0
            ? 1
            : InterpolationAnimation.GetInterpolationRatio(0, m_DropTime, MathF.Min(m_CurrentTime, m_DropTime), ease);
    }

    protected void Fade(float ratio)
    {
        // The second test also keeps the division below from dividing by zero.
        if (ratio < m_FadeDropPourcentage || m_FadeDropPourcentage >= 1)
            return;
        // Starting at 0.8, a ratio of 0.9 gives 1 - 0.1 / 0.2 = 0.5, and a ratio of 1 gives 0.
        float part = Numbers.Clamp01(1 - (ratio - m_FadeDropPourcentage) / (1 - m_FadeDropPourcentage));
        foreach (var sprite in m_Sprites)
            sprite.Color = sprite.Color.WithAlpha(sprite.Color.A * part);
    }

    protected virtual void UpdateDrop()
    {
        float ratio = Advance(m_FadeType);
        // Only the height changes: X stays at the start, and depth is whatever the asset has now.
        m_Asset!.Transform.Position = new Vector3(
            m_StartDropPosition.X,
            m_StartDropPosition.Y + Numbers.Clamp01(ratio) * Fall,
            m_Asset.Transform.Position.Z
        );
        Fade(ratio);
        Arrive(m_PreStartTime);
    }

    /// <summary>
    /// Reports once per drop, though it is called every frame; with a share of 0.5 and a drop of
    /// 0.6 seconds it fires from 0.3 seconds on.
    /// </summary>
    protected void Arrive(float share)
    {
        if (_hasArrived || m_CurrentTime < m_DropTime * share)
            return;
        _hasArrived = true;
        OnTargetReached();
    }

    /// <summary>
    /// The callback named for the start is raised here, so listeners react to the arrival and not
    /// to the first frame of the fall.
    /// </summary>
    protected virtual void OnTargetReached() => m_OnAddAnimationStarted?.Invoke();

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        // Landing alone does not end the updates of a plain spoon; this does, before the asset is
        // hidden.
        m_IsDropping = false;
        m_Asset.Live?.Active = false;
        IsAddingCompleted = true;
    }
}

/// <summary>The flour slides aside and turns as it falls.</summary>
public class FlourSpoonAnimation : SpoonAnimation
{
    public float m_XMovementPercentage = 0.25f;
    public float m_RotationStartPercentage = 0.18f;
    public float m_RotationEndPercentage = 0.28f;
    public float m_RotationAmount = 45;

    protected override void UpdateDrop()
    {
        float ratio = Advance(m_FadeType);
        var falling = m_Asset!.Transform;
        // The sideways way is done early: at the default 0.25, a ratio of 0.125 is halfway across
        // and anything past 0.25 is all the way.
        falling.Position = new Vector3(
            m_StartDropPosition.X + Numbers.Clamp01(ratio / m_XMovementPercentage) * (m_TargetPosition.X - m_StartDropPosition.X),
            m_StartDropPosition.Y + Numbers.Clamp01(ratio) * Fall,
            falling.Position.Z
        );
        // Turns only inside this window: with the defaults, a ratio of 0.23 is halfway and gives
        // 22.5 degrees. Outside it the angle is not touched.
        if (ratio >= m_RotationStartPercentage && ratio <= m_RotationEndPercentage)
            falling.LocalEuler = new Vector3(
                0,
                0,
                (ratio - m_RotationStartPercentage) / (m_RotationEndPercentage - m_RotationStartPercentage) * m_RotationAmount
            );
        Fade(ratio);
        Arrive(m_PreStartTime);
    }
}

/// <summary>What was in the egg stretches as it falls, spreads, and slides a little.</summary>
public class EggAnimation : SpoonAnimation
{
    public EggSlideAnimation? m_EggSlideAnimation;
    public Vector3 m_EggContentMaxScaling = Vector3.One;
    protected Vector3 m_InitialLocalScale = Vector3.One;

    /// <summary>
    /// Straight below the start, since the egg falls without moving sideways.
    /// </summary>
    Vector3 Landing => new(m_StartDropPosition.X, m_TargetPosition.Y, m_TargetPosition.Z);

    protected override void OnWake()
    {
        base.OnWake();
        // Taken on waking, before a fall has stretched the asset, so that each fall starts from
        // the same scale.
        if (m_Asset != null)
            m_InitialLocalScale = m_Asset.Transform.LocalScale;
    }

    protected override void SetTargetPosition()
    {
        base.SetTargetPosition();
        // Needs the start position, which the base sets before it calls this; it picks the slide's
        // end, which SetDroppingTime then measures.
        m_EggSlideAnimation.Live?.SetTargetPosition(Landing, m_DropOffset);
    }

    protected override void SetDroppingTime()
    {
        base.SetDroppingTime();
        m_EggSlideAnimation.Live?.SetSlidingTime(Landing);
    }

    protected override void UpdateDrop()
    {
        float ratio = Numbers.Clamp01(Advance(InterpolationEaseInOutType.Expo));
        var content = m_Asset!.Transform;
        content.Position = new Vector3(m_StartDropPosition.X, m_StartDropPosition.Y + ratio * Fall, content.Position.Z);
        Vector3 from = m_InitialLocalScale;
        Vector3 to = m_EggContentMaxScaling;
        // Height stretches in the first half and width in the second: at ratio 0.25 the height
        // factor is 0.5, at 0.5 it is 1 while the width factor is 0, and at 0.75 the width factor
        // is 0.5.
        content.LocalScale = new Vector3(Numbers.Lerp(from.X, to.X, (ratio - 0.5f) * 2), Numbers.Lerp(from.Y, to.Y, ratio * 2), from.Z);
        // With a slide the egg must stay visible, and the slide thins the white itself.
        if (m_EggSlideAnimation == null)
            Fade(ratio);
        // Ignores m_PreStartTime, because the slide starts from the landing place.
        Arrive(1);
    }

    protected override void OnTargetReached()
    {
        // Stops the fall from writing position and scale any more, so that the slide can take
        // over.
        m_IsDropping = false;
        m_EggSlideAnimation.Live?.IsSliding = true;
        base.OnTargetReached();
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        // The base hides the asset, but the egg is to stay in the bowl.
        m_Asset.Live?.Active = true;
        // Until this is given the slide moves without changing its scale.
        m_EggSlideAnimation.Live?.SetInitialLocalScale(m_EggContentMaxScaling);
    }
}

/// <summary>
/// Call SetTargetPosition, then SetSlidingTime, then set IsSliding; it clears itself at the end.
/// </summary>
public class EggSlideAnimation : Component
{
    protected readonly float RANDOM_RADIUS = 100;
    protected readonly float MAX_ROTATION = 10;
    protected readonly float MIN_ASSET_ALPHA = 0.15f;
    const float LeastDrop = 10;
    const float Near = 1;

    public float m_SlideSpeed = 200;
    public Renderer? m_White;
    public Vector3 m_TargetLocalScale = Vector3.One;
    protected float m_Ratio;
    protected float m_DropOffset;
    protected float m_RotationTarget;
    protected float m_CurrentSlidingTime;
    protected float m_SlideTime;
    protected Vector3 m_StartPosition;
    protected Vector3 m_SlideTarget;
    protected Vector3 m_InitialRotation;
    protected Vector3 m_InitialLocalScale;
    protected bool m_InitialLocalScaleSet;

    public bool IsSliding { get; set; }

    protected override void OnWake() => m_InitialRotation = Transform.Euler;

    public virtual void SetTargetPosition(Vector3 startPosition, float dropOffset)
    {
        m_DropOffset = dropOffset;
        // Up to 100 to either side and 10 to 100 down, so the slide has a length of at least 10.
        m_SlideTarget = startPosition + new Vector3(Random.Range(-RANDOM_RADIUS, RANDOM_RADIUS), Random.Range(-RANDOM_RADIUS, -LeastDrop));
        // Always turns the same way, by 10 to 20 degrees beyond the angle it woke with.
        m_RotationTarget = m_InitialRotation.Z + Random.Range(MAX_ROTATION, 2 * MAX_ROTATION);
    }

    public virtual void SetSlidingTime(Vector3 startPosition)
    {
        m_StartPosition = startPosition;
        m_CurrentSlidingTime = 0;
        // Distances run from 10 to about 141, so at speed 200 the slide lasts between 0.05 and
        // 0.71 seconds.
        m_SlideTime = Vector3.Distance(startPosition, m_SlideTarget) / m_SlideSpeed;
    }

    public virtual void SetInitialLocalScale(Vector3 scale)
    {
        m_InitialLocalScale = scale;
        m_InitialLocalScaleSet = true;
    }

    protected override void OnFrame()
    {
        if (!IsSliding)
            return;
        // Must run before the scaling, which reads m_Ratio; the frame that ends the slide still
        // gets its scale.
        UpdateSliding();
        UpdateScaling();
    }

    protected virtual void UpdateSliding()
    {
        m_CurrentSlidingTime += Time.Delta;
        m_Ratio =
            m_SlideTime <= 0
                ? 1
                : InterpolationAnimation.GetInterpolationRatio(
                    0,
                    m_SlideTime,
                    MathF.Min(m_CurrentSlidingTime, m_SlideTime),
                    InterpolationEaseInOutType.QuadEaseOut
                );
        float r = Numbers.Clamp01(m_Ratio);
        // The drop offset is not part of start or target, so it is added here and again in the
        // check for the end.
        Transform.Position = new Vector3(
            Numbers.Lerp(m_StartPosition.X, m_SlideTarget.X, r),
            Numbers.Lerp(m_StartPosition.Y, m_SlideTarget.Y, r) + m_DropOffset,
            Transform.Position.Z
        );
        Transform.Euler = Transform.Euler.WithZ(Numbers.Lerp(m_InitialRotation.Z, m_RotationTarget, r));
        // Falls from 1 to 0.15 over the slide, 0.575 halfway.
        if (m_White != null && m_White.OwnMaterial is { } white)
            white.Color = white.Color.WithAlpha(Numbers.Lerp(1, MIN_ASSET_ALPHA, r));
        if (
            m_CurrentSlidingTime >= m_SlideTime
            && Vector2.Distance(Transform.Position, m_SlideTarget + new Vector3(0, m_DropOffset)) < Near
        )
            OnSlideTargetReached();
    }

    protected virtual void UpdateScaling()
    {
        if (m_InitialLocalScaleSet)
            Transform.LocalScale = Vector3.Lerp(m_InitialLocalScale, m_TargetLocalScale, Numbers.Clamp01(m_Ratio));
    }

    protected virtual void OnSlideTargetReached() => IsSliding = false;
}

/// <summary>Scoops, one after the other.</summary>
public class IceCreamSpoonAnimation : GenericDropIngredientAnimation
{
    [Authored]
    float _delayBetweenAssetAnimations = 0.5f;

    [Authored]
    float _dropDuration = 1;

    [Authored]
    float _extraSpinAmount = 360;

    [Authored]
    List<SceneObject> _assets = [];

    [Authored]
    List<Transform> _assetTransforms = [];

    [Authored]
    Vector3 _targetPositionOffset;

    [Authored]
    SoundClip? _iceCreamFallBegin;

    Vector3 _targetPosition;
    bool _isAnimationCompleted;

    protected override void OnAddAnimationStarted()
    {
        if (m_AddAnimationName.Length > 0)
            PlayAnimationClip(m_AddAnimationName);
        if (_targetPosition == default)
            _targetPosition = BottomOfBowl + _targetPositionOffset;
        for (int i = 0; i < _assets.Count; i++)
        {
            // The callback needs a copy, because the loop variable is shared and would hold the
            // final count by then.
            int index = i;
            var scoop = _assets[i].Transform;
            scoop.Owner.MoveUnder(Owner);
            // A scoop without a place of its own goes to the common target with no extra angle.
            var place = i < _assetTransforms.Count ? _assetTransforms[i] : null;
            Tweens
                .Move(scoop, _targetPosition + (place?.LocalPosition ?? default), _dropDuration)
                .Ease(Ease.Linear)
                .Delay(i * _delayBetweenAssetAnimations)
                .With(scoop)
                .Done(() => Arrived(index));
            Tweens
                .TurnLocally(scoop, (place?.LocalEuler ?? default) + new Vector3(0, 0, _extraSpinAmount), _dropDuration, true)
                .Ease(Ease.Linear)
                .Delay(i * _delayBetweenAssetAnimations)
                .With(scoop);
        }
        if (_iceCreamFallBegin != null)
            AudioManager.Instance?.PlaySFX(_iceCreamFallBegin);
    }

    void Arrived(int index)
    {
        // The first scoop reports the arrival, the last one lets the next animation start.
        _isAnimationCompleted |= index == _assets.Count - 1;
        if (index == 0)
            m_OnAddAnimationStarted?.Invoke();
    }

    public override void StartNextAnimation()
    {
        // Requests made before the last scoop has landed are dropped, not kept for later.
        if (_isAnimationCompleted)
            base.StartNextAnimation();
    }
}

/// <summary>The thing itself falls in.</summary>
public class IngredientDropAnimation : IngredientAnimation
{
    public float m_DropSpeed = 700;
    public float m_FadeDropPourcentage = 0.8f;
    public float m_DropOffset;
    protected float m_DropTime;
    protected float m_CurrentTime;
    protected Vector3 m_TargetPosition;
    protected Vector3 m_StartDropPosition;
    protected readonly List<CorvelSprite> m_Sprites = [];

    /// <summary>
    /// There is no spoon to bring in, so it goes straight to adding.
    /// </summary>
    public override void StartAnimation() => UpdateToNextState(eAddIngredientState.ADDING);

    protected override void OnAddAnimationStarted()
    {
        m_TargetPosition = BottomOfBowl;
        m_StartDropPosition = Transform.Position;
        m_CurrentTime = 0;
        m_DropTime = MathF.Abs(m_TargetPosition.Y + m_DropOffset - m_StartDropPosition.Y) / m_DropSpeed;
        Owner.GetAllInChildren(m_Sprites, true);
        // Raised as the fall begins, not on landing.
        m_OnAddAnimationStarted?.Invoke();
    }

    protected override void OnFrame()
    {
        if (m_CurrentState == eAddIngredientState.ADDING && !PauseManager.Instance.IsPaused)
            UpdateDrop();
    }

    protected virtual void UpdateDrop()
    {
        m_CurrentTime += Time.Delta;
        float ratio =
            m_DropTime <= 0
                ? 1
                : Numbers.Clamp01(
                    InterpolationAnimation.GetInterpolationRatio(
                        0,
                        m_DropTime,
                        MathF.Min(m_CurrentTime, m_DropTime),
                        InterpolationEaseInOutType.Expo
                    )
                );
        Transform.Position = Transform.Position.WithY(Numbers.Lerp(m_StartDropPosition.Y, m_TargetPosition.Y + m_DropOffset, ratio));
        // From 0.8 on, a ratio of 0.9 gives the factor 0.1 / 0.2 = 0.5; a limit of 1 would divide
        // by zero.
        if (ratio >= m_FadeDropPourcentage && m_FadeDropPourcentage < 1)
            foreach (var sprite in m_Sprites)
                sprite.Color = sprite.Color.WithAlpha(sprite.Color.A * (1 - ratio) / (1 - m_FadeDropPourcentage));
        if (m_CurrentTime >= m_DropTime)
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
    }

    protected override void OnAddAnimationEnded()
    {
        // Set before the callback, so that listeners already find it completed.
        IsAddingCompleted = true;
        m_OnAddAnimationEnded?.Invoke();
        UpdateToNextState(eAddIngredientState.IDLE);
    }
}

/// <summary>Puffs of powder.</summary>
public class PowderAnimation : GenericDropIngredientAnimation
{
    public SoundClip? m_AddPowderSFX;
    public float m_FirstDropTime;
    public float m_TimeBetweenDrops;
    public int m_NbOfDrops = 1;
    public SparkleManager? m_Sparkles;
    protected float m_Timer;
    protected bool m_IsPouring;
    protected int m_CurrentDropIndex;

    /// <summary>
    /// The wait before the next puff depends on the index: with 0.5 and 0.2, puffs fall due at 0.5,
    /// 0.7 and 0.9 seconds.
    /// </summary>
    float NextPuff => m_CurrentDropIndex == 0 ? m_FirstDropTime : m_TimeBetweenDrops;

    protected override void OnAddAnimationStarted()
    {
        base.OnAddAnimationStarted();
        m_IsPouring = true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!m_IsPouring || m_CurrentDropIndex >= m_NbOfDrops || PauseManager.Instance.IsPaused)
            return;
        // At most one puff per frame, and time left over stays in the timer for the next.
        if (m_Timer >= NextPuff)
            DropPowder();
        m_Timer += Time.Delta;
    }

    protected virtual void DropPowder()
    {
        // Taken off before the index moves on, because NextPuff reads the index; subtracting
        // instead of zeroing keeps the rhythm.
        m_Timer -= NextPuff;
        m_CurrentDropIndex++;
        m_Sparkles.Live?.Play();
        if (m_AddPowderSFX != null)
            AudioManager.Instance?.PlaySFX(m_AddPowderSFX);
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        m_IsPouring = false;
    }
}
