namespace Corvel.QZB;

/// <summary>Decides by where the child comes from.</summary>
public class CafeteriaEnterState : CafeteriaState
{
    public const string SCHOOL_YARD = "SCHOOL_YARD";
    public const string OFFLINE_WARNING = "OFFLINE_WARNING";
    public const string FinishedRecipe = "FinishedRecipe";
    const string LeftRecipe = "LeftRecipe";

    public LunchboxGalleryController? m_LunchBoxGalleryController;
    string m_NextState = "";
    public Transform? m_ZoomLocation;
    public float m_Size = 192;

    /// <summary>A recipe, finished or left early, or the view before.</summary>
    public static string ComesFrom(Dictionary<string, object?>? parameters)
    {
        if (
            parameters?.GetValueOrDefault(RecipeManager.RECIPE_END_EVENT_KEY) is not { } how
            || string.IsNullOrEmpty(RecipeManager.Present?.LastRecipeName)
        )
            return FlowManager.Instance.LastActiveViewKey;
        return how is RecipeManager.eEndEvents.FINISHED ? FinishedRecipe : LeftRecipe;
    }

    public static bool IsMorning(string from) => from is SCHOOL_YARD or OFFLINE_WARNING;

    /// <summary>The lunchbox that is packed does not stand on the shelf.</summary>
    public static void TakeFromShelf(LunchboxGalleryController? shelf) =>
        shelf.Live?.RemoveItemByAddedIndex(GalleryItemManager.Instance.PackedIndex);

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        var context = m_CafeteriaContext!;
        string from = ComesFrom(context.m_Parameters);
        context.FullCycle = context.m_Parameters.ContainsKey(GameConstants.FULL_CYCLE_KEY);
        context.InGameHomeButton = from == LeftRecipe;
        if (IsMorning(from))
        {
            context.PlayMusic();
            m_NextState = eCafeteriaStateId.ENTERFROMCLASSROOM_STATE;
        }
        else if (from == FinishedRecipe)
        {
            TakeFromShelf(m_LunchBoxGalleryController);
            m_NextState = eCafeteriaStateId.GRABLUNCHBOX_STATE;
        }
        else
        {
            context.PlayMusic();
            CafeteriaZoom.ForceCameraTo(m_Size, m_ZoomLocation == null ? default : m_ZoomLocation!.Position);
            m_NextState = eCafeteriaStateId.RECIPECARDSELECTION_STATE;
        }
        context.SetCurrentState(m_NextState);
    }

    public override string GetNextStateId() => m_NextState;
}
