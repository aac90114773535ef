/*
 * Gives the whirl's renderers the average tint of what is in the jar. They are collected once on
 * waking, and each tint update runs the base mixture first and then paints them. Without an
 * animation object the array stays empty and only the base mixture is tinted.
 */
namespace Corvel.QZB;

/// <summary>What is in the jar gives the whirl its colour.</summary>
public class BlenderBowlContent : DynamicLiquidSolidMixture
{
    static readonly Shader? s_greys = Shaders.ByName("Corvel Studios/Icing");
    public SceneObject? m_AnimationObject;
    protected Renderer[] m_AnimationRenderer = [];

    protected override void OnWake()
    {
        base.OnWake();
        if (m_AnimationObject == null)
            return;
        m_AnimationRenderer = [.. m_AnimationObject.GetAllInChildren<Renderer>(true)];
        foreach (var painter in m_AnimationRenderer)
            if (s_greys is not null && painter.OwnMaterial is { } material)
                material.Shader = s_greys;
    }

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        base.UpdateContentAverageTint(liquidRatio, solidRatio, averageTint);
        foreach (var painter in m_AnimationRenderer)
            Tint(painter, averageTint);
    }

    /// <summary>Its alpha belongs to the whirl, which fades while it is blended.</summary>
    static void Tint(Renderer painter, Color tint)
    {
        if (painter.OwnMaterial is not { } material)
            return;
        // The material's colour is kept before painting and put back after it, so a fade running
        // on its alpha is not disturbed by a new tint.
        var own = material.Color;
        MixtureLayer.Paint(painter, tint);
        material.Color = own;
    }
}
