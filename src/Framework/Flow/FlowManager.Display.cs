using System.Collections;
using Corvel.Cameras;
using Corvel.Extensions;
using Corvel.Flow.LoadingScreens;
using Corvel.Hardware.Screens;

namespace Corvel.Flow;

public sealed partial class FlowManager
{
    const float LongestChange = 20;
    const float LongestChangeAfterFault = 8;
    const float LongestWaitForPictures = 1;
    static readonly ActionNode s_close = new("CLOSE", "");
    readonly List<bool> _overlayStack = [];
    View? _loadingView;
    bool _isIntroducing;
    bool _isHandingOver;
    bool _isResuming;
    bool _hasSeenFault;
    float _busyFor;
    LoadingScreen? _loadingScreenTemplate;
    LoadingScreen? _loadingScreen;
    SceneObject? _overlayTemplate;
    SceneObject? _overlayInstance;
    ScreenOrientation _previousOrientation;

    public event Func<ActionNode, string>? RedirectAction;
    public event Action<ScreenOrientation>? OrientationChanged;

    /// <summary>The child came home because a screen failed, not by a way of its own.</summary>
    public event Action? WentHome;

    /// <summary>A screen did not come, or failed as it opened: the child goes on from another one.</summary>
    public event Action? ScreenFailed;

    /// <summary>Leads to the screen that always works.</summary>
    public string HomeAction { get; set; } = "";
    ActionNode? Home => FlowActions.GetValueOrDefault(HomeAction);
    public Action? OnLoadingScreenShown { get; set; }
    public Action? OnLoadingScreenHidden { get; set; }
    public LoadingScreen? LoadingScreenTemplate
    {
        set => _loadingScreenTemplate = value;
    }
    public SceneObject? OverlayTemplate
    {
        set => _overlayTemplate = value;
    }

    public LoadingScreen? LoadingScreen
    {
        get => _loadingScreen.Live;
        set
        {
            if (value != null && _loadingScreen != null && !ReferenceEquals(value, _loadingScreen))
            {
                Zizorada.LogWarning(ScriptName, "Tried to set a new loading screen while the previous was not destroyed");
                Destroy(_loadingScreen.Owner);
            }
            _loadingScreen = value;
        }
    }

    public override void Initialize()
    {
        base.Initialize();
        Owner.GetOrAddComponent<CloudSyncListener>();
        LastActiveViewKey = "";
        Log.Written += OnLogged;
        ScriptQuestions.Add("view", key =>
            CurrentView is { State: ViewStateId.Opened } view && view.Key == key && !IsBusy
                ? null
                : $"it is {CurrentView?.Key ?? "none"}{(IsBusy ? ", on its way" : "")}"
        );
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Log.Written -= OnLogged;
        StopAllRoutines();
    }

    protected override void OnFrame()
    {
        EndWhatHangs();
        if (_isResuming)
        {
            _isResuming = false;
            CheckForQueuedActions();
        }
        var orientation = ScreenOrientation.LandscapeLeft;
        if (orientation == _previousOrientation)
            return;
        _previousOrientation = orientation;
        OrientationChanged?.Invoke(orientation);
    }

    void StartDisplay(ActionNode action, Dictionary<string, object?>? parameters, OnViewDisplayed? onViewDisplayed, bool isAdditive) =>
        StartRoutine(Guard(DisplayView(action, parameters, onViewDisplayed, isAdditive)));

    /// <summary>A display that fails half-way would keep the flow busy for ever.</summary>
    IEnumerator Guard(IEnumerator display)
    {
        var routine = StartRoutine(display);
        yield return routine;
        if (routine is not { HasFailed: true })
            yield break;
        _isLoading = false;
        _closingViews.Clear();
        _openingViews.Clear();
        yield return HideLoadingScreen();
        GiveTouchesBack();
        ScreenFailed?.Invoke();
        GoHome();
    }

    static bool Try(Component? source, Action call)
    {
        try
        {
            call();
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e, source);
            return false;
        }
    }

    /// <summary>One change of screens: what was asked for, and what came of it.</summary>
    sealed record Change(ActionNode Action, Dictionary<string, object?>? Parameters, string Target, ViewNode? Node, bool IsAdditive)
    {
        /// <summary>Its scene was loaded for this change.</summary>
        public bool IsNew { get; set; }
        public bool HasFailed { get; set; }
    }

    public IEnumerator DisplayView(
        ActionNode action,
        Dictionary<string, object?>? parameters,
        OnViewDisplayed? onViewDisplayed,
        bool isAdditive
    )
    {
        if (_isLoading)
            yield break;
        _isLoading = true;
        string target = RedirectAction is { } redirect ? redirect(action) : action.View;
        Change change = new(action, parameters, target, target.Length > 0 ? Views.GetValueOrDefault(target) : null, isAdditive);
        if (CurrentViewNode is { } from)
            LastActiveViewKey = from.Key;
        if (action.Loading)
            yield return CloseCurtain(change);
        int stackedBefore = _viewStack.Count;
        Unstack(action, target, change.Node);
        bool isRegainingFocus = _viewStack.Count < stackedBefore;
        if (change.Node is not null && (_viewStack.Count == 0 || CurrentView!.Key != target || action.Reload))
            yield return LoadView(change, change.Node);
        ClearAway(change);
        _isTriggeringAction = _isLoading = false;

        if (CurrentView is not { } current || (target.Length > 0 && current.Key != target))
        {
            if (action.Loading)
                yield return HideLoadingScreen();
            GiveUp(change);
            yield break;
        }
        if (!CameraManager.IsInstanceNull && CameraManager.Instance.CameraSetup is { } cameras)
            cameras.RefreshCamerasForScene(current.Key);
        var map = BuildParameters(current, parameters);
        _viewNodeOnActionTriggered = null; // what comes from here on is meant for the new screen
        if (change.IsNew)
            Introduce(current, map, change);
        if (!ReferenceEquals(current, CurrentView)) // it had nothing to show
        {
            if (action.Loading)
                yield return HideLoadingScreen();
            yield break;
        }
        if (change.IsNew || isRegainingFocus)
            _openingViews.Add(current); // from here on the flow is busy, also while the curtain opens
        if (action.Loading)
            yield return OpenCurtain(change);
        if (change.IsNew)
            Open(current, map, change.HasFailed);
        else if (isRegainingFocus)
            Regain(current, map);
        else
        {
            Try(current, () => current.HandleAction(action.Key, map));
            OnLoadingSequenceCompleted(onViewDisplayed);
        }
        NotifyObservers(map);
        if (!IsBusy)
            CheckForQueuedActions();
    }

    IEnumerator CloseCurtain(Change change)
    {
        ShowLoading(OnLoadingScreenShown, change.Parameters);
        while (LoadingScreen is { IsBusy: true })
            yield return null;
        if (LoadingScreen is not { IsClosed: true })
            yield break;
        // What follows may take long, and shall find it closed in the picture too.
        while (Window.IsCatchingUp)
            yield return null;
        yield return null;
    }

    /// <summary>A new screen has its pictures ready before it is seen.</summary>
    IEnumerator OpenCurtain(Change change)
    {
        for (float waited = 0; change.IsNew && Graphics.IsExpecting && waited < LongestWaitForPictures; waited += Time.UnscaledDelta)
        {
            Graphics.HurryExpected();
            yield return null;
        }
        yield return HideLoadingScreen();
    }

    /// <summary>Loads the scene of a screen and puts the screen on the stack.</summary>
    IEnumerator LoadView(Change change, ViewNode node)
    {
        if (_viewStack.Count > 0 || change.Action.Loading)
        {
            var loading = Scenes.LoadLater(node.Name, change.IsAdditive);
            while (!loading.IsDone)
                yield return null;
        }
        else
        {
            Try(null, () => Scenes.Load(node.Name, change.IsAdditive));
            yield return null;
        }
        if (Find(node) is not { } view)
        {
            Zizorada.Log(
                ScriptName,
                $"No object named {node.Name} was found. The view's name must match the name of its root object in the scene."
            );
            yield break;
        }
        change.IsNew = true;
        view.Key = node.Key;
        change.HasFailed = !Try(view, () => view.OnViewLoading(change.Parameters));
        _loadingView = view;
        while (view is { IsDestroyed: false, IsLoading: true })
            yield return null;
        _loadingView = null;
        if (change.Action.Reposition)
            view.Transform.LocalPosition = new Vector3(0, 0, DepthOnStack(change.Action));
        _viewStack.Push(view);
        _overlayStack.Add(change.Action is { Popup: true, Overlay: true });
    }

    float DepthOnStack(ActionNode action) => action.Popup ? s_popupDepth + s_popupDepthOffset * Math.Max(0, _viewStack.Count - 1) : 0;

    void ClearAway(Change change)
    {
        DestroyViewToPop();
        RefreshOverlay(s_close, change.Node); // from now on the stack alone decides
        if (!change.Action.Loading)
            Assets.ReleaseUnused(); // else it was done before, behind the curtain
    }

    /// <summary>The screen did not come: the child gets back what there was, or goes home.</summary>
    void GiveUp(Change change)
    {
        GiveTouchesBack();
        CheckForQueuedActions();
        ScreenFailed?.Invoke();
        if (_viewStack.Count == 0)
            Recover(change.Target);
        else
            Reopen(change.Parameters);
    }

    Dictionary<string, object?> BuildParameters(View view, Dictionary<string, object?>? parameters)
    {
        Dictionary<string, object?> map = new() { [ActionNode.FromParam] = LastActiveViewKey };
        foreach (var (key, value) in parameters ?? [])
            AddParameter(map, key, value);
        foreach (var (key, value) in Views.GetValueOrDefault(view.Key)?.Parameters ?? [])
            AddParameter(map, key, value);
        return map;
    }

    /// <summary>Whatever a new screen asks for at once comes when it has opened: it could not be left before.</summary>
    void Introduce(View view, Dictionary<string, object?> map, Change change)
    {
        _isIntroducing = _openingViews.Add(view);
        change.HasFailed |= !Try(view, () => view.OnViewLoaded(map));
        _isIntroducing = false;
    }

    /// <summary>
    /// Opens a new screen. One that fails at that may lack anything, the way out too: the child goes on from another one.
    /// </summary>
    void Open(View view, Dictionary<string, object?> map, bool hasFailed)
    {
        _isHandingOver = true;
        hasFailed |= !Try(view, () => view.OpenView(map));
        _isHandingOver = false;
        if (!hasFailed)
            return;
        OnViewOpenedOrFocusGained(view);
        Leave(view);
    }

    /// <summary>
    /// Shows a screen again that something has covered. If it fails at that it stays all the same: it worked before, and holds what the
    /// child made.
    /// </summary>
    void Regain(View view, Dictionary<string, object?> map)
    {
        _isHandingOver = true;
        if (!Try(view, () => view.GainFocus(map)))
        {
            if (view.State != ViewStateId.Opened)
                Try(view, view.OnFocusGain);
            OnViewOpenedOrFocusGained(view);
        }
        _isHandingOver = false;
    }

    void Leave(View failed)
    {
        ScreenFailed?.Invoke();
        if (!ReferenceEquals(failed, CurrentView) || IsBusy)
            return;
        if (_viewStack.Count > 1)
            StartDisplay(s_close, null, null, true);
        else
            GoHome();
    }

    /// <summary>Leads to the screen that always works, without asking the present one, which may have failed.</summary>
    void GoHome()
    {
        if (Home is not { } home || CurrentView?.Key == home.View)
            return;
        LastUsedActionKey = home.Key;
        _currentOnViewDisplayedDelegate = () => WentHome?.Invoke();
        StartDisplay(home, null, _currentOnViewDisplayedDelegate, true);
    }

    // ---- what never ends ----

    void OnLogged(string text, string trace, LogLevel level) => _hasSeenFault |= level == LogLevel.Exception && IsBusy;

    /// <summary>
    /// A change of screens that does not end is ended: whatever it waits for, the child does not. Counted in frames, so that a computer
    /// that slept meanwhile ends nothing.
    /// </summary>
    void EndWhatHangs()
    {
        _busyFor = IsBusy ? _busyFor + (float)Time.Step : 0;
        _hasSeenFault &= IsBusy;
        if (_busyFor < (_hasSeenFault ? LongestChangeAfterFault : LongestChange))
            return;
        bool isTrusted = !_hasSeenFault;
        _busyFor = 0;
        _hasSeenFault = false;
        Zizorada.LogWarning(ScriptName, "A change of screens did not end: " + LastUsedActionKey);
        PauseManager.Instance.Resume(); // who waits in a pause that nobody ends would never come
        _loadingView.Live?.StopLoading();
        if (LoadingScreen is { } curtain)
            curtain.IsBusy = false;
        foreach (var view in _closingViews.ToArray())
        {
            Try(view, view.EndSequence);
            if (_closingViews.Contains(view))
                OnViewClosedOrFocusLost(view);
        }
        foreach (var view in _openingViews.ToArray())
            if (!isTrusted || !Try(view, view.EndSequence))
            {
                OnViewOpenedOrFocusGained(view);
                Leave(view);
            }
    }

    void Reopen(Dictionary<string, object?>? parameters)
    {
        if (CurrentView is not { } view || view.State == ViewStateId.Opened)
            return;
        _openingViews.Add(view);
        Regain(view, BuildParameters(view, parameters));
    }

    /// <summary>Nothing is left on the screen: home, else back to where the child came from, else to the beginning.</summary>
    void Recover(string missing)
    {
        if (Home is { } home && home.View != missing)
        {
            GoHome();
            return;
        }
        string? way = LastActiveViewKey.Length > 0 && LastActiveViewKey != missing ? LastActiveViewKey : _initialViewKey;
        if (way is not null && way != missing)
            Display(way);
    }

    void Unstack(ActionNode action, string target, ViewNode? targetNode)
    {
        if (targetNode is null)
        {
            PopView(false);
            RefreshOverlay(action, null);
            return;
        }
        if (CurrentView is null)
            return;
        if (_viewStack.IndexOf(target) is >= 0 and var at)
            while (_viewStack.Count > at + 1)
                PopView(action.Loading);
        if (CurrentView.Key == target)
        {
            if (action.Reload)
                PopView(action.Loading);
        }
        else if (!action.Popup)
            while (_viewStack.Count > 0)
                PopView(action.Loading);
        else if (_viewStack.Count >= 2 && (action.UnstackAllPopup || action.UnstackPreviousPopup))
        {
            do PopView(action.Loading);
            while (action.UnstackAllPopup && _viewStack.Count > 1);
            RefreshOverlay(action, targetNode);
        }
        if (!action.Loading)
            return;
        RefreshOverlay(action, targetNode);
        Assets.ReleaseUnused();
    }

    /// <summary>The newest view of that name which no screen on the stack is, in a scene that stays.</summary>
    View? Find(ViewNode node) =>
        SceneObject
            .FindAll<View>(true)
            .LastOrDefault(v =>
                v.Name == node.Name
                && v.Owner.Parent is null
                && !v.IsDoomed
                && !_viewStack.Contains(v)
                && !_viewToPopStack.Contains(v)
                && !_leaving.Contains(v)
            );

    // ---- leaving ----

    readonly HashSet<View> _leaving = [];

    public void PopView(bool destroyNow)
    {
        if (_viewStack.Pop() is not { } view)
            return;
        if (_overlayStack.Count > 0)
            _overlayStack.RemoveAt(_overlayStack.Count - 1);
        _closingViews.Remove(view);
        _openingViews.Remove(view);
        if (destroyNow)
            Unload(view);
        else
            _viewToPopStack.Push(view);
    }

    void Unload(View view)
    {
        if (view == null)
            return;
        view.Owner.Active = false;
        _leaving.Add(view);
        if (view.Owner.Scene is { } scene)
            Scenes.Unload(scene).Completed += _ => _leaving.Remove(view);
    }

    public void DestroyViewToPop()
    {
        while (_viewToPopStack.Pop() is { } view)
            Unload(view);
    }

    // ---- the loading screen ----

    public void ShowLoading(Action? show, Dictionary<string, object?>? flowParameters)
    {
        if (LoadingScreen is null && _loadingScreenTemplate != null)
            _loadingScreen = Copy(_loadingScreenTemplate);
        if (LoadingScreen is not { } screen)
            return;
        screen.Transform.MoveUnder(Transform, false);
        screen.Transform.LocalPosition = new Vector3(0, 0, s_loadingDepth);
        Try(screen, () => screen.Show(show, flowParameters));
    }

    public void HideLoading(Action? hide)
    {
        if (LoadingScreen is { } screen)
            Try(screen, () => screen.Hide(hide));
    }

    public IEnumerator HideLoadingScreen()
    {
        bool isDestroyed = LoadingScreen is { DestroyOnHidden: true };
        HideLoading(OnLoadingScreenHidden);
        while (LoadingScreen is { IsBusy: true })
            yield return null;
        if (!isDestroyed)
            yield break;
        _loadingScreen = null;
        Assets.ReleaseUnused();
    }

    // ---- the overlay ----

    public void RefreshOverlay(ActionNode action, ViewNode? viewNode)
    {
        float depth = s_overlayDepth;
        if (CurrentView is { } view)
        {
            float z = view.Transform.LocalPosition.Z;
            if (viewNode is not null && (s_overlayOffset != 0 || viewNode.OverlayOffset.HasValue))
                depth = MathF.Min(z + (viewNode.OverlayOffset ?? s_overlayOffset), s_overlayDepth);
            else if (s_overlayOffset != 0)
                depth = MathF.Min(z + s_overlayOffset, s_overlayDepth);
        }
        _overlayInstance = RefreshWidget(action, _overlayInstance, _overlayTemplate, depth, _overlayStack);
    }

    public SceneObject? RefreshWidget(ActionNode action, SceneObject? instance, SceneObject? template, float depth, List<bool> stack)
    {
        if (instance == null)
            instance = null;
        if (stack.Contains(true) || (action.Overlay && action.Popup))
        {
            if (instance is null && template != null)
                instance = Copy(template, Transform);
            if (instance is null)
                return null;
            instance.Transform.LocalPosition = new Vector3(0, 0, depth);
            instance.Active = true;
        }
        else
            instance?.Active = false;
        return instance;
    }

    public static void SetActiveScene(View view)
    {
        if (view.Owner.Scene is { } scene)
            Scenes.Active = scene;
    }

    public static void ResetActiveScene()
    {
        if (Scenes.ByName("Initialization") is { } scene)
            Scenes.Active = scene;
    }
}
