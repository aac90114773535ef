/*
 * Moves an object or a camera to a target pose over time, as a routine on a helper SceneObject
 * made for that one run. The two factory functions fill in the settings, and StartAnimation picks
 * the matching routine. Each frame the routine turns elapsed time into an eased ratio and blends
 * from the starting values, writing through a strategy that hides the coordinate space. Finishing
 * and stopping both go through InterpolateObjectEnd, which destroys the helper and then calls the
 * completion delegate, so an instance cannot be reused.
 */
using System.Collections;
using Corvel.Extensions;

namespace Corvel.Animations.Interpolation;

public enum InterpolationEaseInOutType
{
    Linear,
    Quad,
    Expo,
    Cubique,
    QuadEaseOut,
}

public delegate void InterpolationCompleteDelegate(SceneObject animatedObj);

/// <summary>
/// Takes an object or a camera from where it is to a place, over a time. Make it with one of the two functions, set what is
/// special, then start it.
/// </summary>
public sealed class InterpolationAnimation : Component
{
    /// <summary>
    /// Compared with a squared length, so vectors closer than about 0.00001 count as equal.
    /// </summary>
    const float SameVector = 9.99999944e-11f;

    interface ITransformStrategy
    {
        Vector3 GetPosition();
        Vector3 GetEuler();
        void SetPosition(Vector3 value);
        void SetEuler(Vector3 value);
    }

    sealed class LocalTransformStrategy(Transform t) : ITransformStrategy
    {
        public Vector3 GetPosition() => t.LocalPosition;

        public Vector3 GetEuler() => t.LocalEuler;

        public void SetPosition(Vector3 value) => t.LocalPosition = value;

        public void SetEuler(Vector3 value) => t.LocalEuler = value;
    }

    sealed class WorldTransformStrategy(Transform t) : ITransformStrategy
    {
        public Vector3 GetPosition() => t.Position;

        public Vector3 GetEuler() => t.Euler;

        public void SetPosition(Vector3 value) => t.Position = value;

        public void SetEuler(Vector3 value) => t.Euler = value;
    }

    sealed class AnchoredTransformStrategy(Transform t) : ITransformStrategy
    {
        /// <summary>
        /// Null when the target has no anchored form; positions then fall back to local ones.
        /// </summary>
        readonly IAnchored? _rect = t as IAnchored ?? t.Get<IAnchored>();

        public Vector3 GetPosition() => _rect?.AnchoredPosition ?? t.LocalPosition;

        public Vector3 GetEuler() => t.LocalEuler;

        public void SetPosition(Vector3 value)
        {
            if (_rect is not null)
                _rect.AnchoredPosition = value;
            else
                t.LocalPosition = value;
        }

        public void SetEuler(Vector3 value) => t.LocalEuler = value;
    }

    public InterpolationCompleteDelegate? InterpolationCompleted;
    public Vector3 NewPosition;
    public Vector3 NewAngle;
    public Vector3 NewLocalScale;
    /// <summary>
    /// Used for both the orthographic size and the field of view, so it serves either kind of
    /// camera.
    /// </summary>
    public float NewCameraSize;
    /// <summary>
    /// In seconds of the chosen clock. At zero or below there is no blending and the end position
    /// and angle are set directly.
    /// </summary>
    public float Duration;
    public InterpolationEaseInOutType EaseInOutType;
    public bool IsLocal = true;
    /// <summary>
    /// Takes precedence over IsLocal for objects; cameras ignore it.
    /// </summary>
    public bool IsAnchored;

    SceneObject? _animatedObj;
    Camera? _animatedCamera;
    bool _isStarted;
    bool _isStopped;
    bool _isPaused;
    bool _canPause;
    bool _isUsingUnscaledTime;

    static InterpolationAnimation Create(
        SceneObject target,
        Vector3 newPosition,
        Vector3 newAngle,
        float duration,
        InterpolationEaseInOutType ease,
        InterpolationCompleteDelegate? completed,
        bool canPause
    )
    {
        // A helper of its own lets the animation be destroyed at the end without touching the
        // target.
        var made = new SceneObject(target.Name + "_interpolation", target).Add<InterpolationAnimation>();
        made.InterpolationCompleted = completed;
        made.NewPosition = newPosition;
        made.NewAngle = newAngle;
        made.Duration = duration;
        made.EaseInOutType = ease;
        made._canPause = canPause;
        return made;
    }

    public static InterpolationAnimation InterpolateObject(
        SceneObject animatedObj,
        Vector3 newPosition,
        Vector3 newAngle,
        Vector3 newScale,
        float duration,
        InterpolationEaseInOutType easeInOutType,
        InterpolationCompleteDelegate? interpolationCompleteDelegate = null,
        bool canPause = true,
        bool useUnscaleTime = false
    )
    {
        var made = Create(animatedObj, newPosition, newAngle, duration, easeInOutType, interpolationCompleteDelegate, canPause);
        made._animatedObj = animatedObj;
        made.NewLocalScale = newScale;
        made._isUsingUnscaledTime = useUnscaleTime;
        return made;
    }

    public static InterpolationAnimation InterpolateCamera(
        Camera animatedCamera,
        Vector3 newPosition,
        Vector3 newAngle,
        float newSize,
        float duration,
        InterpolationEaseInOutType easeInOutType,
        InterpolationCompleteDelegate? interpolationCompleteDelegate = null,
        bool canPause = true
    )
    {
        var made = Create(animatedCamera.Owner, newPosition, newAngle, duration, easeInOutType, interpolationCompleteDelegate, canPause);
        made._animatedCamera = animatedCamera;
        made.NewCameraSize = newSize;
        return made;
    }

    protected override void OnWake() => Owner.GetOrAddComponent<InterpolationAnimationPauseHandler>();

    public void StartAnimation()
    {
        // The flag is not reset, so a second call does nothing.
        if (_isStarted)
            return;
        _isStarted = true;
        StopAllRoutines();
        if (_animatedObj != null)
        {
            if (Owner.ActiveInScene)
                StartRoutine(MoveObject());
        }
        else if (_animatedCamera != null)
            StartRoutine(MoveCamera());
    }

    /// <summary>
    /// Leaves the target where it is instead of moving it to the end. Does nothing before the start
    /// or after the end.
    /// </summary>
    public void StopAnimation(bool callCompleteDelegate)
    {
        if (!_isStarted || _isStopped || (_animatedObj == null && _animatedCamera == null))
            return;
        _isStopped = true;
        InterpolateObjectEnd(callCompleteDelegate);
    }

    public void Pause(bool paused)
    {
        // An animation that cannot be paused ignores true, but false is always accepted.
        if (!paused || _canPause)
            _isPaused = paused;
    }

    static bool Differ(Vector3 a, Vector3 b) => (a - b) is var d && Vector3.Dot(d, d) >= SameVector;

    IEnumerator MoveObject()
    {
        // Waiting a frame means the start pose and the space flags are read late, so changes made
        // just after StartAnimation still count.
        yield return null;
        var target = _animatedObj!.Transform;
        ITransformStrategy place =
            IsAnchored ? new AnchoredTransformStrategy(target)
            : IsLocal ? new LocalTransformStrategy(target)
            : new WorldTransformStrategy(target);
        float remaining = Duration;
        float ratio = 0;
        Vector3 position = place.GetPosition();
        // Start angles are shifted to within half a turn of the goal, so the plain blend below
        // takes the short way.
        Vector3 angles = GetUniversalAngles(place.GetEuler(), NewAngle);
        Vector3 scale = target.LocalScale;
        // The Differ tests use the captured start values, so they only decide whether there is
        // anything to do; the ratio ends the loop. The pause test stands apart so that a paused
        // animation cannot finish.
        while (
            (ratio < 1 && Duration > 0 && (Differ(position, NewPosition) || Differ(angles, NewAngle) || Differ(scale, NewLocalScale)))
            || _isPaused
        )
        {
            if (!_isPaused)
            {
                remaining -= _isUsingUnscaledTime ? Time.UnscaledDelta : Time.Delta;
                // With Duration 2 and a first delta of 0.5, remaining is 1.5 and the elapsed time
                // 0.5, a linear ratio of 0.25.
                ratio = GetInterpolationRatio(0, Duration, Duration - remaining, EaseInOutType);
                place.SetPosition(GetInterpolationVector3(position, NewPosition, ratio));
                place.SetEuler(GetInterpolationVector3(angles, NewAngle, ratio));
                target.LocalScale = GetInterpolationVector3(scale, NewLocalScale, ratio);
            }
            yield return null;
        }
        // Sets the exact goal, which covers rounding in the blend and the case where the loop
        // never ran.
        place.SetPosition(NewPosition);
        place.SetEuler(NewAngle);
        InterpolateObjectEnd(true);
    }

    IEnumerator MoveCamera()
    {
        yield return null;
        var camera = _animatedCamera!;
        ITransformStrategy place = IsLocal ? new LocalTransformStrategy(camera.Transform) : new WorldTransformStrategy(camera.Transform);
        float remaining = Duration;
        float ratio = 0;
        float size = camera.OrthographicSize;
        float view = camera.FieldOfView;
        Vector3 position = place.GetPosition();
        Vector3 angles = GetUniversalAngles(place.GetEuler(), NewAngle);
        while (
            ratio < 1
            && Duration > 0
            && (Differ(position, NewPosition) || Differ(angles, NewAngle) || size != NewCameraSize || view != NewCameraSize)
        )
        {
            remaining -= Time.Delta;
            ratio = GetInterpolationRatio(0, Duration, Duration - remaining, EaseInOutType);
            place.SetPosition(GetInterpolationVector3(position, NewPosition, ratio));
            place.SetEuler(GetInterpolationVector3(angles, NewAngle, ratio));
            float r = Numbers.Clamp01(ratio);
            camera.OrthographicSize = size + (NewCameraSize - size) * r;
            camera.FieldOfView = view + (NewCameraSize - view) * r;
            // Waits at least one frame and then for as long as the pause lasts; no time is
            // subtracted meanwhile.
            do yield return null;
            while (_isPaused);
        }
        place.SetPosition(NewPosition);
        place.SetEuler(NewAngle);
        camera.OrthographicSize = NewCameraSize;
        camera.FieldOfView = NewCameraSize;
        InterpolateObjectEnd(true);
    }

    void InterpolateObjectEnd(bool callCompleteDelegate)
    {
        // Copied first because the fields are cleared below, while the delegate is called last,
        // when this run is already closed. For a camera it receives the camera's owner.
        var (completed, target) = (InterpolationCompleted, _animatedCamera != null ? _animatedCamera.Owner : _animatedObj);
        StopAllRoutines();
        _canPause = true;
        InterpolationCompleted = null;
        _animatedObj = null;
        _animatedCamera = null;
        Destroy(Owner);
        if (callCompleteDelegate)
            completed?.Invoke(target!);
    }

    /// <summary>
    /// If the helper is destroyed early, the delegate is dropped without being called.
    /// </summary>
    protected override void OnDestroyed()
    {
        InterpolationCompleted = null;
        _animatedObj = null;
        _animatedCamera = null;
    }

    public static float GetInterpolationRatio(float startValue, float endValue, float currentValue, InterpolationEaseInOutType type)
    {
        // An end below the start counts as an empty range; the ratio is then 1 once the current
        // value has passed the start, otherwise 0, which avoids dividing by zero.
        float range = MathF.Max(startValue, endValue) - startValue;
        float passed = currentValue - startValue;
        float t =
            range > 0 ? Numbers.Clamp01(passed / range)
            : passed > 0 ? 1
            : 0;
        // Go by the formulas, not the names: Quad is a cosine curve and Expo a square. At t = 0.5
        // the results are Quad 0.5, Expo 0.25, Cubique 0.125, QuadEaseOut 0.75 and Linear 0.5.
        return type switch
        {
            InterpolationEaseInOutType.Quad => Numbers.Clamp01(0.5f - 0.5f * MathF.Cos(3.1415927f * t)),
            InterpolationEaseInOutType.Expo => MathF.Min(1, t * t),
            InterpolationEaseInOutType.Cubique => Numbers.Clamp01(t * t * t),
            InterpolationEaseInOutType.QuadEaseOut => Numbers.Clamp01(2 * t - t * t),
            _ => t,
        };
    }

    public static Vector3 GetInterpolationVector3(Vector3 oldValue, Vector3 newValue, float ratio) =>
        oldValue + (newValue - oldValue) * Numbers.Clamp01(ratio);

    /// <summary>
    /// Brings an angle into 0 to 360: -90 gives 270, 450 gives 90 and 360 gives 0. The clamp
    /// catches rounding at the edges.
    /// </summary>
    public static float GetUniversalAngle(float currentAngle) =>
        Numbers.Clamp(currentAngle - MathF.Floor(currentAngle / 360) * 360, 0, 360);

    /// <summary>The same angle, but within half a turn of the other: so rotations take the short way.</summary>
    public static float GetUniversalAngle(float currentAngle, float otherAngle)
    {
        // From 350 towards 10 the gap is 340, so the result is -10; from 10 towards 350 it is 370.
        // This relies on the other angle lying within 0 to 360.
        float u = GetUniversalAngle(currentAngle);
        float d = MathF.Abs(u - otherAngle);
        return d <= 180 || u == 180 ? u
            : u > 180 ? u - 360
            : u + 360;
    }

    public static Vector3 GetUniversalAngles(Vector3 a) => new(GetUniversalAngle(a.X), GetUniversalAngle(a.Y), GetUniversalAngle(a.Z));

    public static Vector3 GetUniversalAngles(Vector3 a, Vector3 other) =>
        new(GetUniversalAngle(a.X, other.X), GetUniversalAngle(a.Y, other.Y), GetUniversalAngle(a.Z, other.Z));
}
