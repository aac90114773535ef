using Corvel.Advertising.Helpers;
using Corvel.CorvelNetwork;
using Corvel.Ratings;

namespace Corvel.QZB;

/// <summary>The cards lie there; the child picks one.</summary>
public class CafeteriaRecipeCardSelectionState : CafeteriaState
{
    public const string Stop = "Stop";
    public const string PlateHover = "PlateHover";
    public const string Done = "Done";

    public MainMenuUIController? m_MainMenuUIController;
    public Renderer? m_BackgroundRenderer;

    protected override void OnWake()
    {
        base.OnWake();
        TouchManager.Instance.OnTouchMissed += OnTouchMissed;
        ToggleActivity(false);
        int turn = 0;
        foreach (var card in SubjectsList)
            if (card?.Get<BoxShape>() is { } box)
                card.GetInChildren<RecipeCardHint>(true)?.Join(turn++, () => box.Enabled);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        TouchManager.Present?.OnTouchMissed -= OnTouchMissed;
    }

    /// <summary>Who cannot wait until Yuzette has come in has chosen all the same.</summary>
    void OnTouchMissed(TouchEvent evt)
    {
        var finger = TouchPoints.Of(evt);
        if (
            PauseManager.Instance.IsPaused
            || SubjectsList
                .OfType<RecipeCardButton>()
                .FirstOrDefault(c =>
                    c.Get<BoxShape>() is { Enabled: false } && DishPlace.SeenBounds(c.Owner) is { } seen && DropZones.IsIn(seen, finger)
                )
                is not { } card
        )
            return;
        m_CafeteriaContext!.ChosenEarly = card;
        Moves.Squash(card.Transform);
    }

    public override void OnBegin()
    {
        var (context, parameters) = (m_CafeteriaContext!, m_CafeteriaContext!.m_Parameters);
        if (parameters.ContainsKey(GameConstants.FROM_LAUNCH))
        {
            if (CustomSaveManager.Instance.CompletedGameLoop)
            {
                AdvertisementHelper.PreloadAdvertisement("Launch");
                AdvertisementHelper.ShowAdvertisement("Launch");
            }
        }
        else if (context.FullCycle)
        {
            CustomSaveManager.Instance.CompletedGameLoop = true;
            CrossPromoDrawer.GameLoopCompleted();
            if (RateThisAppManager.Instance.TriggerPopup() || GalleryItemManager.Instance.TellOfRefusal())
                context.ChosenEarly = null;
            else
                AdvertisementHelper.ShowAdvertisement("MainMenu");
        }
        else if (context.InGameHomeButton)
            AdvertisementHelper.ShowAdvertisement("HomeButton");
        Refresh();
        context.ChosenEarly.Live?.OnButtonFire();
        context.ChosenEarly = null;
    }

    public override void Refresh()
    {
        ToggleActivity(true);
        Init();
        base.OnBegin();
        m_MainMenuUIController.Live?.Show();
    }

    protected override void Init()
    {
        if (m_BackgroundRenderer?.OwnMaterial is { } material)
            material.Color = material.Color.WithAlpha(1);
        m_CafeteriaContext!.LetYuzetteWait();
    }

    void ToggleActivity(bool active)
    {
        foreach (var card in SubjectsList)
        {
            if (card == null)
                continue;
            card.Get<BoxShape>()?.Enabled = active;
            if (card.GetInChildren<ClipPlayer>(true) is not { } player)
                continue;
            if (active)
                PlayAnimation(player);
            else
                player.Play(Stop);
        }
    }

    /// <summary>The plates bob out of step.</summary>
    static void PlayAnimation(ClipPlayer player)
    {
        if (player.Play(PlateHover) && player[PlateHover] is { } clip)
            clip.Time = Random.Range(0, clip.Length);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (SubjectsList.OfType<RecipeCardButton>().FirstOrDefault(c => c.IsFired(subject, argument)) is { } card)
            CardSelected(card);
    }

    public void CardSelected(RecipeCardButton card)
    {
        m_CafeteriaContext!.SelectedCard = card;
        m_CafeteriaContext.SelectedFood = card.m_RecipeName;
        m_CafeteriaContext.Zoom = Done;
        StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        m_MainMenuUIController.Live?.Hide();
        ToggleActivity(false);
        m_CafeteriaContext!.m_Parameters.Clear();
    }

    public override string GetNextStateId() => eCafeteriaStateId.ZOOM_STATE;
}
