using Corvel.QZB.WhatsHot;

namespace Corvel.QZB;

public class eCafeteriaStateId : TypeSafeEnum
{
    public static readonly eCafeteriaStateId ENTER_STATE = new();
    public static readonly eCafeteriaStateId ENTERFROMCLASSROOM_STATE = new();
    public static readonly eCafeteriaStateId WHATSHOTPOPUP_STATE = new();
    public static readonly eCafeteriaStateId RECIPECARDSELECTION_STATE = new();
    public static readonly eCafeteriaStateId REQUIREMENTREVEAL_STATE = new();
    public static readonly eCafeteriaStateId EXIT_STATE = new();
    public static readonly eCafeteriaStateId EMPTY_STATE = new();
    public static readonly eCafeteriaStateId ZOOM_STATE = new();
    public static readonly eCafeteriaStateId GRABLUNCHBOX_STATE = new();

    public static implicit operator eCafeteriaStateId(string value) => CastedImplicitOperator<eCafeteriaStateId>(value);
}

/// <summary>What happens in the cafeteria, one state after the other.</summary>
public class CafeteriaContext : Context
{
    public QZAnimator? m_Animation;

    [NotAuthored]
    public Dictionary<string, object?> m_Parameters = [];

    string m_SelectedFood = "";
    string m_FromStateId = "";
    string m_Zoom = "";
    bool m_InGameHomeButton;
    bool m_FullCycle;
    WhatsHotPopupConfiguration? _whatsHotPopupConfig;

    public QZAnimator? YuzetteAnimation => m_Animation;
    public string SelectedFood
    {
        get => m_SelectedFood;
        set => m_SelectedFood = value;
    }
    public string FromStateId
    {
        get => m_FromStateId;
        set => m_FromStateId = value;
    }

    /// <summary>Where the next zoom goes.</summary>
    public string Zoom
    {
        get => m_Zoom;
        set => m_Zoom = value;
    }
    public bool InGameHomeButton
    {
        get => m_InGameHomeButton;
        set => m_InGameHomeButton = value;
    }
    public bool FullCycle
    {
        get => m_FullCycle;
        set => m_FullCycle = value;
    }
    public WhatsHotPopupConfiguration? WhatsHotPopupConfig => _whatsHotPopupConfig;

    /// <summary>The card that was tapped; the camera goes to it.</summary>
    public RecipeCardButton? SelectedCard { get; set; }

    /// <summary>The card that was tapped before any could be taken. It waits, unless the child turns to something else.</summary>
    public RecipeCardButton? ChosenEarly { get; set; }

    public void PlayMusic()
    {
        if (GetInParents<CafeteriaView>() is { } room)
            CafeteriaSounds.Play(room); // they go on behind a question, where the states stand still
    }

    /// <summary>She looks about and holds on to the counter until something is chosen.</summary>
    public void LetYuzetteWait()
    {
        const string Waiting = YuzetteAnimationConstants.CAFETERIA_WAITING_FOR_CHOICE;
        if (m_Animation is { m_Animation: { } player } yuzette && player[Waiting] is not { IsPlaying: true, Speed: > 0 })
            yuzette.Play(Waiting, wrapMode: ClipWrap.Loop);
    }

    public void LoadConfiguration()
    {
        Destroy(_whatsHotPopupConfig);
        _whatsHotPopupConfig = DataAsset.Create<WhatsHotPopupConfiguration>();
        _whatsHotPopupConfig.Load();
    }

    public void ViewOpened() => LoadConfiguration();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Destroy(_whatsHotPopupConfig);
    }
}
