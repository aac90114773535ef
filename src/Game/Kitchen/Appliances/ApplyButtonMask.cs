/*
 * Masks a button's pictures once at start, for buttons set up without ApplianceButton. The icon is
 * tried first, and the sprites of the animation are masked only when that gives false.
 */
namespace Corvel.QZB;

/// <summary>Cuts a tool's picture, or all pictures of its animation, to the window of its button.</summary>
public class ApplyButtonMask : Component
{
    public bool m_ApplyMask = true;
    public Texture? m_MaskTexture;
    public SceneObject? m_MaskAnchor;
    public string m_MaskName = ApplianceButton.DEFAULT_MASK_SHADER_NAME;
    public CorvelSprite? m_ApplianceIcon;
    public SceneObject? m_AnimationsContainer;
    public ClipPlayer? m_Animation;

    protected override void OnStart()
    {
        if (m_ApplyMask)
            SetMask();
    }

    public virtual void SetMask()
    {
        // The anchor is needed even where only the animation is masked, since nothing is tried
        // without it.
        if (m_MaskAnchor == null || Shaders.ByName(m_MaskName) is not { } shader)
            return;
        if (
            WorldSpaceMaskApplianceIcons.Mask(m_ApplianceIcon, shader, m_MaskAnchor.Transform, m_MaskTexture)
            || m_AnimationsContainer == null
            || m_Animation == null
        )
            return;
        // These sprites are cut around the animation's container, not around m_MaskAnchor.
        foreach (var sprite in m_Animation.GetAllInChildren<CorvelSprite>(true))
            WorldSpaceMaskApplianceIcons.Mask(sprite, shader, m_AnimationsContainer.Transform, m_MaskTexture);
    }
}
