namespace Corvel.QZB;

/// <summary>The school yard: where the game begins, and where the child has lunch.</summary>
public class SchoolYardView : View
{
    public const string AMBIANCE_LOOPING_SFX_PATH = "Ambiance/QZLUNCHBOX_INTRO_SFX_OutsideAmbiance_LOOP";
    public const string NIGHT_AMBIANCE_LOOPING_SFX_PATH = "Ambiance/QZLUNCHBOX_SFX_NightAmbiance";
    public const string AMBIANCE_LOOPING_SFX_KEY = GameConstants.AMBIANCE_LOOPING_SFX;
    public const string NIGHT_AMBIANCE_LOOPING_SFX_KEY = "NIGHT_AMBIANCE_LOOPING_SFX";

    public SchoolYardContext? m_Context;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Context == null)
            m_Context = GetInChildren<SchoolYardContext>();
        CameraManager.ClearColor = Color.Black;
    }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        m_Context!.ViewParameters = parameters ?? [];
        m_Context.StartAmbience(AMBIANCE_LOOPING_SFX_KEY, AMBIANCE_LOOPING_SFX_PATH);
        if (parameters?.GetValueOrDefault("FROM") as string == SchoolYardEnterState.CAFETERIA_VIEW)
            ShowLunch();
    }

    /// <summary>What lunch begins with stands there already when the curtain opens.</summary>
    void ShowLunch()
    {
        var context = m_Context!;
        context.SetNight(0);
        context.Bus?.Owner.Active = false;
        context.SkipButton?.Owner.Active = false;
        context.PibboRatAnimation.Live?.Active = true;
        if (context.Clock is { } clock)
        {
            clock.SetMinuteHandRotationAngle(SchoolYardLunchboxOpeningState.AFTER_LUNCH_ROTATION);
            clock.ShowAnimationEnd();
        }
        context.Yuzette?.Show(YuzetteAnimationConstants.SCHOOLYARD_SIT_WITH_LUNCHBOX);
        context.CreateLunchBox();
        context.PlayLunchMusic();
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        m_Context!.SetCurrentState(eSchoolYardStateId.ENTER_STATE);
    }

    public override void StartFocusLosingSequence()
    {
        PauseManager.Instance.Pause();
        base.StartFocusLosingSequence();
    }

    public override void OnFocusGain()
    {
        base.OnFocusGain();
        PauseManager.Instance.Resume();
        if (Parameters?.GetValueOrDefault(StepNavigation.Key) is StepNavigation.Quit)
            m_Context!.SkipTransition();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        Foresight.Forget();
    }

    [Callable]
    public void SetStateToExit() => RecipeManager.Instance.LoadRecipe("Sandwich");

    [Callable]
    public void SetStateToExit2() => RecipeManager.Instance.LoadRecipe("Kebabs");

    [Callable]
    public void SetStateToExit3() => RecipeManager.Instance.LoadRecipe("Soup");

    [Callable]
    public void SetStateToExit4() => RecipeManager.Instance.LoadRecipe("Cupcake");
}
