using Corvel.QZB.Steps.ApplyTexture;

namespace Corvel.QZB.Desserts.Cake;

/// <summary>
/// The sheet that falls on the cake when its pattern is chosen, and is patted until it fits, with a piped edge at last. Each shape has its own.
/// </summary>
public class CakeFondant : Component
{
    const string Waiting = "Waiting";
    const string Lying = "Lying";
    const float FallTime = 0.9f;
    const float PipingTime = 0.5f;
    static readonly int s_start = StateGraph.HashOf("Start");
    static readonly int s_tap = StateGraph.HashOf("Tap");
    static readonly int s_rightEnd = Shaders.Property("_PositionMax");

    [Authored(Find = FindIn.Parents)]
    Cake? _cake;

    [Authored]
    string _animationPath = "Prefabs/GameScene/Dessert/CakeFondantShapes/Fondant_";

    [Authored]
    string _sprinklesPath = "Prefabs/GameScene/Dessert/CakeSprinkles/CakeSprinkles_";

    [Authored]
    string _frostingPath = "Prefabs/GameScene/Dessert/CakeFondantIcing/CakeFondantIcing_";

    [Authored]
    SoundClip? _fondantFallSFX;

    [Authored]
    List<SoundClip> _fondantTapSFXList = [];

    readonly List<SceneObject> _instances = [];
    StatePlayer? _animator;
    SceneObject? _frosting;
    SceneObject? _sprinkles;
    TapToInvoke? _tap;
    TextureApplier? _pattern;
    int _fondantTapStateIndex;
    bool _isAwaited;

    bool HasPattern => _pattern is { IsChosen: true };

    protected override void OnWake() => _cake.Live?.ShapeSet += OnShapeSet;

    protected override void OnDestroyed()
    {
        _cake.Live?.ShapeSet -= OnShapeSet;
        _instances.Clear();
    }

    void OnShapeSet(CakeShape shape)
    {
        foreach (var part in _instances)
            Destroy(part);
        _instances.Clear();
        var sheet = Add(_animationPath, shape);
        (_animator, _tap) = (sheet?.GetInChildren<StatePlayer>(true), sheet?.GetInChildren<TapToInvoke>(true));
        _pattern = sheet?.GetInChildren<TextureApplier>(true);
        _pattern?.Applied += OnPatternChosen;
        (_sprinkles, _frosting) = (Add(_sprinklesPath, shape), Add(_frostingPath, shape));
        TakeOff();
    }

    SceneObject? Add(string path, CakeShape shape)
    {
        if (Assets.ByPath<SceneObject>(path + shape) is not { } template)
            return null;
        var part = Copy(template, Transform);
        _instances.Add(part);
        return part;
    }

    /// <summary>Not before the child has chosen a pattern: until then nothing hides its cake.</summary>
    public void Fall()
    {
        if (_instances.Count == 0 && _cake != null)
            OnShapeSet(_cake.Shape);
        _isAwaited = true;
        if (HasPattern)
            Drop();
    }

    void OnPatternChosen()
    {
        if (_isAwaited)
            Drop();
    }

    /// <summary>Also if no pattern pleased the child. Calls back when nothing of the cake is seen any more.</summary>
    public void Cover(Action covered)
    {
        if (_isAwaited)
            Drop();
        Tweens.Call(FallTime, covered, this);
    }

    void Drop()
    {
        _isAwaited = false;
        if (_animator == null)
            return;
        _animator.SetTrigger(s_start);
        AudioManager.Instance?.PlaySFX(_fondantFallSFX);
    }

    public void SetTappable(bool isTappable) => _tap.Live?.Enabled = isTappable;

    /// <summary>The sugar pearls lie on the piped edge.</summary>
    public void SetFrostingEnabled(bool isEnabled)
    {
        foreach (var part in (ReadOnlySpan<SceneObject?>)[_frosting, _sprinkles])
        {
            if (part is not { IsDestroyed: false } || part.Active == isEnabled)
                continue;
            part.Active = isEnabled;
            if (isEnabled)
                Pipe(part);
        }
    }

    /// <summary>Grows around the cake from left to right.</summary>
    void Pipe(SceneObject edge)
    {
        if (
            edge.Get<Renderer>() is not { OwnMaterial: { } look } drawing
            || Shaders.ByName(SliceSection.HORIZONTAL_CLIP_SHADER) is not { } cut
        )
            return;
        look.Shader = cut;
        var seen = drawing.Bounds;
        look.SetFloat(s_rightEnd, seen.Min.X);
        Tweens
            .Value(seen.Min.X, seen.Max.X, PipingTime, x => look.SetFloat(s_rightEnd, x), this)
            .Done(() => look.SetFloat(s_rightEnd, float.MaxValue));
    }

    public void OnFondantTapStateChanged()
    {
        if (_fondantTapStateIndex < _fondantTapSFXList.Count)
            AudioManager.Instance?.PlaySFX(_fondantTapSFXList[_fondantTapStateIndex++]);
    }

    public void OnFinalStateReached()
    {
        SetTappable(false);
        PreparationEvent.Send();
    }

    /// <summary>Before its pattern was chosen, or before the first pat.</summary>
    internal void Restore(bool isLying)
    {
        Tweens.Kill(this);
        TakeOff();
        if (!isLying)
            _pattern.Live?.ForgetChoice();
        _isAwaited = isLying && !HasPattern;
        if (_animator == null)
            return;
        _animator.ResetTrigger(s_start);
        _animator.ResetTrigger(s_tap); // one pat too many waits for another moment
        _animator.Play(isLying && HasPattern ? Lying : Waiting);
    }

    void TakeOff()
    {
        _fondantTapStateIndex = 0;
        SetTappable(false);
        SetFrostingEnabled(false);
    }
}
