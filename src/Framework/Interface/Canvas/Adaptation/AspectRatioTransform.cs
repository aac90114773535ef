/*
 * Adapts scene objects to the shape of the screen. Rescale turns the current aspect into whole
 * thousandths and hands it to each Transformer in list order. A Transformer whose range fits
 * switches its activators' objects on or off and blends its transformables between their two
 * authored ends. When several fit and touch the same object, the last one wins.
 */
using Corvel.Cameras;

namespace Corvel.UI;

/// <summary>Shows, scales, moves and turns things by the proportions of the screen.</summary>
public class AspectRatioTransform : Component
{
    /// <summary>Proportions are compared as whole thousandths.</summary>
    const int AspectPrecision = 1000;

    public enum ClampMode
    {
        AllAspects,
        ClampToRange,
        ClampToMinOnly,
        ClampToMaxOnly,
    }

    [Authored]
    public struct Activator(params SceneObject[] roots)
    {
        [Authored]
        SceneObject?[]? _roots = roots;

        [Authored]
        bool _isActive = true;

        public Activator()
            : this([]) { }

        /// <summary>
        /// The list may be null in a struct made by default, hence the fallback to an empty one.
        /// Roots whose Live gives null are passed over.
        /// </summary>
        public readonly void Apply()
        {
            foreach (var root in _roots ?? [])
                root.Live?.Active = _isActive;
        }
    }

    [Authored]
    public struct Transformable(params Transform[] roots)
    {
        [Authored]
        Transform?[]? _roots = roots;

        [Authored]
        bool _scale;

        [Authored]
        MinMaxFloat _scaleRange = new(1, 1);

        [Authored]
        bool _splitAxes;

        [Authored]
        Vector3 _scaleMin = Vector3.One;

        [Authored]
        Vector3 _scaleMax = Vector3.One;

        [Authored]
        bool _reposition;

        [Authored]
        Vector3 _localPositionMin;

        [Authored]
        Vector3 _localPositionMax;

        [Authored]
        bool _rotate;

        [Authored]
        Vector3 _localRotationMin;

        [Authored]
        Vector3 _localRotationMax;

        public Transformable()
            : this([]) { }

        /// <summary>
        /// The ratio runs from 0 at the narrow end to 1 at the wide end. Uniform scale takes
        /// precedence over scale by axis, while position and rotation are independent of both.
        /// </summary>
        public readonly void Apply(float ratio)
        {
            foreach (var root in _roots ?? [])
            {
                if (root == null)
                    continue;
                if (_scale)
                    root.LocalScale = Vector3.One * _scaleRange.Lerp(ratio);
                else if (_splitAxes)
                    root.LocalScale = Vector3.Lerp(_scaleMin, _scaleMax, ratio);
                if (_reposition)
                    root.LocalPosition = Vector3.Lerp(_localPositionMin, _localPositionMax, ratio);
                if (_rotate)
                    root.LocalEuler = Vector3.Lerp(_localRotationMin, _localRotationMax, ratio);
            }
        }
    }

    /// <summary>What changes between two proportions, such as (4, 3) and (16, 9).</summary>
    [Authored]
    public struct Transformer(Vector2 aspectMin, Vector2 aspectMax)
    {
        [Authored]
        Vector2 _aspectMin = aspectMin;

        [Authored]
        Vector2 _aspectMax = aspectMax;

        [Authored]
        ClampMode _clampMode = ClampMode.ClampToRange;

        [Authored]
        List<Activator> _activators = [];

        [Authored]
        List<Transformable> _transformables = [];

        public Transformer()
            : this(Vector2.One, Vector2.One) { }

        /// <summary>
        /// The lower bound counts as inside and the upper one does not, so of two ranges that meet
        /// at one aspect only the wider applies there. ClampToMinOnly also accepts everything above
        /// the minimum, and ClampToMaxOnly everything below the maximum.
        /// </summary>
        public readonly void Apply(int current)
        {
            int min = ToInteger(_aspectMin.X / _aspectMin.Y);
            int max = ToInteger(_aspectMax.X / _aspectMax.Y);
            bool isMeant = _clampMode switch
            {
                ClampMode.AllAspects => true,
                ClampMode.ClampToMinOnly when current > min => true,
                ClampMode.ClampToMaxOnly when current < max => true,
                _ => min <= current && current < max,
            };
            if (!isMeant)
                return;
            foreach (var activator in _activators ?? [])
                activator.Apply();
            // With (4, 3) and (16, 9) the bounds are 1333 and 1777, so a 3:2 screen at 1500 gives
            // 167 / 444, about 0.38. Aspects outside the bounds are held at 0 or 1. Equal bounds
            // would divide by zero and give 0 instead.
            ApplyTransformables(min == max ? 0 : Numbers.Clamp01((current - min) / (float)(max - min)));
        }

        public readonly void ApplyTransformables(float ratio)
        {
            foreach (var transformable in _transformables ?? [])
                transformable.Apply(ratio);
        }
    }

    [Authored]
    bool _rescaleOnAwake = true;

    [Authored]
    List<Transformer> _transformers = [];

    int _previousAspectRatio;

    /// <summary>
    /// Whole numbers let OnFrame compare aspects exactly, without float noise counting as a change.
    /// </summary>
    static int ToInteger(float aspect) => (int)MathF.Floor(aspect * AspectPrecision);

    /// <summary>
    /// The window's shape stands in while there is no GUI camera. The cast keeps the division from
    /// dropping its fraction.
    /// </summary>
    static int CurrentAspect => ToInteger(CameraManager.Instance.GUICamera?.Aspect ?? Window.Width / (float)Window.Height);

    protected override void OnWake()
    {
        if (_rescaleOnAwake)
            Rescale();
    }

    /// <summary>
    /// Follows a resized window in the editor only. Elsewhere the shape is applied on waking and
    /// whenever Rescale is called.
    /// </summary>
    protected override void OnFrame()
    {
        if (App.IsEditor && CurrentAspect != _previousAspectRatio)
            Rescale();
    }

    public void Rescale()
    {
        if (_transformers.Count == 0)
            return;
        _previousAspectRatio = CurrentAspect;
        foreach (var transformer in _transformers)
            transformer.Apply(_previousAspectRatio);
    }
}
