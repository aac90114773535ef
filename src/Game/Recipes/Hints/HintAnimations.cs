/*
 * Runs hints that show a child what to do: a ring, a drawn gesture, a line, an arrow, a tilting
 * thing, a dark sheet and a dial's marks. HintAnimation holds the cycle for the first four:
 * StartAnimation sets a wait, OnFrame then calls ShowItems and UpdateAnimation, and
 * OnAnimationComplete goes back through Reset to a longer wait. Subclasses hang their pictures on
 * these hooks and call the base, which keeps the timer and the flags; HintArrowPointing has a loop
 * of its own instead. TiltHint and FadingHint keep time by themselves, and NumberHintAnimation
 * follows a tween.
 */
using Corvel.Animations.Interpolation;
using Corvel.QZB.Extensions;

namespace Corvel.QZB;

/// <summary>Shows a gesture for a while, again and again until the child has understood.</summary>
public class HintAnimation : Component
{
    public const float InactivityDelay = 5;
    public const float FirstInactivityDelay = 1;
    public const float DEFAULT_ANIM_DURATION = 2;

    public float m_AnimationDuration = DEFAULT_ANIM_DURATION;
    /// <summary>
    /// True while a showing is waited for; OnFrame clears it when the showing begins, and Reset
    /// sets it for the next round.
    /// </summary>
    protected bool m_StartAnimation;
    protected bool m_Animating;
    protected float m_NextInactivityPrompt;
    protected float m_AnimTimer;

    protected override void OnWake() => StopAnimation();

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (m_StartAnimation && !m_Animating && Time.Now > m_NextInactivityPrompt)
        {
            // Cleared before ShowItems, whose base version sets m_Animating; an override that
            // leaves out the base call would neither move nor come again until the next Reset or
            // start.
            m_StartAnimation = false;
            ShowItems();
        }
        if (m_Animating)
            UpdateAnimation();
    }

    protected override void OnDestroyed() => m_StartAnimation = false;

    public virtual void Reset()
    {
        m_AnimTimer = 0;
        m_Animating = false;
        HideItems();
        m_StartAnimation = true;
        m_NextInactivityPrompt = Time.Now + InactivityDelay;
    }

    public virtual void StopAnimation()
    {
        Reset();
        // Reset asks for another round, so the flag must be cleared after it, not before.
        m_StartAnimation = false;
    }

    public virtual void StartAnimation()
    {
        Reset();
        m_StartAnimation = true;
        // Replaces the 5 seconds that Reset has just set: with the defaults the gesture waits 1,
        // shows for 2, waits 5, shows for 2, and so on.
        m_NextInactivityPrompt = Time.Now + FirstInactivityDelay;
    }

    public virtual void OnAnimationComplete() => Reset();

    public virtual void HideItems() { }

    public virtual void ShowItems() => m_Animating = true;

    public virtual void UpdateAnimation()
    {
        m_AnimTimer += Time.Delta;
        // An override that goes on after the base call sees, past the end, a timer that Reset has
        // put back to 0.
        if (m_AnimTimer > m_AnimationDuration)
            OnAnimationComplete();
    }
}

/// <summary>A ring that turns around a thing.</summary>
public class CircularHintAnimation : HintAnimation
{
    public SceneObject? m_HintPlane;
    public int m_NumberOfTurns = 2;
    public float m_FadeTime = 1;
    public bool m_Clockwise = true;
    float m_Angle;
    float m_DegPerSec = 1;
    Vector3 m_EulerAngle;
    bool m_IsFaded;

    public bool Clockwise
    {
        set => m_Clockwise = value;
    }

    /// <summary>
    /// 2 turns in 2 seconds give 2 * 360 / 2 = 360 degrees a second. Worked out once, so a later
    /// change of the duration or the turns does not reach it.
    /// </summary>
    protected override void OnStart() => m_DegPerSec = m_NumberOfTurns * 360 / m_AnimationDuration;

    public override void Reset()
    {
        base.Reset();
        m_Angle = 0;
    }

    public override void ShowItems()
    {
        base.ShowItems();
        m_HintPlane.Live?.Active = true;
    }

    public override void HideItems() => m_HintPlane.Live?.Active = false;

    public override void UpdateAnimation()
    {
        base.UpdateAnimation();
        if (m_HintPlane == null)
            return;
        // With 2 seconds and a fade of 1, the ring fades in until 1 and out from there: at 1.5 the
        // alpha is 1 - 0.5 / 1 = 0.5. A fade time of 0 reaches neither division, as the base has
        // already reset a timer beyond the duration.
        float fadesFrom = m_AnimationDuration - m_FadeTime;
        if (m_AnimTimer < m_FadeTime)
            Fade(m_AnimTimer / m_FadeTime);
        else if (m_AnimTimer > fadesFrom)
            Fade(1 - (m_AnimTimer - fadesFrom) / m_FadeTime);
        else if (m_IsFaded)
        {
            Fade(1);
            // Fade sets the flag, so it is cleared afterwards; thus full alpha is written once
            // between the fades and not in each frame.
            m_IsFaded = false;
        }
        m_Angle += (m_Clockwise ? -1 : 1) * m_DegPerSec * Time.Delta;
        m_HintPlane.Transform.LocalEuler = m_EulerAngle with { Z = m_Angle };
    }

    void Fade(float alpha)
    {
        m_HintPlane!.ChangeShaderMainColorAlpha(alpha);
        m_IsFaded = true;
    }
}

/// <summary>A drawn gesture; only one of them shows at a time.</summary>
public class CurveHint : HintAnimation
{
    public const string HINT_ANIMATION_NAME = "CurveHint";
    public const float HINT_APPEAR_TIME = 0.5f;

    /// <summary>
    /// The one slot that curve hints share: whoever holds it is drawn, and the others wait for a
    /// later round.
    /// </summary>
    static CurveHint? s_active;

    static CurveHint() => Statics.OnReset(() => s_active = null);

    public string m_HintAnimationName = HINT_ANIMATION_NAME;
    public ClipPlayer? m_Animation;
    public Renderer? m_Sprite;

    public bool IsActiveHint
    {
        get => ReferenceEquals(s_active, this);
        // Setting false gives the slot back if this hint holds it and leaves another's claim
        // alone, so a hint that never got its turn can stop without disturbing the one that shows.
        private set =>
            s_active =
                value ? this
                : IsActiveHint ? null
                : s_active;
    }

    void FadeTo(float alpha)
    {
        if (m_Sprite != null && m_Sprite.OwnMaterial is { } material)
            Tweens.Fade(material, alpha, HINT_APPEAR_TIME).With(this);
    }

    public override void ShowItems()
    {
        base.ShowItems();
        // When another holds the slot, the round runs out unseen, since the base has already set
        // m_Animating; the next try comes after the usual wait.
        if (m_Sprite == null || s_active != null)
            return;
        IsActiveHint = true;
        FadeTo(1);
        m_Animation.Live?.Play(m_HintAnimationName);
    }

    public override void HideItems() => FadeTo(0);

    public override void StopAnimation()
    {
        base.StopAnimation();
        IsActiveHint = false;
    }

    public override void OnAnimationComplete()
    {
        base.OnAnimationComplete();
        // Freed after the base call has begun the fade to 0, so another hint may fade in while
        // this one still fades out.
        IsActiveHint = false;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        IsActiveHint = false;
        m_Animation = null;
        m_Sprite = null;
    }
}

/// <summary>A line that grows towards its end.</summary>
public class LineHintAnimation : HintAnimation
{
    public bool m_HorizontalLine = true;
    public bool m_DiagonalLine;
    public Transform? m_Arrow;
    public Transform? m_ArrowTail;
    public Transform? m_EndPosition;

    public override void ShowItems()
    {
        base.ShowItems();
        m_Arrow.Live?.Owner.Active = true;
    }

    public override void HideItems() => m_Arrow.Live?.Owner.Active = false;

    public override void UpdateAnimation()
    {
        base.UpdateAnimation();
        if (m_Arrow == null || m_ArrowTail == null || m_EndPosition == null || m_ArrowTail.Parent is not { } tail)
            return;
        // Between 0 and 1, since the base call resets a timer that has passed the duration.
        float p = m_AnimTimer / m_AnimationDuration;
        float q = 1 - p;
        var end = m_EndPosition.LocalPosition;
        // m_DiagonalLine wins over m_HorizontalLine: it lets the line grow on both axes.
        bool across = m_DiagonalLine || m_HorizontalLine;
        bool up = m_DiagonalLine || !m_HorizontalLine;
        tail.LocalScale = m_DiagonalLine ? Vector3.One : new Vector3(across ? p : 1, up ? p : 1, 1);
        if (m_ArrowTail.Get<Renderer>()?.OwnMaterial is { } material)
        {
            material.MainScale = new Vector2(across ? p : 1, up ? p : 1);
            material.MainOffset = new Vector2(across ? q : 0, up ? q : 0);
        }
        // At p = 0.25 with the end at (200, 80), a horizontal line puts the arrow at (50, 0), a
        // vertical one at (0, 20) and a diagonal one at (50, 20).
        m_Arrow.LocalPosition = new Vector3(across ? p * end.X : 0, up ? p * end.Y : 0);
    }
}

/// <summary>An arrow that rocks beside a mark of the timer's dial.</summary>
public class HintArrowPointing : HintAnimation
{
    /// <summary>
    /// The values are angles on the dial, six times the number in the name: 15 gives 90 and 55
    /// gives 330. Locate compares with the same numbers.
    /// </summary>
    public enum BakingTimerAngle
    {
        NONE = 0,
        FIFTEEN_DEGREES = 90,
        THIRTY_DEGREES = 180,
        FORTYFIVE_DEGREES = 270,
        FIFTHYFIVE_DEGREES = 330,
        SIXTY_DEGREES = 360,
    }

    public const float SIN_SCALE = 0.8f;
    public const float SIN_SPEED = 3;
    public const float MAX_ANIMATION_DURATION = 3;

    public Transform[] m_AnglePositions = [];
    public SceneObject? m_PointingArrow;
    float m_MaxAngle = 360;
    float m_HoveringValue;
    float m_CurrentDurationTime;
    Vector3 m_StartingRotation;
    Vector3 m_AnimationVector;

    protected override void OnStart() => (m_NextInactivityPrompt, m_StartingRotation) = (Time.Now, Transform.LocalEuler);

    protected override void OnFrame()
    {
        // This loop stands in for the base one: m_StartAnimation stays true while the arrow shows,
        // and m_CurrentDurationTime, not m_AnimTimer, ends the showing after 3 seconds.
        if (PauseManager.Instance.IsPaused || !m_StartAnimation || m_PointingArrow == null)
            return;
        if (m_CurrentDurationTime > MAX_ANIMATION_DURATION)
            OnAnimationComplete();
        else if (Time.Now > m_NextInactivityPrompt)
            UpdateArrow();
    }

    public virtual void UpdateArrow()
    {
        m_PointingArrow!.Active = true;
        m_CurrentDurationTime += Time.Delta;
        // The sine below repeats at 2, so wrapping there keeps the swing smooth; at 3 a second one
        // swing takes 2/3 of a second.
        m_HoveringValue = (m_HoveringValue + Time.Delta * SIN_SPEED) % 2;
        m_PointingArrow.Transform.Position += m_AnimationVector * (SIN_SCALE * MathF.Sin(m_HoveringValue * MathF.PI));
    }

    public override void Reset()
    {
        m_PointingArrow.Live?.Active = false;
        m_CurrentDurationTime = 0;
        m_StartAnimation = true;
        m_NextInactivityPrompt = Time.Now + InactivityDelay;
    }

    public override void StartAnimation()
    {
        Reset();
        m_NextInactivityPrompt = Time.Now;
        m_StartAnimation = true;
        Locate();
    }

    public override void StopAnimation()
    {
        Reset();
        m_NextInactivityPrompt = Time.Now;
        m_StartAnimation = false;
    }

    /// <summary>
    /// Takes effect at the next StartAnimation, where Locate reads it. An angle that comes out as 0
    /// is kept as 360, because the table below has no 0.
    /// </summary>
    public virtual void SetMaxAngle(float newAngle) =>
        m_MaxAngle = InterpolationAnimation.GetUniversalAngle(newAngle) is var angle && angle == 0 ? 360 : angle;

    void Locate()
    {
        // An angle without a mark, or a mark without an anchor, leaves this object at zero with
        // its former turn and way.
        Transform.LocalPosition = default;
        (int Anchor, float Turn, Vector3 Way)? place = (int)MathF.Round(m_MaxAngle) switch
        {
            90 => (0, 90, new Vector3(-1, 0)),
            180 => (1, m_StartingRotation.Z, new Vector3(0, 1)),
            270 => (2, -90, new Vector3(1, 0)),
            330 => (3, -145.5f, new Vector3(0, -1)),
            360 => (4, 180, new Vector3(0, -1)),
            _ => null,
        };
        if (place is not { } found || found.Anchor >= m_AnglePositions.Length || m_AnglePositions[found.Anchor] == null)
            return;
        Transform.LocalPosition = m_AnglePositions[found.Anchor].Position;
        Transform.LocalEuler = new Vector3(0, 0, found.Turn);
        m_AnimationVector = found.Way;
    }
}

/// <summary>A thing that rocks to say: tilt me.</summary>
public class TiltHint : Component
{
    public const float SIN_SCALE = 0.8f;
    public const float SIN_SPEED = 3;
    public const float MAX_ANIMATION_DURATION = 3;

    public SceneObject? m_TiltObject;
    public float m_FirstWaitDelay = 3;
    public float m_OnPausedDelay;
    public float m_InactivityDelay = 5;
    bool m_StartAnimation;
    /// <summary>
    /// Seconds left, not a point in time: it counts down in frames that are not paused, and stays
    /// at or below 0 while the thing rocks.
    /// </summary>
    float m_NextInactivityPrompt;
    float m_CurrentDurationTime;
    float m_HoveringValue;
    Vector3 m_AnimationVector = new(0, 0, 1);
    /// <summary>
    /// Reset turns the thing back to this, so the steps that a showing adds up do not carry over to
    /// the next.
    /// </summary>
    Vector3 m_StartingRotation;

    protected override void OnStart()
    {
        m_NextInactivityPrompt = m_FirstWaitDelay;
        if (m_TiltObject != null)
            m_StartingRotation = m_TiltObject.Transform.LocalEuler;
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused || !m_StartAnimation || m_TiltObject == null)
            return;
        if (m_CurrentDurationTime > MAX_ANIMATION_DURATION)
            Reset();
        else if ((m_NextInactivityPrompt -= Time.Delta) <= 0)
            UpdateAnimation();
    }

    protected override void OnDestroyed() => m_StartAnimation = false;

    public void UpdateAnimation()
    {
        ShowItems();
        m_CurrentDurationTime += Time.Delta;
        m_HoveringValue = (m_HoveringValue + Time.Delta * SIN_SPEED) % 2;
        m_TiltObject!.Transform.LocalEuler += m_AnimationVector * (SIN_SCALE * MathF.Sin(m_HoveringValue * MathF.PI));
    }

    public void Reset()
    {
        HideItems();
        m_CurrentDurationTime = 0;
        m_StartAnimation = true;
        // Used between showings; StartAnimation replaces it with m_OnPausedDelay for the first
        // one.
        m_NextInactivityPrompt = m_InactivityDelay;
        m_TiltObject.Live?.Transform.LocalEuler = m_StartingRotation;
    }

    public void StartAnimation()
    {
        Reset();
        m_NextInactivityPrompt = m_OnPausedDelay;
    }

    public void StopAnimation()
    {
        Reset();
        m_StartAnimation = false;
    }

    public void OnAnimationComplete() => Reset();

    public void ShowItems() => m_TiltObject.Live?.Active = true;

    public void HideItems() => m_TiltObject.Live?.Active = false;
}

/// <summary>A dark sheet that breathes.</summary>
public class FadingHint : Component
{
    public const float HINT_MAX_ALPHA_VALUE = 0.3921568691730499f;
    public Renderer? m_Hint;
    bool m_IsHintActive;
    float m_HintTimer;

    public Renderer? Target => m_Hint;

    public void StartHint()
    {
        if (m_Hint != null)
        {
            m_HintTimer = 0;
            m_IsHintActive = true;
        }
    }

    public void StopHint()
    {
        if (m_Hint == null)
            return;
        Darken(0);
        m_IsHintActive = false;
    }

    protected override void OnFrame()
    {
        if (!m_IsHintActive || m_Hint == null || PauseManager.Instance.IsPaused)
            return;
        m_HintTimer += Time.Delta;
        // The absolute value gives two breaths to one sine period: clear at 0, darkest at about
        // 1.57 seconds, clear again at 3.14.
        Darken(MathF.Abs(MathF.Sin(m_HintTimer) * HINT_MAX_ALPHA_VALUE));
    }

    void Darken(float alpha)
    {
        if (m_Hint!.OwnMaterial is { } material)
            material.Color = new Color(0, 0, 0, alpha);
    }

    protected override void OnDestroyed() => m_Hint = null;
}

/// <summary>The marks of the timer's dial.</summary>
public class NumberHintAnimation : Component
{
    public delegate void OnAnimCompleted();
    public const float PUNCH_AMOUNT = 1;
    const float PunchSeconds = 0.6f;

    public OnAnimCompleted? m_OnNumberAnimationOver;
    public List<SceneObject> m_Numbers = [];
    public SceneObject? m_Sparkles;
    public Vector3 m_FifteenDegreesPosition = new(124, 103, -1);
    public Vector3 m_FortyFiveDegreesPosition = new(-124, 103, -1);
    public Vector3 m_ThirtyDegreesPosition = new(0, 0, -1);
    public Vector3 m_SixtyDegreesPosition = new(0, 244, -1);

    protected override void OnStart() => HideItems();

    /// <summary>
    /// An empty list instead of null, so a late HideItems has nothing to walk through and does not
    /// fail.
    /// </summary>
    protected override void OnDestroyed() => m_Numbers = [];

    public void HideItems()
    {
        foreach (var number in m_Numbers)
            number.Live?.Active = false;
        m_Sparkles.Live?.Active = false;
    }

    /// <summary>
    /// The number is an angle whose fraction is cut off: 90.9 finds the first mark, 89.9 finds
    /// none.
    /// </summary>
    public void ShowAnimation(float number, bool activate)
    {
        (int Mark, Vector3 At)? place = (int)number switch
        {
            90 => (0, m_FifteenDegreesPosition),
            180 => (1, m_ThirtyDegreesPosition),
            270 => (2, m_FortyFiveDegreesPosition),
            360 => (3, m_SixtyDegreesPosition),
            _ => null,
        };
        if (place is { } p)
        {
            if (p.Mark < m_Numbers.Count)
                m_Numbers[p.Mark].Active = activate;
            m_Sparkles.Live?.Transform.LocalPosition = p.At;
        }
        m_Sparkles.Live?.Active = activate;
        PunchScale(PunchSeconds);
    }

    public void PunchScale(float duration)
    {
        // The end of this tween leads to the callback and to HideItems; without sparkles there is
        // no tween and neither follows.
        if (m_Sparkles != null)
            Tweens
                .PunchScale(m_Sparkles.Transform, new Vector3(PUNCH_AMOUNT, PUNCH_AMOUNT), duration)
                .Ease(Ease.Linear)
                .With(this)
                .Done(OnNumberAnimationCompleted);
    }

    public void OnNumberAnimationCompleted()
    {
        // The listener comes before the hiding, so a mark that it lights at once goes out again
        // with HideItems.
        m_OnNumberAnimationOver?.Invoke();
        HideItems();
    }
}
