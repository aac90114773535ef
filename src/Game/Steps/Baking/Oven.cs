/*
 * Shows the state of the push-button appliance through a glowing filter, smoke, a particle burst
 * and rising batter. The hooks for rising and falling completion run the base first and then set
 * both alphas from CompletionRatio. In the Ok state a mould, if the dish is one, is told how far
 * to rise. Reset brings filter, burst and mould back for the next try.
 */
namespace Corvel.QZB;

/// <summary>Glows and smokes the more, the hotter it is; batter in a mould rises in it.</summary>
public class Oven : PushButtonApplianceTool
{
    const float CoolingTime = 0.45f;

    public Particles? m_BurstParticleSystem;
    public CorvelSprite? m_Filter;
    public OvenSmoke? m_OvenSmoke;
    public float m_MinFilterAlpha = 0.3f;
    public float m_MinSmokeAlpha = 0.15f;

    /// <summary>
    /// Looked up at each use, so it follows an exchanged dish; null when the dish is no mould.
    /// </summary>
    MoldInOven? Mold => Dessert.Live?.Get<MoldInOven>();

    public override void Init(RecipeItem? dessert)
    {
        base.Init(dessert);
        SetBurstParticleSystemActive(false);
        SetFilterAlpha();
    }

    public override void Reset()
    {
        base.Reset();
        // Comes after the base call, so that the filter shows the ratio which that call leaves
        // behind.
        SetFilterAlpha();
        SetBurstParticleSystemActive(false);
        ResetMold();
    }

    protected override void IncreaseCompletion(float increase)
    {
        base.IncreaseCompletion(increase);
        ShowHeat();
    }

    protected override void DecreaseCompletion()
    {
        base.DecreaseCompletion();
        ShowHeat();
    }

    protected override void NormalStateBehaviour()
    {
        base.NormalStateBehaviour();
        UpdateMoldRising();
    }

    /// <summary>The heat leaves before the food, which must not change its colour in the door.</summary>
    protected override void FinishedStateBehaviour()
    {
        base.FinishedStateBehaviour();
        // Tested after the base call, which may have moved the state on. The fade is tied to this
        // oven.
        if (CurrentState == State.ChangeStep && m_Filter != null && m_Filter.Get<Renderer>()?.OwnMaterial is { } glow)
            Tweens.Fade(glow, 0, CoolingTime).With(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (CurrentState != State.Success && subject is AnimationEventListener)
            SetBurstParticleSystemActive(true);
    }

    void ShowHeat()
    {
        SetFilterAlpha();
        SetSmokeAlpha();
    }

    protected void SetFilterAlpha()
    {
        // Spreads the ratio over what lies above the minimum: with 0.3, a completion of 0 gives
        // 0.3, 0.5 gives 0.3 + 0.7 * 0.5 = 0.65, and 1 gives 1. The smoke follows the same rule
        // from 0.15.
        if (m_Filter != null)
            SetMaterialAlpha(m_Filter.Get<Renderer>()?.OwnMaterial, m_MinFilterAlpha + (1 - m_MinFilterAlpha) * CompletionRatio);
    }

    protected void SetSmokeAlpha() => m_OvenSmoke.Live?.SetAlpha(m_MinSmokeAlpha + (1 - m_MinSmokeAlpha) * CompletionRatio);

    protected void SetMaterialAlpha(Material? material, float alpha)
    {
        if (material is null)
            Log.Warning("Material is null.", this);
        else
            material.Color = material.Color.WithAlpha(alpha);
    }

    public void SetBurstParticleSystemActive(bool isActive)
    {
        if (m_BurstParticleSystem == null)
            return;
        m_BurstParticleSystem.Play();
        m_BurstParticleSystem.Rewind();
        // Set after Play and Rewind, so that this has the last word on whether particles come.
        m_BurstParticleSystem.Emitting = isActive;
    }

    protected void ResetMold() => Mold?.Reset();

    protected void UpdateMoldRising()
    {
        // The share of the rising time that has passed; the mould itself ignores a smaller value
        // than before.
        if (CurrentState == State.Ok && Mold is { } mold)
            mold.UpdateRise(CupcakeRisingTime / CupcakeRisingLengthInOkState);
    }
}
