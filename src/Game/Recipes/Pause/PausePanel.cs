using Corvel.CorvelNetwork;

namespace Corvel.QZB;

/// <summary>The game stands still while it is out: go on, a step back, or home.</summary>
public class PausePanel : SidePanel
{
    public enum ePanelEvent
    {
        START_CLOSING,
    }

    public static readonly Vector3 NO_PREVIOUS_OFFSET = new(75, 0);

    // No way back from what cannot be undone: the opened present, the packed food.
    const string LastStepWithWayBack = "LunchBoxFoodTransfer";
    const string RevealPayoff = "RevealPayoff";
    const string SheetForTwo = "PanelPauseNarrow";

    public SceneObject? m_Overlay;
    public SidePanel? m_OpenButtonPanel;
    public UIButton? m_HomeButton;
    public UIButton? m_BackButton;
    public SoundClip? m_OpenClip;
    public SoundClip? m_CloseClip;
    public Transform? m_SpecialOrderParent;

    [Authored]
    CorvelSprite? _sheet;

    public bool IsPreviousButtonPressed { get; set; }
    public bool IsHomeButtonPressed { get; set; }

    void Darken(bool dark) => m_Overlay.Live?.Active = dark;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_State != eState.OPENING)
            Darken(false);
        if (m_BackButton != null && !(m_BackButton.Owner.Active = HasWayBack))
        {
            foreach (var button in GetAllInChildren<UIButton>())
                button.Transform.LocalPosition -= NO_PREVIOUS_OFFSET; // the two that are left stand in the middle
            _sheet.Live?.CurrentSprite = SheetForTwo;
        }
        if (m_OpenButtonPanel == null)
            return;
        m_OpenButtonPanel.Open();
        AudioManager.Instance?.PlaySFX(m_OpenClip);
    }

    static bool HasWayBack
    {
        get
        {
            if (
                RecipeManager.Present is not { Recipe: { } recipe } manager
                || manager.GetCurrentRecipeStep() is not { } step
                || manager.GetPreviousRecipeStep() is not { } previous
                || previous.StepName == RevealPayoff
                || BakingPausePanelController.Present is { IsOffered: false } // the back key came between
            )
                return false;
            return recipe.GetRecipeStep(LastStepWithWayBack) is not { } packed || step.StepIndex < packed.StepIndex;
        }
    }

    protected override void OnPreOpen()
    {
        PauseManager.Instance.Pause();
        Darken(true);
        if (RecipeManager.Present?.GetCurrentRecipeStep() is { CanShowMoreApps: true })
            CorvelNetworkHubButtonManager.Instance.RemoveCorvelNetworkHubButton(true);
    }

    public override void Close()
    {
        if (m_State != eState.CLOSED)
            AudioManager.Instance?.PlayUISFX(m_CloseClip, true); // effects stand still yet
        base.Close();
    }

    protected override void OnPreHide() => OnPostClose();

    /// <summary>It is light again when the panel is away.</summary>
    protected override void OnPostClose() => Darken(false);

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        bool home = m_HomeButton != null && m_HomeButton.IsFired(subject, argument);
        bool back = m_BackButton != null && m_BackButton.IsFired(subject, argument);
        if (!home && !back)
            return;
        IsHomeButtonPressed = home;
        IsPreviousButtonPressed = back;
        OnNavigationButtonClicked();
    }

    protected virtual void OnNavigationButtonClicked() => NotifyObservers(ePanelEvent.START_CLOSING);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PauseManager.Present?.Resume();
    }
}
