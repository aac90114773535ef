using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>Decides by where the child comes from.</summary>
public class CafeteriaEnterState : CafeteriaState
{
    public const string SCHOOL_YARD = "SCHOOL_YARD";
    public const string OFFLINE_WARNING = "OFFLINE_WARNING";
    public const string FinishedRecipe = "FinishedRecipe";

    public LunchboxGalleryController? m_LunchBoxGalleryController;
    string m_NextState = "";
    public Transform? m_ZoomLocation;
    public float m_Size = 192;

    /// <summary>"FinishedRecipe", nothing for a recipe left early, or the view before.</summary>
    public static string ComesFrom(Dictionary<string, object?>? parameters)
    {
        if (
            parameters?.GetValueOrDefault(RecipeManager.RECIPE_END_EVENT_KEY) is not { } how
            || RecipeManager.IsInstanceNull
            || string.IsNullOrEmpty(RecipeManager.Instance.LastRecipeName)
        )
            return FlowManager.Instance.LastActiveViewKey;
        return how is RecipeManager.eEndEvents.FINISHED ? FinishedRecipe : "";
    }

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        var context = m_CafeteriaContext!;
        string from = ComesFrom(context.m_Parameters);
        context.FullCycle = context.m_Parameters.ContainsKey(GameConstants.FULL_CYCLE_KEY);
        context.InGameHomeButton = from.Length == 0;
        if (from is SCHOOL_YARD or OFFLINE_WARNING)
        {
            context.PlayMusic();
            m_NextState = eCafeteriaStateId.ENTERFROMCLASSROOM_STATE;
        }
        else if (from == FinishedRecipe)
        {
            m_LunchBoxGalleryController.Live?.RemoveItemByAddedIndex(
                RecipeManager.m_GalleryItemIndex < 0 ? GalleryItemManager.Instance.GalleryItems.Count - 1 : RecipeManager.m_GalleryItemIndex
            );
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

/// <summary>Yuzette comes in.</summary>
public class CafeteriaEnterFromClassroomState : CafeteriaState
{
    public const string Selection = "Selection";

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        AudioManager.Instance?.PlaySFX("Cafeteria/QZLUNCHBOX_INTRO_SFX_Footsteps");
        if (m_CafeteriaContext!.YuzetteAnimation is { } yuzette)
            yuzette.Play(YuzetteAnimationConstants.CAFETERIA_WALK_IN, StartEndPhase);
        else
            StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        m_CafeteriaContext!.Zoom = Selection;
    }

    public override string GetNextStateId() => eCafeteriaStateId.ZOOM_STATE;
}

/// <summary>Yuzette takes the packed lunchbox and goes out with it.</summary>
public class GrabLunchboxState : CafeteriaState
{
    const string BoxFolder = "Prefabs/Cafeteria/";
    const string LockID = "GrabLunchbox";
    const string LoopingTag = "LoopingTag";
    const float TakesItAt = 0.9f;
    const float GoneAt = 1.2f;

    public SceneObject? m_LunchboxAnchor;
    public SceneObject? m_CounterAnchor;

    [Authored]
    SceneObject[] _objectsToDeactivate = [];

    QZLunchbox? _lunchbox;

    protected override void Init()
    {
        if (m_CounterAnchor != null)
            _lunchbox =
                RecipeManager.m_GalleryItemIndex < 0
                    ? LunchboxBuilder.LoadLastLunchboxCreated(BoxFolder, m_CounterAnchor.Transform)
                    : LunchboxBuilder.LoadLunchboxByIndex(BoxFolder, m_CounterAnchor.Transform, RecipeManager.m_GalleryItemIndex);
        if (_lunchbox?.HandleAnchor is { } handle)
            _lunchbox.Transform.Position += _lunchbox.Transform.Position - handle.Position;
        if (AudioManager.Instance is not { } audio)
            return;
        audio.SetMusicAsLooping(false);
        audio.StopLoopingSFX(LoopingTag);
        audio.PlayMusic("QZLUNCHBOX_IG_JINGLE_PickingUpAtCafetaria");
        audio.PlaySFX("Cafeteria/QZLUNCHBOX_CAF_SFX_FootstepsAfterGift");
    }

    public override void OnBegin()
    {
        // A dialog in between would open the yard in the morning, and the child would never eat.
        CoreServices.Get<IInputService>()?.SetInputEnabled(false, LockID);
        Init();
        base.OnBegin();
        foreach (var o in _objectsToDeactivate)
            o.Live?.Active = false;
        if (m_CafeteriaContext!.YuzetteAnimation is not { } yuzette)
        {
            StartEndPhase();
            return;
        }
        yuzette.CurrentAnimationEvent(YuzetteAnimationConstants.CAFETERIA_GO_LUNCHBOX, TakesItAt, Swap);
        yuzette.Play(YuzetteAnimationConstants.CAFETERIA_GO_LUNCHBOX, StartEndPhase);
    }

    void Swap()
    {
        if (_lunchbox != null && m_LunchboxAnchor != null)
            _lunchbox.Owner.MoveUnder(m_LunchboxAnchor);
        m_CafeteriaContext!.YuzetteAnimation!.CurrentAnimationEvent(YuzetteAnimationConstants.CAFETERIA_GO_LUNCHBOX, GoneAt, Disable);
    }

    void Disable()
    {
        m_LunchboxAnchor.Live?.Active = false;
        _lunchbox.Live?.Owner.Active = false;
    }

    public override void OnEnd()
    {
        base.OnEnd();
        FlowManager.Instance.TriggerAction("GO_TO_SCHOOL_YARD");
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CoreServices.Get<IInputService>()?.SetInputEnabled(true, LockID);
    }
}
