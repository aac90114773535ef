using Corvel.Animations.Interpolation;
using Corvel.UI.Components.Text;

namespace Corvel.QZB;

/// <summary>The strip with the pause button: there while a step is played.</summary>
public class BakingPausePanelController : Component
{
    public const string PAUSE_PANEL_PREFAB_PATH = "Prefabs/GameScene/";
    public const string PAUSE_PANEL_PREFAB_NAME = "PausePanelContainer";
    public const float SLIDE_DURATION = 0.3f;
    const float SamePlace = 1e-10f;

    static BakingPausePanelController? m_Instance;

    readonly List<LocalizedText> m_LocalizedText = [];
    public Vector3 SLIDE_OFFSET = new(0, 200);
    Vector3 m_DefaultPosition;
    InterpolationAnimation? m_Animation;
    BoxShape? m_PauseButtonCollider;
    SceneObject? m_PausePanelContainer;
    bool m_IsShown;
    bool m_IsTouchable;
    bool m_IsCovered;

    public static BakingPausePanelController Instance
    {
        get
        {
            const string Name = nameof(BakingPausePanelController);
            if (m_Instance != null)
                return m_Instance;
            var holder = SceneObject.Find(Name) ?? new SceneObject(Name, RecipeManager.Instance.Owner);
            return holder.Get<BakingPausePanelController>() ?? holder.Add<BakingPausePanelController>();
        }
    }
    public static bool IsInstanceNull => m_Instance == null;
    public static BakingPausePanelController? Present => m_Instance.Live;

    protected override void OnWake()
    {
        m_Instance = this;
        LoadPanelContainer();
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this))
            m_Instance = null;
        Destroy(m_PausePanelContainer);
    }

    protected virtual void LoadPanelContainer()
    {
        m_PausePanelContainer = SceneObject.Find(PAUSE_PANEL_PREFAB_NAME);
        if (m_PausePanelContainer == null && Assets.ByPath<SceneObject>(PAUSE_PANEL_PREFAB_PATH + PAUSE_PANEL_PREFAB_NAME) is { } template)
        {
            m_PausePanelContainer = Copy(template, Transform);
            m_PausePanelContainer.Name = PAUSE_PANEL_PREFAB_NAME;
        }
        if (m_PausePanelContainer != null)
        {
            m_DefaultPosition = m_PausePanelContainer.Transform.LocalPosition;
            m_LocalizedText.AddRange(m_PausePanelContainer.GetAllInChildren<LocalizedText>(true));
            m_PauseButtonCollider ??= m_PausePanelContainer.GetInChildren<BoxShape>(true);
        }
        HideImmediately();
    }

    public void Show()
    {
        if (m_PausePanelContainer == null)
            LoadPanelContainer();
        if (m_PausePanelContainer == null)
            Log.Error("m_PausePanelContainer is null.");
        else
        {
            m_IsShown = true;
            SetCovered(false); // the step before may have been left through what covered it
            SlideTo(m_DefaultPosition);
        }
    }

    public void Hide()
    {
        m_IsShown = false;
        if (m_PausePanelContainer == null)
            return;
        SlideTo(m_DefaultPosition + SLIDE_OFFSET); // ends the way in first, which would make it touchable
        SetCollider(false);
    }

    void SlideTo(Vector3 position)
    {
        m_Animation.Live?.StopAnimation(true);
        if (!m_PausePanelContainer!.ActiveInScene) // a held button hides it, and nothing moves then
        {
            m_PausePanelContainer.Transform.LocalPosition = position;
            AnimationComplete(m_PausePanelContainer);
            return;
        }
        m_Animation = InterpolationAnimation.InterpolateObject(
            m_PausePanelContainer,
            position,
            Transform.LocalEuler,
            m_PausePanelContainer.Transform.LocalScale,
            SLIDE_DURATION,
            InterpolationEaseInOutType.Quad,
            AnimationComplete
        );
        m_Animation.StartAnimation();
    }

    void AnimationComplete(SceneObject animatedObject)
    {
        m_Animation = null;
        if (!IsHidden)
            SetCollider(true);
    }

    public void HideImmediately()
    {
        m_IsShown = false;
        if (m_PausePanelContainer == null)
            return;
        m_Animation.Live?.StopAnimation(false);
        m_Animation = null;
        m_PausePanelContainer.Transform.LocalPosition = m_DefaultPosition + SLIDE_OFFSET;
        SetCollider(false);
    }

    public bool IsHidden =>
        m_PausePanelContainer != null
        && m_PausePanelContainer.Transform.LocalPosition - m_DefaultPosition is var d
        && Vector3.Dot(d, d) >= SamePlace;

    /// <summary>Not while the step moves things by itself, or a finger is at work.</summary>
    public bool IsOffered => m_IsShown && Owner.ActiveInScene;

    public void SetCollider(bool status)
    {
        m_IsTouchable = status;
        RefreshCollider();
    }

    /// <summary>While something lies over the step the button takes no finger, whatever its panel does meanwhile.</summary>
    public void SetCovered(bool isCovered)
    {
        m_IsCovered = isCovered;
        RefreshCollider();
    }

    void RefreshCollider() => m_PauseButtonCollider.Live?.Enabled = m_IsTouchable && !m_IsCovered;

    public void UpdateLocalizedText()
    {
        foreach (var text in m_LocalizedText)
            if (text == null)
                continue;
            else if (text.Get<LocalizedFontText>() is { } font)
                font.ForceRefresh();
            else
                text.RefreshText();
    }

    public void UnloadPausePanel()
    {
        m_PauseButtonCollider = null;
        m_LocalizedText.Clear();
        Destroy(m_PausePanelContainer);
        m_PausePanelContainer = null;
    }
}
