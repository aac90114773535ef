/*
 * Extends the tool button with an animation and a strip of small icons, both found by the tool's
 * name. Init loads the animation into its container and masks it; OnFrame then replays it with a
 * pause after each run.
 */
namespace Corvel.QZB;

/// <summary>A better tool shows what it can do.</summary>
public class ApplianceButtonEnhanced : ApplianceButton
{
    public const float DELAY_BETWEEN_ANIMATION = 1.1f;
    public const string MINI_ICONS_SUFFIX = "_MiniIcons";

    public Transform? m_AnimationsContainer;
    ClipPlayer? m_Animation;
    public CorvelSprite? m_MiniIcons;
    /// <summary>
    /// Serves as the running countdown too. The authored value sets only the first wait; later ones
    /// start from DELAY_BETWEEN_ANIMATION.
    /// </summary>
    public float m_DelayBetweenAnimation = DELAY_BETWEEN_ANIMATION;
    public bool m_LoadApplianceAnimation = true;

    public override void Init(string applianceType)
    {
        base.Init(applianceType);
        // Has is asked before loading, so a tool without an animation skips the load and shows its
        // icon alone.
        if (
            m_AnimationsContainer != null
            && m_LoadApplianceAnimation
            && RecipeAssetsLoader.Has("ApplianceAnimation_" + applianceType, "ApplianceButton")
            && RecipeAssetsLoader.LoadAssetItem<ClipPlayer>("ApplianceAnimation_" + applianceType, "ApplianceButton") is { } shown
        )
        {
            m_Animation = shown;
            shown.Owner.MoveUnder(m_AnimationsContainer.Owner, keepWorld: false);
            (shown.Transform.LocalPosition, shown.Transform.LocalScale) = (new Vector3(0, 0, -2), Vector3.One);
            // The call made by base.Init came before m_Animation was set, so the new sprites still
            // need their mask.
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
        // Time counts down only while the clip stands still, which makes the pause run from its
        // end and not from its start.
        if (m_Animation == null || m_Animation.IsPlaying())
            return;
        if (m_DelayBetweenAnimation > 0)
        {
            m_DelayBetweenAnimation -= Time.Delta;
            return;
        }
        m_DelayBetweenAnimation = DELAY_BETWEEN_ANIMATION;
        m_Animation.Play();
    }
}
