using Corvel.CorvelNetwork;

namespace Corvel.QZB;

/// <summary>The cafeteria: from here the child cooks, and here it comes back to.</summary>
public class CafeteriaView : View
{
    const string DIALOG_PROMPT = "DIALOG_PROMPT";
    const string AGE_GATE = "AGE_GATE";
    const string WHATS_HOT_POPUP = GameConstants.WHATS_HOT_POPUP;

    public CafeteriaContext? m_Context;
    public SceneObject? m_FoodObjects;

    [Authored]
    LunchboxGalleryController? _lunchboxGalleryController;

    [Authored]
    SceneObject? _galleryButton;

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        m_Context!.m_Parameters = parameters ?? [];
        ShowKeptLunchboxes();
        ShowFirstPicture(CafeteriaEnterState.ComesFrom(parameters));
        CorvelNetworkHubAdService.MoreCorvelAdService?.ReadAhead();
    }

    void ShowKeptLunchboxes()
    {
        _lunchboxGalleryController.Live?.Initialize(true);
        _galleryButton.Live?.Active = GalleryItemManager.Instance.GalleryItems.Count > 0;
    }

    /// <summary>What the first state begins with stands there already when the curtain opens.</summary>
    void ShowFirstPicture(string from)
    {
        CafeteriaZoom.ShowWholeRoom();
        bool isAtCards = false;
        if (from == CafeteriaEnterState.FinishedRecipe)
        {
            m_FoodObjects.Live?.Active = false;
            CafeteriaEnterState.TakeFromShelf(_lunchboxGalleryController);
            (m_Context!.GetState(eCafeteriaStateId.GRABLUNCHBOX_STATE) as GrabLunchboxState)?.Prepare();
            m_Context.YuzetteAnimation?.Show(YuzetteAnimationConstants.CAFETERIA_GO_LUNCHBOX);
        }
        else if (CafeteriaEnterState.IsMorning(from))
            m_Context!.YuzetteAnimation?.Show(YuzetteAnimationConstants.CAFETERIA_WALK_IN);
        else
        {
            isAtCards = true;
            m_Context!.YuzetteAnimation?.Show(YuzetteAnimationConstants.CAFETERIA_WAITING_FOR_CHOICE);
            if (m_Context.GetState(eCafeteriaStateId.ENTER_STATE) is CafeteriaEnterState { m_ZoomLocation: { } place } enter)
                CafeteriaZoom.ForceCameraTo(enter.m_Size, place.Position);
        }
        var veil = (m_Context.GetState(eCafeteriaStateId.RECIPECARDSELECTION_STATE) as CafeteriaRecipeCardSelectionState)
            ?.m_BackgroundRenderer
            ?.OwnMaterial;
        if (veil is not null)
            veil.Color = veil.Color.WithAlpha(isAtCards ? 1 : 0);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        m_Context!.ViewOpened();
        m_Context.SetCurrentState(eCafeteriaStateId.ENTER_STATE);
    }

    public override void StartFocusLosingSequence()
    {
        LetGoOn(false);
        m_Context!.ChosenEarly = null;
        base.StartFocusLosingSequence();
    }

    /// <summary>Behind a photograph nobody walks in and no camera moves.</summary>
    void LetGoOn(bool goesOn)
    {
        m_Context!.Enabled = goesOn;
        m_Context.YuzetteAnimation?.m_Animation.Live?.Enabled = goesOn;
    }

    public override void OnFocusGain()
    {
        base.OnFocusGain();
        LetGoOn(true);
        if (GalleryItemManager.Instance.GalleryItems.Count == 0)
            ShowKeptLunchboxes(); // a parent may have started all over in the settings
        CorvelNetworkHubButtonManager.Present?.Configuration?.Load();
        string last = FlowManager.Instance.LastActiveViewKey;
        if (
            last.Contains(DIALOG_PROMPT, StringComparison.Ordinal)
            || last.Contains(AGE_GATE, StringComparison.Ordinal)
            || last.Contains(WHATS_HOT_POPUP, StringComparison.Ordinal)
        )
            (m_Context!.CurrentState as CafeteriaState)?.Refresh();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        Foresight.Leave();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!CameraManager.IsInstanceNull)
            CafeteriaZoom.ShowWholeRoom();
    }
}
