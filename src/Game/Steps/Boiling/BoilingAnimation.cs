/*
 * Plays the boiling and the boiling over of a pot and fades its picture in and out. Boil starts
 * the boiling state at time 0, SetNormalizedTime then moves it along with the heat, Fail switches
 * to the boiling over, and Stop disables the player until the next Play. Fade works on copies of
 * the materials, which Materials makes when first asked and OnDestroyed destroys.
 */
namespace Corvel;

/// <summary>The boiling picture: runs with the heat of the stove, and fades whenever the heat falls.</summary>
public class BoilingAnimation : Component, IBoilingAnimation
{
    public const string BOILING_ANIMATION_CLIP = "BoilingEvolution";
    public const string FAIL_ANIMATION_CLIP = "SoupFail";
    public const string NormalizedTimeParameterName = "NormalizedTime";
    public const float BOILING_ANIMATION_FADE_TIME = 0.5f;
    const float CalmTime = 0.25f;
    static readonly int s_normalizedTime = StateGraph.HashOf(NormalizedTimeParameterName);

    [Authored]
    StatePlayer? _animator;

    [Authored]
    Renderer[] _renderersToFade = [];

    readonly List<Material> _materials = [];
    TweenSequence? _fadeSequence;
    /// <summary>
    /// The alpha last asked for, not the one now visible. NaN equals nothing, so the first Fade
    /// always passes the comparison.
    /// </summary>
    float _alpha = float.NaN;

    /// <summary>The pot whose content boils.</summary>
    protected static Bowl? Pot =>
        RecipeManager.Instance.TryGetCurrentStepBowl(out var bowl) ? bowl
        : RecipeManager.Instance.GetCurrentRecipeStep()?.RecipeStepDessert() is { } dish
            ? RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(dish)?.Get<Bowl>()
        : null;

    /// <summary>Own ones, so that nothing else fades along.</summary>
    protected List<Material> Materials
    {
        get
        {
            if (_materials.Count > 0)
                return _materials;
            if (_renderersToFade.Length == 0)
                _renderersToFade = [.. GetAllInChildren<MeshPainter>(true)];
            // One copy for each shared material, not for each renderer: five renderers on two
            // materials get two copies, and those that shared before still do. ToArray finishes
            // the grouping before the loop swaps the materials.
            foreach (var group in _renderersToFade.Where(r => r.SharedMaterial is not null).GroupBy(r => r.SharedMaterial!).ToArray())
            {
                var own = new Material(group.Key);
                _materials.Add(own);
                foreach (var painter in group)
                    painter.SharedMaterial = own;
            }
            return _materials;
        }
    }

    protected override void OnDestroyed()
    {
        // The fade must end before the materials it writes to are destroyed.
        _fadeSequence?.Kill();
        foreach (var own in _materials)
            Destroy(own);
        _materials.Clear();
    }

    void Play(string state, float fade = 0)
    {
        if (_animator == null)
            return;
        // Stop may have disabled the player.
        _animator.Enabled = true;
        _animator.FadeTo(state, fade);
    }

    /// <summary>What has boiled over before melts away.</summary>
    public void Boil()
    {
        Play(BOILING_ANIMATION_CLIP, CalmTime);
        // SoupBoilingAnimation overrides this and takes zero as the sign that its pieces are raw
        // again.
        SetNormalizedTime(0);
    }

    public void Fail() => Play(FAIL_ANIMATION_CLIP);

    public void Stop() => _animator.Live?.Enabled = false;

    public virtual void SetNormalizedTime(float normalizedTime) => _animator.Live?.SetFloat(s_normalizedTime, normalizedTime);

    /// <summary>Asked in every frame of heating: a fade on its way there goes on.</summary>
    public void Fade(float newAlpha)
    {
        // Asking for Materials also makes the copies that the loop below needs. With none found,
        // _alpha stays unset, so a later call tries again.
        if (newAlpha == _alpha || Materials.Count == 0)
            return;
        _alpha = newAlpha;
        // Otherwise the old fade and the new one would both pull at the same alpha.
        _fadeSequence?.Kill();
        _fadeSequence = Tweens.Sequence(this);
        foreach (var own in _materials)
            _fadeSequence.Join(Tweens.Fade(own, newAlpha, BOILING_ANIMATION_FADE_TIME));
    }
}
