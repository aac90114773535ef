/*
 * Menu buttons that show a tool by its type name: the name picks the icon sprite and, in the
 * enhanced button, also a prefab animation and a mini icon sprite. Init loads these and runs
 * SetMask, which hands the icon and the animation's sprites to a world space mask around an
 * anchor. From then on the enhanced button replays its animation from OnFrame, with a pause
 * between two runs.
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
        m_ApplianceName = applianceType;
        // Without an icon the name is still stored, but no sprite is switched and SetMask is not
        // called from here.
        if (m_ApplianceIcon == null)
            return;
        m_ApplianceIcon.SwitchSprite(applianceType);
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
        if (Shaders.ByName(m_MaskName) is { } shader)
            WorldSpaceMaskApplianceIcons.Mask(sprite, shader, anchor, m_MaskTexture);
    }
}

/// <summary>A better tool shows what it can do.</summary>
public class ApplianceButtonEnhanced : ApplianceButton
{
    public const float DELAY_BETWEEN_ANIMATION = 1.1f;
    public const string MINI_ICONS_SUFFIX = "_MiniIcons";

    public Transform? m_AnimationsContainer;
    ClipPlayer? m_Animation;
    public CorvelSprite? m_MiniIcons;
    /// <summary>
    /// Doubles as the running countdown, so a value set from outside holds for the first pause;
    /// later ones start from DELAY_BETWEEN_ANIMATION.
    /// </summary>
    public float m_DelayBetweenAnimation = DELAY_BETWEEN_ANIMATION;
    public bool m_LoadApplianceAnimation = true;

    public override void Init(string applianceType)
    {
        base.Init(applianceType);
        // The existence check stands before the load, so a tool without an animation prefab skips
        // it and still gets its icon and mini icons.
        if (
            m_AnimationsContainer != null
            && m_LoadApplianceAnimation
            && Assets.Exists("Prefabs/GameScene/ApplianceButton/ApplianceAnimation_" + applianceType)
            && RecipeAssetsLoader.LoadAssetItem<ClipPlayer>("ApplianceAnimation_" + applianceType, "ApplianceButton") is { } shown
        )
        {
            m_Animation = shown;
            shown.Owner.MoveUnder(m_AnimationsContainer.Owner, keepWorld: false);
            (shown.Transform.LocalPosition, shown.Transform.LocalScale) = (new Vector3(0, 0, -2), Vector3.One);
            // On a first Init, base.Init ran SetMask while m_Animation was still null, so it has
            // to run again to reach the sprites just loaded.
            SetMask();
        }
        m_MiniIcons.Live?.SwitchSprite(applianceType + MINI_ICONS_SUFFIX);
    }

    public override void SetMask()
    {
        base.SetMask();
        if (m_Animation != null && m_AnimationsContainer != null)
            foreach (var sprite in m_Animation.GetAllInChildren<CorvelSprite>(true))
                Mask(sprite, m_AnimationsContainer);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_Animation == null || m_Animation.IsPlaying())
            return;
        // Counts down only while the clip stands still. Once the rest is zero or less, the next
        // frame refills it and plays.
        if (m_DelayBetweenAnimation > 0)
        {
            m_DelayBetweenAnimation -= Time.Delta;
            return;
        }
        m_DelayBetweenAnimation = DELAY_BETWEEN_ANIMATION;
        m_Animation.Play();
    }
}
