/*
 * Empties a bowl by sliding or shrinking its content, and adds sound or refilling to two other
 * ingredient animations. The two content animations work alike: Initialize turns a duration into a
 * speed, and UpdateContent applies it once per frame. A duration of zero or less gives speed zero,
 * so nothing moves. The other two hook into the steps of their base classes.
 */
using Corvel.QZB;

namespace Corvel;

/// <summary>What is in the bowl slides away to the left.</summary>
public class MovingContentBowlAnimation : Component, IBowlContentAnimation
{
    public List<Transform> m_Content = [];
    public Transform? m_Left;
    public SceneObject? m_BowlAsset;

    [NotAuthored]
    public float _xDistancePerSecond;

    static float HalfOf(SceneObject? thing) => thing?.Get<Renderer>()?.Bounds.Extents.X ?? 0;

    /// <summary>
    /// The content crosses the full width of the bowl in the given time: a half width of 150 over 2
    /// seconds gives 150 per second.
    /// </summary>
    public void Initialize(float animationDuration) =>
        _xDistancePerSecond = animationDuration <= 0 ? 0 : 2 * HalfOf(m_BowlAsset) / animationDuration;

    public void UpdateContent()
    {
        foreach (var content in m_Content)
        {
            content.LocalPosition -= new Vector3(_xDistancePerSecond * Time.Delta, 0);
            // Hidden once its left edge has passed the marker; without a marker it just slides on.
            if (m_Left != null && m_Left.LocalPosition.X > content.LocalPosition.X - HalfOf(content.Owner))
                content.Owner.Active = false;
        }
    }
}

/// <summary>What is in the bowl gets smaller until nothing is left.</summary>
public class ScaleContentBowlAnimation : Component, IBowlContentAnimation
{
    [Authored]
    Transform? _content;

    Vector3 _scalePerSecond;

    /// <summary>
    /// The scale at this moment is spread over the duration, so it must be called before shrinking
    /// starts; depth is kept.
    /// </summary>
    public void Initialize(float animationDuration) =>
        _scalePerSecond = _content == null || animationDuration <= 0 ? default : (_content.LocalScale / animationDuration) with { Z = 0 };

    public void UpdateContent() => _content.Live?.LocalScale -= _scalePerSecond * Time.Delta;
}

public class MixinAnimation : TappableIngredientParticleAnimation
{
    [Authored]
    SoundClip? _tiltAnimationSFX;

    protected override void PlayAnimationClip(string clipName)
    {
        base.PlayAnimationClip(clipName);
        // The clip name decides, so other clips of the same animation stay without this sound.
        if (_tiltAnimationSFX != null && clipName == m_InAnimationName)
            AudioManager.Instance?.PlaySFX(_tiltAnimationSFX);
    }
}

/// <summary>A spoon that is filled again after each portion.</summary>
public class MultipleSpoonAnimation : SpoonAnimation
{
    Vector3? _assetOriginalLocalPosition;

    protected override void OnAddAnimationStarted()
    {
        // Read before the base starts the drop, which moves the asset.
        _assetOriginalLocalPosition = m_Asset?.Transform.LocalPosition;
        base.OnAddAnimationStarted();
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        // The base has just hidden the asset and the fall has faded its sprites; both are undone
        // for the next portion.
        EnableAsset(true);
    }

    public void EnableAsset(bool enable)
    {
        m_Asset.Live?.Active = enable;
        foreach (var sprite in m_Sprites)
            sprite.Color = sprite.Color.WithAlpha(1);
    }

    protected override void OnAnimationSequenceEnded()
    {
        base.OnAnimationSequenceEnded();
        if (m_Asset != null && _assetOriginalLocalPosition is { } place)
            m_Asset.Transform.LocalPosition = place;
    }
}
