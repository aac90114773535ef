/*
 * Shows a sauce forming: the whirling picture fades out while the blended sprites take the average
 * tint and the liquid level rises. UpdateBlendingAnimation runs this each time from the elapsed
 * part of the first duration it was given, and sets the level before it fits the whirl's height to
 * it. OnWake notes the liquid level and sprite colours from before the blending, which Reset
 * restores; a newly added ingredient brings back the level alone.
 */
namespace Corvel.QZB;

/// <summary>A thick sauce: what whirls turns into it, and it rises until the jar is full.</summary>
public class SandwichBlenderContentController : BlenderContentController
{
    public const float MAX_FILL_LIQUID_THRESHOLD_ON_BLENDING = 0.01f;

    const float NarrowestWhirl = 0.72f;
    const float Flat = 0.0001f;
    const float ClimbTime = 0.35f;

    public CorvelSprite[]? m_BlendedSprites;
    public float m_MaxBlendedAlpha = 0.7f;
    public float m_MaxLiquidFillRatio = 0.8f;
    protected Color m_AverageTint = Color.White;
    protected Renderer[]? m_AnimationRenderers;
    protected DynamicMixture? m_DynamicMixture;
    protected float m_CurrentRatio;
    /// <summary>
    /// The duration that the first update after a Reset brought, with 0 for none yet. Progress is
    /// measured against it, so a duration that changes during the blend does not make the picture
    /// jump.
    /// </summary>
    protected float m_FirstSetDuration;
    protected Color[] m_OriginalBlendedSpriteColors = [];
    float _unblendedFullRatio;

    protected override void OnWake()
    {
        base.OnWake();
        m_AnimationRenderers = m_BlenderAnimation == null ? null : [.. m_BlenderAnimation.GetAllInChildren<Renderer>(true)];
        m_DynamicMixture = CurrentBowlContent as DynamicMixture;
        _unblendedFullRatio = m_DynamicMixture?.m_LiquidFullRatio ?? 0;
        // Must be copied before the call below, which sets the sprites' alpha to 0. Without
        // sprites the copy is empty, so the loop in Reset has nothing to index.
        m_OriginalBlendedSpriteColors = [.. (m_BlendedSprites ?? []).Select(s => s.Color)];
        UpdateBlendedSprites(0);
    }

    void UpdateBlendedSprites(float ratio)
    {
        if (m_BlendedSprites is null)
        {
            Log.Error("m_BlendedSprites is null.", this);
            return;
        }
        foreach (var sprite in m_BlendedSprites)
        {
            // The ratio serves both as share of the tint and as alpha: 0.4 moves the colour 40
            // percent towards the tint at alpha 0.4. From m_MaxBlendedAlpha on, the alpha comes
            // from the Lerp instead. Each call starts from the sprite's present colour, so
            // repeated calls add up.
            var color = Color.Lerp(sprite.Color, m_AverageTint, Numbers.Clamp01(ratio));
            sprite.Color = ratio < m_MaxBlendedAlpha ? color.WithAlpha(ratio) : color;
        }
    }

    void SetAnimationAlpha(float alpha)
    {
        if (m_AnimationRenderers is null)
            Log.Error("m_AnimationRenderers is null.", this);
        else
            foreach (var painter in m_AnimationRenderers)
                if (painter.OwnMaterial is { } material)
                    material.Color = material.Color.WithAlpha(alpha);
                else
                    Log.Error("renderer.material is null.", this);
    }

    public override void UpdateBlendingAnimation(float speed, float timer, float duration)
    {
        base.UpdateBlendingAnimation(speed, timer, duration);
        if (m_FirstSetDuration == 0)
            m_FirstSetDuration = duration;
        // With a first duration of 10, a timer of 5 gives 0.5, and the whirl is half faded. A
        // duration of zero counts as finished.
        m_CurrentRatio = m_FirstSetDuration > 0 ? Numbers.Clamp01(timer / m_FirstSetDuration) : 1;
        SetAnimationAlpha(1 - m_CurrentRatio);
        UpdateBlendedSprites(1);
        UpdateJarContent(m_CurrentRatio);
        if (m_DynamicMixture != null)
            FitWhirl(m_DynamicMixture.m_LiquidFullRatio / m_MaxLiquidFillRatio, timer);
    }

    void UpdateJarContent(float ratio)
    {
        if (m_DynamicMixture == null)
        {
            Log.Error("m_DynamicMixture is null.", this);
            return;
        }
        foreach (var content in m_BowlContents)
            if (content is DynamicMixture mixture)
                mixture.m_FillLiquidTreshold = MAX_FILL_LIQUID_THRESHOLD_ON_BLENDING;
        // The level only rises here, and progress lifts it no higher than m_MaxLiquidFillRatio:
        // from 0.3, a ratio of 0.1 leaves 0.3, 0.5 gives 0.5, and 1 gives 0.8.
        m_DynamicMixture.m_LiquidFullRatio = MathF.Max(m_DynamicMixture.m_LiquidFullRatio, MathF.Min(ratio, m_MaxLiquidFillRatio));
        m_DynamicMixture.SetMixtureRatio(1);
    }

    /// <summary>It reaches as high as what whirls, once it has climbed up through the pieces, and the jar is narrower below.</summary>
    void FitWhirl(float height, float timer)
    {
        // At half of ClimbTime the whirl has half its height. Flat keeps the scale just above zero
        // when the timer is 0.
        height *= Numbers.Clamp(timer / ClimbTime, Flat, 1);
        // A height of 0.5 gives a width of 0.72 + 0.28 * 0.5 = 0.86.
        m_BlenderAnimation.Live?.Transform.LocalScale = new Vector3(Numbers.Lerp(NarrowestWhirl, 1, height), height, 1);
    }

    /// <summary>As long as nobody blends, nothing whirls.</summary>
    protected override void ResetAnimation()
    {
        base.ResetAnimation();
        FitWhirl(1, 0);
    }

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        base.UpdateContentAverageTint(liquidRatio, solidRatio, averageTint);
        // Kept for UpdateBlendedSprites, so a new tint shows with the next update of the blend.
        m_AverageTint = averageTint;
    }

    /// <summary>Fresh oil stands low again in a jar that was full of sauce.</summary>
    public override void OnIngredientAdded(Ingredient ingredient, float quantity, bool isTransfer)
    {
        // What arrives by transfer leaves the level as it is.
        if (!isTransfer && m_DynamicMixture != null)
            m_DynamicMixture.m_LiquidFullRatio = _unblendedFullRatio;
        base.OnIngredientAdded(ingredient, quantity, isTransfer);
    }

    public override void Reset()
    {
        if (m_DynamicMixture != null)
        {
            m_DynamicMixture.m_LiquidFullRatio = _unblendedFullRatio;
            (m_DynamicMixture as DynamicLiquidMixture)?.ForceUpdateLiquid();
        }
        SetAnimationAlpha(0);
        for (int i = 0; i < m_OriginalBlendedSpriteColors.Length; i++)
            m_BlendedSprites![i].Color = m_OriginalBlendedSpriteColors[i];
        // Zero lets the next blend set its own first duration.
        m_FirstSetDuration = m_CurrentRatio = 0;
    }
}
