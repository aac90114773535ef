/*
 * Runs the blending in a jar: clips show the whirl while the layers of fruit fade out.
 * UpdateBlendingAnimation is called with the running time; it reports the progress, starts the
 * start clip once, passes the speed on to the clips and hides the layers. OnStepChanged ends the
 * whirl with an end clip or a fade. ResetBlendingStep brings layers, bowl and clips back to the
 * beginning and also runs on start. Clips are optional: an empty name means there is none.
 */
namespace Corvel.QZB;

/// <summary>The jar of a blender: its layers blend away while a clip shows the whirl.</summary>
public class BlenderContentController : BowlContentController
{
    public const string LAYER_PATH = "SpecialIngredient/IngredientLayer/Blender";
    public const float LAYER_FADE_OUT_DURATION = 0.5f;

    public BlenderLayerController? m_BlenderLayerController;
    public ClipPlayer? m_BlenderAnimation;
    public string m_BlenderStartAnimationName = "";
    public string m_BlenderCycleAnimationName = "";
    public string m_BlenderEndAnimationName = "";
    public float m_LayerFadeOutDuration = LAYER_FADE_OUT_DURATION;
    public float m_FadeBlenderAnimationEndDuration = 1;
    public bool m_FadeBlenderAnimationEnd;
    public bool m_ForceExplosionColor;
    public bool m_UseContentExplosionColor;
    public bool LowerBlendDurationOverride;
    public Color m_ExplosionColor = Color.White;
    public int LowerBlenderDurationAmount;
    /// <summary>
    /// Set by the first animated update and cleared by ResetBlendingStep, so the start clip is
    /// played once for each blending.
    /// </summary>
    protected bool m_BlenderAnimationStarted;

    public BlenderContentController() => m_LayerPath = LAYER_PATH;

    public bool ForceExplosionColor => m_ForceExplosionColor;
    public Color ExplosionColor => m_ExplosionColor;
    public bool UseContentExplosionColor => m_UseContentExplosionColor;

    protected override void OnStart()
    {
        base.OnStart();
        ResetBlendingStep();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BlenderAnimation = null;
    }

    // ---- the fruit ----

    public override Vector3 GetBottomPosition() =>
        m_BlenderLayerController == null ? base.GetBottomPosition() : m_BlenderLayerController.FindGround();

    /// <summary>A liquid fills the jar from below, but is seen to fall onto what lies in it.</summary>
    public override float? LandingHeight => base.LandingHeight is { } surface ? MathF.Max(surface, GetBottomPosition().Y) : null;

    /// <summary>
    /// Left empty so that nothing is placed here; the layer controller is told of the piece in
    /// OnSpecialIngredientAdded.
    /// </summary>
    protected override void PositionSpecialIngredient(SpecialIngredient specialIngredient) { }

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        m_BlenderLayerController.Live?.OnSpecialIngredientAdded(specialIngredient);
    }

    protected override void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientRemoved(specialIngredient);
        m_BlenderLayerController.Live?.OnSpecialIngredientRemoved(specialIngredient);
    }

    // ---- blending ----

    public virtual void UpdateBlendingAnimation(float speed, float timer, float duration)
    {
        // A duration of 0 counts as fully mixed, which also avoids dividing by it.
        OnMixingAction(duration > 0 ? timer / duration : 1);
        if (m_BlenderAnimation != null)
        {
            if (!m_BlenderAnimationStarted)
                StartBlenderAnimation();
            SetBlenderAnimationSpeed(speed);
        }
        // The layers read a ratio of 0 as gone, not as untouched. With a fade of 0.5 seconds, a
        // timer of 0.25 gives 0.5 and half the alpha; from 0.5 on, 0 is passed and the pictures
        // are switched off. A fade duration of 0 fails the comparison first, so it is not divided
        // by.
        HideLayers(timer < m_LayerFadeOutDuration ? timer / m_LayerFadeOutDuration : 0);
    }

    protected virtual void HideLayers(float ratio) => m_BlenderLayerController.Live?.HideLayers(ratio);

    /// <summary>
    /// Gives null for an empty name or a missing player, so callers need only one test before they
    /// use the player.
    /// </summary>
    ClipState? Clip(string name) => name.Length == 0 || m_BlenderAnimation == null ? null : m_BlenderAnimation[name];

    protected virtual void StartBlenderAnimation()
    {
        // Set even when there is no start clip; SetBlenderAnimationSpeed then goes straight to the
        // cycle clip.
        m_BlenderAnimationStarted = true;
        if (Clip(m_BlenderStartAnimationName) is not null)
            m_BlenderAnimation!.Play(m_BlenderStartAnimationName);
    }

    /// <summary>
    /// The start clip has precedence: while it plays, only its speed follows the blender. When it
    /// is over, the cycle clip is played, and played again on a later call if it has run out.
    /// </summary>
    protected virtual void SetBlenderAnimationSpeed(float speed)
    {
        if (Clip(m_BlenderStartAnimationName) is { IsPlaying: true } start)
            start.Speed = speed;
        else if (Clip(m_BlenderCycleAnimationName) is { } cycle)
        {
            if (!cycle.IsPlaying)
                m_BlenderAnimation!.Play(m_BlenderCycleAnimationName);
            cycle.Speed = speed;
        }
    }

    /// <summary>
    /// Shows the layers and clears their mixed ratios before the bowl works out its tint and
    /// resets; the clips come last.
    /// </summary>
    public virtual void ResetBlendingStep()
    {
        if (m_BlenderLayerController != null)
        {
            m_BlenderLayerController.ShowLayers();
            foreach (var layer in m_BlenderLayerController.Layers)
                layer.MixedRatio = 0;
        }
        if (Get<Bowl>() is { } bowl)
        {
            bowl.UpdateAverageTint();
            bowl.Reset();
        }
        m_BlenderAnimationStarted = false;
        ResetAnimation();
    }

    /// <summary>
    /// An empty name is not an error, only a named clip that the player does not have. The player
    /// itself must not be null, which ResetAnimation checks first.
    /// </summary>
    bool IsMissing(string name)
    {
        if (name.Length == 0 || m_BlenderAnimation!.Has(name))
            return false;
        Log.Error($"m_BlenderAnimation is missing clip: {name}", this);
        return true;
    }

    /// <summary>
    /// Goes through start, cycle and end clip in turn. A named clip that is missing ends the reset
    /// at that point, so the steps after it, including the return of the alpha, do not run.
    /// </summary>
    protected virtual void ResetAnimation()
    {
        if (m_BlenderAnimation == null || IsMissing(m_BlenderStartAnimationName))
            return;
        if (Clip(m_BlenderStartAnimationName) is { } start)
        {
            // Speed and time are set to 0 before playing, so the whirl waits at its first frame
            // until SetBlenderAnimationSpeed moves it.
            start.Speed = 0;
            start.Time = 0;
            m_BlenderAnimation.Play(m_BlenderStartAnimationName);
        }
        if (IsMissing(m_BlenderCycleAnimationName))
            return;
        Clip(m_BlenderCycleAnimationName)?.Speed = 0;
        if (IsMissing(m_BlenderEndAnimationName))
            return;
        if (m_BlenderEndAnimationName.Length > 0)
            m_BlenderAnimation.Stop(m_BlenderEndAnimationName);
        ResetFadedBlenderAnimation();
    }

    public virtual void StopAnimatedLayers() { }

    public virtual void OnStepChanged()
    {
        // An end clip that is already playing is not started again. Without an end clip the test
        // passes too, and the fade gets its chance.
        if (Clip(m_BlenderEndAnimationName) is not { IsPlaying: true })
            PlayEndBlenderAnimation();
    }

    public virtual void PlayEndBlenderAnimation()
    {
        // The end clip wins; the fade is used only when there is no such clip and the flag asks
        // for it.
        if (Clip(m_BlenderEndAnimationName) is { } end)
        {
            end.Speed = 1;
            m_BlenderAnimation!.Play(m_BlenderEndAnimationName);
        }
        else if (m_BlenderAnimation != null && m_FadeBlenderAnimationEnd)
            FadeBlenderAnimation();
    }

    public void FadeBlenderAnimation()
    {
        foreach (var painter in m_BlenderAnimation!.GetAllInChildren<MeshPainter>())
            if (painter.OwnMaterial is { } material)
                Tweens.Fade(material, 0, m_FadeBlenderAnimationEndDuration).With(painter);
    }

    public void ResetFadedBlenderAnimation()
    {
        foreach (var painter in m_BlenderAnimation!.GetAllInChildren<MeshPainter>())
        {
            if (painter.OwnMaterial is not { } material)
                continue;
            // The fade has to be killed first, or it would go on lowering the alpha that is set to
            // 1 here.
            Tweens.Kill(material);
            material.Color = material.Color.WithAlpha(1);
        }
    }
}
