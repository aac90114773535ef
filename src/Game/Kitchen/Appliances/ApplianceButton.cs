/*
 * Shows one tool as a button and remembers its name. Init stores the name, switches the icon and
 * cuts it to the button's window through SetMask; ApplianceMenu calls Init after loading and reads
 * the name back on a tap.
 */
namespace Corvel.QZB;

/// <summary>One tool of the menu.</summary>
public class ApplianceButton : UIButton
{
    public static readonly Color SELECTED_COLOR = new(0.5f, 0.5f, 0.5f);
    public const string DEFAULT_MASK_SHADER_NAME = "Corvel Studios/World Space Mask";

    [NotAuthored]
    public string m_ApplianceName = "";

    public CorvelSprite? m_ApplianceIcon;
    public Color m_SelectionColor = SELECTED_COLOR;
    public ClipPlayer? m_RotationAnimation;
    public Texture? m_MaskTexture;
    public Transform? m_MaskAnchor;
    public string m_MaskName = DEFAULT_MASK_SHADER_NAME;

    public virtual void Init(string applianceType)
    {
        // Set before the icon is checked, so a button without an icon still reports its tool.
        m_ApplianceName = applianceType;
        if (m_ApplianceIcon == null)
            return;
        m_ApplianceIcon.SwitchSprite(applianceType);
        // In ApplianceButtonEnhanced this reaches the override before the animation is loaded, so
        // only the icon is masked by this call.
        SetMask();
    }

    public virtual void SetSelected(bool selected)
    {
        if (m_RotationAnimation == null)
            return;
        if (selected)
            m_RotationAnimation.Play();
        else
            m_RotationAnimation.Stop();
    }

    public virtual void SetMask()
    {
        if (m_MaskAnchor != null)
            Mask(m_ApplianceIcon, m_MaskAnchor);
    }

    protected void Mask(CorvelSprite? sprite, Transform anchor)
    {
        // If no shader has that name, the sprite keeps the look it had.
        if (Shaders.ByName(m_MaskName) is { } shader)
            WorldSpaceMaskApplianceIcons.Mask(sprite, shader, anchor, m_MaskTexture);
    }
}
