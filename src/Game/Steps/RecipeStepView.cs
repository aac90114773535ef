/*
 * Leads one recipe step from loading to closing. OnViewLoaded takes the step from the parameters
 * and builds its scene, the positionner slides the things in, and OnViewOpened goes by way of the
 * tool to OnStepStarted, which begins play. Frames, touches and OnNotify then drive it until
 * OnStepFinish, OnOutro and OnNextStep hand over to the recipe manager. Orders to go on, go back
 * or quit given on another screen arrive as a parameter that OnFocusGain reads. All these paths
 * share m_StepState, which decides what is still allowed and what is cleared away at the end.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.CorvelNetwork;
using Corvel.Downloads.Updates;
using Corvel.Flow.LoadingScreens;

namespace Corvel.QZB;

/// <summary>
/// The scene of one recipe step: its things slide in, the child plays, its things slide out. The life of a step from its
/// first frame to its last is told here; what it has and shows on the way, in the files beside this one.
/// </summary>
public partial class RecipeStepView<T> : View
    where T : RecipeStep
{
    public enum eStepState
    {
        /// <summary>
        /// The value that a new view has by default. OnStepFinish accepts it, so a step that is
        /// passed by can end without ever being played.
        /// </summary>
        LOADING,
        PLAYING,
        /// <summary>
        /// The goal is met: touches no longer count, but the outro and OnNextStep may still go on.
        /// </summary>
        STEP_CLOSING,
        GOING_TO_PREVIOUS,
        GOING_TO_NEXT,
        /// <summary>
        /// Set by OnQuit or after the last step; in this state OnDestroyed also ends the recipe.
        /// </summary>
        EXITING,
    }

    public const string AgeGateViewKey = "AGE_GATE";
    const float TimeToPassBy = 1;

    public RecipeStepListener? m_RecipeStepListener;
    public SceneSetup[] m_SceneSetups = [];
    protected StepItemPositionner? m_ItemPositionner;
    protected T? m_RecipeStep;
    protected eStepState m_StepState;
    protected string? m_FromView;
    readonly PromotionPause _promotionPause = new();
    /// <summary>
    /// Not null while a request for the next step waits, which keeps a second wait from starting.
    /// </summary>
    StoppableCoroutine? _waitForFlow;
    bool _isFinished;
    /// <summary>
    /// What the step needs and does not have, or null. Found while loading, acted on in
    /// OnViewOpened.
    /// </summary>
    string? _lack;

    static RecipeManager Recipes => RecipeManager.Instance;

    public T? RecipeStep => m_RecipeStep;
    protected bool IsPreviousViewMainMenu => m_FromView == GameConstants.MAIN_MENU;

    // ---- coming ----

    protected override void OnWake()
    {
        base.OnWake();
        Recipes.RecipeLoaded();
        m_ItemPositionner = Get<StepItemPositionner>();
        if (m_RecipeStepListener == null)
            m_RecipeStepListener = Get<RecipeStepListener>(); // stands beside the view in most scenes
        // This registration and the two below are taken back in OnDestroyed. One added here needs
        // its counterpart there, or a destroyed view would still be called.
        AdvertisementStatusHandler.RegisterAdvertisementCallbacks(OnAdStatusReceived);
        TouchManager.Instance.OnTouchBegan += OnTouchBegan;
        TouchManager.Instance.OnTouchMissed += OnTouchMissed;
    }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        // A load that names no origin keeps the one known before.
        m_FromView = parameters?.GetValueOrDefault("FROM") as string ?? m_FromView;
        base.OnViewLoaded(parameters);
        OnStepViewLoaded(parameters);
        m_ItemPositionner.Live?.RegisterObserver(this);
    }

    protected virtual void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        LoadNextButton();
        m_ApplianceToolSelectionButton.Live?.RegisterObserver(this);
        bool isComingBack = parameters?.GetValueOrDefault(StepNavigation.Key) as string == StepNavigation.Previous;
        DeactivateUnusedComponentForStep(isComingBack);
        // Without this entry m_RecipeStep stays as it was. If that is null, OnStepStarted returns
        // before play begins.
        if (parameters is null || !parameters.TryGetValue("STEP", out object? step))
        {
            Log.Error(" Step key not found ");
            return;
        }
        // A step of another type than T throws here; a null value passes, and the code after it
        // checks for that.
        m_RecipeStep = (T?)step;
        if (isComingBack)
        {
            MeltingPicture.Hang(); // nor what this step undoes of its own
            Recipes.LoadStepPersistantObject();
            // Reset does nothing without a step, so m_RecipeStep has to be set before.
            // RestoreItems follows, so that the clearing does not come after the restoring.
            Reset();
            if (m_RecipeStep is not null)
                Recipes.RestoreItems(m_RecipeStep);
        }
        LoadStep();
        if (!BeginsWithAppliance && IsAllInSight(RecipeAction.eActionTime.START))
            ExecuteStartActions(); // else the last picture would melt into a look that changes a moment later
        if (isComingBack)
            Recipes.TakeBack();
        // Looked up after loading and restoring, so that things which came with them can be found
        // by name.
        if (m_RecipeStep is not null)
            _lack = StepNeeds.LackOf(m_RecipeStep, name => Recipes.GetRecipeItem(name)?.Owner);
    }

    protected virtual void LoadStep()
    {
        Recipes.LoadStepPersistantObject();
        SetupVOAnimation();
        LoadTray();
        LoadSceneSetups();
        ConfigureApplianceSwapButton();
        // The end of the step before may have cut its sliding short.
        if (m_RecipeStep is { } step && !step.ShowPausePanel())
            BakingPausePanelController.Present?.HideImmediately();
    }

    /// <summary>
    /// The base sequence begins in OnDisplayCompleted, which the positionner reaches by its
    /// ItemsDisplayed event through OnNotify. A scene without a positionner has nobody to send that
    /// event and goes there directly.
    /// </summary>
    public override void StartOpeningSequence()
    {
        LayAsideWhatWaits();
        if (m_ItemPositionner == null)
            OnDisplayCompleted();
        else
            m_ItemPositionner.DisplayItems();
    }

    protected virtual void OnItemDisplayStarted() => ExecuteStartActions();

    protected virtual void OnDisplayCompleted()
    {
        ExecuteActions(RecipeAction.eActionTime.DISPLAY_COMPLETED);
        base.StartOpeningSequence();
    }

    public override void OnViewOpened()
    {
        if (m_RecipeStep is not null)
        {
            FlowManager.Instance.CurrentViewNode?.ContextName = m_RecipeStep.StepName;
            _telemetryStepStartTimeStamp = Time.Now;
        }
        base.OnViewOpened();
        if (m_RecipeStep is { ShowsPromotion: true })
            ShowPromotion();
        Hand.BeginStep();
        // Takes back what OnNotify saves when the next button is used in a step that can be
        // skipped.
        if (m_RecipeStep is { ResetCanSkipValue: true })
            SaveManager.Instance.Save(NextButtonSaveKey, false);
        // A step that lacks something is not started: it stays in LOADING, without tool,
        // introduction or reminders, until PassBy finishes it.
        if (_lack is null)
            OnApplianceSelection();
        else
            PassByWithout(_lack);
        Recipes.PrepareNextStep();
        if (m_RecipeStep is { SaveItemsToDisk: true })
            Recipes.SaveItemsToDisk();
    }

    /// <summary>Nobody could play the step to its end. It is seen for a moment, so that the scenes do not flicker.</summary>
    protected void PassByWithout(string lack)
    {
        Log.Error($"The step {m_RecipeStep!.StepNickName} has no {lack}: it is passed by.", Owner);
        InstalledContent.Refuse();
        After(TimeToPassBy, PassBy);
    }

    /// <summary>There is nothing to do for the child: the step goes on by itself, and the way back leads past it too.</summary>
    protected void PassBy()
    {
        // Marked first, because OnStepFinish can run straight through to the next step.
        m_RecipeStep?.WasPassedBy = true;
        OnStepFinish();
    }

    protected virtual void OnStepStarted()
    {
        if (m_RecipeStep is null)
            return;
        // Set before the prompts, since reminders wait for the child only in PLAYING, apart from
        // the time when the tool menu is open.
        m_StepState = eStepState.PLAYING;
        Hand.BeginStep();
        if (Recipes.LastRecipeName != GameConstants.LunchboxRecipeName)
            InstalledContent.Approve();
        PlayIntroVOs();
        // The key is set to itself; what matters is that the quiet time before the first reminder
        // begins now.
        Prompt(m_RecipeStep.CurrentPromptKey);
        if (m_RecipeStep.ShowPausePanel())
            BeginPausePanelStep(true);
    }

    protected virtual void BeginPausePanelStep(bool showPauseButton)
    {
        if (showPauseButton)
        {
            BakingPausePanelController.Instance.Show();
            if (m_RecipeStep is { CanShowMoreApps: true })
                CorvelNetworkHubButtonManager.Instance.ShowHubButton("InGame");
        }
        else
        {
            BakingPausePanelController.Instance.Hide();
            // Removed without asking CanShowMoreApps, which only decides about showing it.
            CorvelNetworkHubButtonManager.Instance.RemoveCorvelNetworkHubButton(true);
        }
    }

    // ---- playing ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // The first branch that fits takes the event. Buttons are asked before the menu and the
        // positionner.
        if (m_NextButton != null && m_NextButton.IsFired(subject, argument))
        {
            // Saved before the step finishes, and for any use of the button, not just when it
            // leads to the next step.
            if (m_RecipeStep is { CanSkip: true })
                SaveManager.Instance.Save(NextButtonSaveKey, true);
            if (m_NextButton.UIButtonID == (int)eButtonId.NEXT_STEP)
                OnStepFinish();
        }
        else if (m_ApplianceToolSelectionButton != null && m_ApplianceToolSelectionButton.IsFired(subject, argument))
            SelectNextApplianceToolIfUnlocked(m_CurrentApplianceTool);
        else if (subject is IApplianceMenu && argument is string tool)
            OnToolChosen(tool);
        else if (ReferenceEquals(subject, m_ItemPositionner) && argument is StepItemPositionner.eEvents what)
        {
            if (what == StepItemPositionner.eEvents.ItemsDisplayed)
                OnDisplayCompleted();
            else if (what == StepItemPositionner.eEvents.ItemsHidden)
                OnHideCompleted();
            else
                OnItemDisplayStarted();
        }
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        // Comes before Remind, so that a menu opened in this frame already counts as waiting for
        // the child.
        AskForTool();
        Remind();
        _nextArrow?.Listen();
        WatchOutroVOs();
        WatchConfetti();
    }

    protected bool IsPlayedNow => m_StepState == eStepState.PLAYING && !PauseManager.Instance.IsPaused;

    void OnTouchBegan(TouchEvent evt)
    {
        if (!IsPlayedNow)
            return;
        // Also set by a touch that hits nothing. From then on, if the child can go on, the
        // reminder asks for one more instead of repeating the step's prompt.
        _hasBegun = true;
        if (CanGoOn)
            Prompt(m_RecipeStep!.CurrentPromptKey);
        OnFingerDown(TouchPoints.Of(evt));
    }

    /// <summary>Anywhere, also on a thing that cannot be touched yet.</summary>
    protected virtual void OnFingerDown(Vector3 finger) { }

    void OnTouchMissed(TouchEvent evt)
    {
        if (IsPlayedNow)
            OnIdleTouch(evt);
    }

    protected virtual void OnIdleTouch(TouchEvent evt) => IdleTouches.Answer(evt);

    // ---- going on ----

    /// <summary>The goal is met. Counts once, however often a hasty child finishes.</summary>
    protected virtual void OnStepFinish()
    {
        // A second tap finds _isFinished set. The state also stops a late call, such as the
        // delayed PassBy after the child has already gone back.
        if (_isFinished || m_StepState is not (eStepState.LOADING or eStepState.PLAYING))
            return;
        _isFinished = true;
        m_StepState = eStepState.STEP_CLOSING;
        HideApplianceSelectionButton();
        ForgetPrompts();
        ExecuteEndActions();
        // With a photograph, OnOutro is handed over as a callback and may come later, so it checks
        // the state again.
        if (m_RecipeStep is { TakeRecipePhoto: true })
        {
            m_TrayController.Live?.CloseTray(); // the photograph waits for whatever still comes out of it
            RecipeGallerySaver.Instance.SaveToGallery(this, OnOutro);
        }
        else
            OnOutro();
    }

    /// <summary>
    /// PLAYING belongs here because OnFocusGain may call OnNextStep without OnStepFinish before it.
    /// </summary>
    bool IsFinishing => m_StepState is eStepState.PLAYING or eStepState.STEP_CLOSING;

    protected virtual void OnOutro()
    {
        if (!IsFinishing)
            return; // the child has gone back before the photograph was taken
        if (m_RecipeStep is not { OutroVOs.Count: > 0 } step)
        {
            OnNextStep();
            return;
        }
        HideNextButton();
        if (step.PlayConfettiOnSuccess && !m_HasPlayedConfetti && AudioManager.Instance is { IsVOEnabled: true })
            PlayConfetti();
        // Nothing more is called here: WatchOutroVOs looks in each frame whether the voice is free
        // again and then goes on to OnNextStep.
        PlayOutroVOs();
    }

    protected virtual void OnNextStep()
    {
        // Asked before the state, so a request made at a busy moment is kept and judged only when
        // the flow is free. If the child has gone back by then, it lapses.
        if (FlowManager.Instance.IsBusy || PauseManager.Instance.IsPaused)
        {
            Log.Warning("Recipe wanted to proceed to next step but Flow Manager was busy. Waiting For Flow Manager.");
            _waitForFlow ??= this.StartStoppableCoroutine(WaitForFlowManager(), false);
            return;
        }
        if (!IsFinishing)
            return;
        // OnStepFinish has usually run these already, but a step that is left by way of
        // OnFocusGain comes here without it.
        ExecuteEndActions();
        OnStepChanged();
        // Must be set before GoToNextStep, because the closing sequence chooses its way by this
        // state.
        m_StepState = Recipes.IsLastStep() ? eStepState.EXITING : eStepState.GOING_TO_NEXT;
        if (TelemetryContext is { TrackTelemetry: true } && m_RecipeStep is { TelemetryEnabled: true })
            LogTelemetryEvents();
        // Emptied after the events are logged, and also when nothing was logged.
        m_ItemsForTelemetry.Clear();
        Recipes.GoToNextStep(TellNextStep());
    }

    /// <summary>What the next step has to know.</summary>
    protected virtual Dictionary<string, object?>? TellNextStep() => null;

    System.Collections.IEnumerator WaitForFlowManager()
    {
        // Waits at least one frame, then looks again in each frame until neither the flow nor a
        // pause is in the way.
        do yield return null;
        while (FlowManager.Instance.IsBusy || PauseManager.Instance.IsPaused);
        // Cleared before the call, so that OnNextStep can start a new wait if the flow is busy
        // again.
        _waitForFlow = null;
        OnNextStep();
    }

    // ---- leaving ----

    protected virtual void OnStepChanged()
    {
        HideNextButton();
        HideApplianceSelectionButton();
        ForgetPrompts();
        // Only a step that shows the pause panel hides it again.
        if (m_RecipeStep?.ShowPausePanel() == true)
            BeginPausePanelStep(false);
    }

    protected virtual void OnPreviousStep()
    {
        // Set before the manager is called, as closing depends on it. It also makes IsFinishing
        // false, so a photograph or a waiting coroutine that ends later no longer leads forward.
        m_StepState = eStepState.GOING_TO_PREVIOUS;
        Recipes.GoToPreviousStep();
        OnStepChanged();
    }

    protected virtual void OnQuit()
    {
        AudioManager.Instance?.StopMusic(false);
        m_StepState = eStepState.EXITING;
        Recipes.ExitRecipe(true);
    }

    public override void CloseView(Dictionary<string, object?>? parameters)
    {
        AudioManager.Instance?.EndHeldSounds();
        base.CloseView(parameters);
    }

    public override void StartClosingSequence()
    {
        m_TrayController.Live?.CloseTray();
        SceneSetup.Live?.ClearAway();
        // Here the base sequence is not called: the positionner's ItemsHidden event leads through
        // OnNotify to OnHideCompleted, which closes the view itself.
        if (m_StepState == eStepState.GOING_TO_PREVIOUS && m_ItemPositionner != null)
            m_ItemPositionner.OnStepChange(false);
        else if (m_StepState == eStepState.GOING_TO_NEXT)
            StartPayoff();
        else
            base.StartClosingSequence();
    }

    protected virtual void OnHideCompleted()
    {
        if (m_StepState == eStepState.GOING_TO_PREVIOUS)
        {
            MeltingPicture.Hang(); // what is undone does not leap
            Reset();
        }
        else if (
            m_StepState == eStepState.GOING_TO_NEXT
            && Recipes.GetCurrentRecipeStep() is { TakesWhatWasMade: true }
            && Made is { } made
        )
            Recipes.HandOn(made);
        // Comes last, because OnViewClosed gives up the things that Reset and HandOn above still
        // work with.
        OnViewClosed();
    }

    public override void OnViewClosed()
    {
        // No promotion is fetched on the way to the main menu.
        if (LeavesTimeForPromotion && FlowManager.Instance.LastUsedActionKey != GameConstants.GO_TO_MAIN_MENU_ACTION)
            AdvertisementHelper.PreloadAdvertisement(Promotion);
        base.OnViewClosed();
        Foresight.Leave();
        DestroyPersistantIngredients();
        RecipeManager.Present?.TakeItemsBack(Owner);
    }

    protected virtual void Reset()
    {
        if (m_RecipeStep is null)
            return;
        ClearAddedItems();
        DestroyPersistantIngredients();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Present with a null check, here and below, lets the view be destroyed after the managers
        // are already gone.
        TouchManager.Present?.OnTouchBegan -= OnTouchBegan;
        TouchManager.Present?.OnTouchMissed -= OnTouchMissed;
        Hand.BeginStep(); // whatever comes now
        _waitForFlow?.Stop();
        m_ItemPositionner.Live?.UnregisterObserver(this);
        m_ItemPositionner = null;
        // The step's last actions and the unloading below still need m_RecipeStep, so it becomes
        // null only after them.
        ExecuteActions(RecipeAction.eActionTime.DESTROY);
        if (m_RecipeStep is not null)
            RecipeManager.Present?.UnloadStepPersistentObjects(m_RecipeStep.StepIndex);
        m_RecipeStep = null;
        if (m_TrayController != null)
        {
            // The handlers added in InitTray are removed while the reference is still there.
            m_TrayController.m_OnTrayOpenEvent -= OnTrayOpened;
            m_TrayController.m_OnTrayCloseEvent -= OnTrayClosed;
        }
        m_TrayController = null;
        if (m_Confetti != null)
        {
            m_Confetti.End();
            Destroy(m_Confetti.Owner);
        }
        m_Confetti = null;
        // Tested first, so that no recipe is ended when its manager no longer exists.
        if (m_StepState == eStepState.EXITING && !RecipeManager.IsInstanceNull)
            RecipeManager.EndRecipe();
        StopAllRoutines();
        AdvertisementStatusHandler.UnRegisterAdvertisementCallbacks(OnAdStatusReceived);
        _promotionPause.End();
    }

    // ---- under another screen ----

    public override void StartFocusLosingSequence()
    {
        if (FlowManager.Instance.LastUsedActionKey is GameConstants.GO_TO_PAUSE_POPUP or GameConstants.GO_TO_QUIT_POPUP)
            PauseManager.Instance.Pause(); // at once: what locks the fingers while the pop-up loads would never release them
        base.StartFocusLosingSequence();
        BakingPausePanelController.Present?.SetCovered(true);
    }

    public override void OnFocusGain()
    {
        base.OnFocusGain();
        BakingPausePanelController.Present?.SetCovered(false);
        // Coming back from the age gate neither ends a pause nor restarts the music.
        bool fromGate = FlowManager.Instance.LastActiveViewKey == AgeGateViewKey;
        if (Parameters?.ContainsKey(StepNavigation.Key) == true)
        {
            // nothing goes on where the child does not stay
            Voices.ForgetInstructions();
            AudioManager.Instance?.EndHeldSounds();
        }
        // Comes before the order is read, since OnNextStep would otherwise start waiting for the
        // pause to end.
        if (!fromGate)
            PauseManager.Instance.Resume();
        // Removing the entry makes the order count once; the next time the view gains focus it
        // would otherwise be carried out again.
        if (Parameters?.GetValueOrDefault(StepNavigation.Key) is string way && Parameters.Remove(StepNavigation.Key))
        {
            if (way == StepNavigation.Next)
                OnNextStep();
            else if (way == StepNavigation.Previous)
            {
                MeltingPicture.Hang();
                OnPreviousStep();
            }
            else if (way == StepNavigation.Quit)
                OnQuit();
            // A step that is being left takes no tool and starts no music or reminder.
            return;
        }
        // Without an entry this passes null, which takes the first tool if the menu was open and
        // does nothing if no question was asked.
        OnToolChosen(Parameters?.GetValueOrDefault("SelectedAppliance") as string);
        if (!fromGate && AudioManager.Instance is { IsPlayingMusic: false, IsAway: false })
            BakingAudioManager.Instance.PlayBackgroundTheme(GameConstants.IN_GAME_BACKGROUND_MUSIC, true);
        ResumePrompt();
    }

    /// <summary>What a finger held when the window was left lies there when the child comes back.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (isPaused)
            TouchManager.Present?.CancelAllTouches();
    }

    // ---- promotions ----

    const string Promotion = "Activity";

    /// <summary>One may be fetched while the next step loads.</summary>
    protected virtual bool LeavesTimeForPromotion => false;

    protected static void ShowPromotion() => AdvertisementHelper.ShowAdvertisement(Promotion);

    /// <summary>
    /// Whatever pause this has begun is ended by OnDestroyed at the latest.
    /// </summary>
    protected virtual void OnAdStatusReceived(AdStatusListener listener) => _promotionPause.Follow(listener.Status);
}

/// <summary>Plays a plain step.</summary>
public class RecipeStepView : RecipeStepView<RecipeStep>;
