using System.Collections;
using Corvel.Cameras;
using Corvel.Extensions;
using Corvel.Hardware.Screens;
using Corvel.TouchInput;

namespace Corvel.Flow;

public delegate void OnViewDisplayed();

public interface IConfirmationDialog
{
    void Show();
}

public sealed record QueuedAction(Action Action, ViewNode? ViewNode);

/// <summary>
/// Leads from screen to screen. An action names where to go; the views that have to leave close first, then the target's scene is
/// loaded and its view opened. Meanwhile the flow is busy: further actions are dropped, or wait when they are marked to.
/// </summary>
public sealed partial class FlowManager : SingletonComponent<FlowManager>
{
    const float LongestChange = 20;
    const float LongestChangeAfterFault = 8;
    static readonly ActionNode s_close = new("CLOSE", "");

    /// <summary>One change of screens on its way: what was asked for, whom it waits for, and what came of it.</summary>
    sealed class Change(
        ActionNode action,
        Dictionary<string, object?>? parameters = null,
        OnViewDisplayed? displayed = null,
        bool isAdditive = true
    )
    {
        public ActionNode Action => action;
        public Dictionary<string, object?>? Parameters => parameters;
        public bool IsAdditive => isAdditive;

        /// <summary>Told once, when a screen stands.</summary>
        public OnViewDisplayed? Displayed = displayed;

        /// <summary>Where it was asked for, until the next screen is there.</summary>
        public ViewNode? From;

        /// <summary>These still close or lose the focus.</summary>
        public readonly HashSet<View> Leaving = [];

        /// <summary>The screen that was loaded for it.</summary>
        public View? New;
        public bool IsIntroducing;

        /// <summary>This one still opens or regains the focus.</summary>
        public View? Opening;
        public bool HasFailed;
        public bool HasSeenFault;
        public float Age;
    }

    public Dictionary<string, ViewNode> Views = [];
    public Dictionary<string, ActionNode> FlowActions = [];
    readonly ViewStack _viewStack = [];
    readonly List<QueuedAction> _queuedActions = [];
    Change? _change;
    bool _isIgnoringTouches = true;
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
    public string LastActiveViewKey { get; set; } = "";
    public string LastUsedActionKey { get; set; } = "";
    public bool IsIgnoringTouches
    {
        get => _isIgnoringTouches;
        set => _isIgnoringTouches = value;
    }

    /// <summary>It keeps the fingers off until the next screen stands; nobody else gives them back before.</summary>
    public bool IsHoldingTouches { get; private set; }
    public bool IsBusy => _change is not null || (_queuedActions.Count > 0 && _queuedActions.Exists(IsDue));
    public View? CurrentView => _viewStack.Peek();
    public ViewNode? CurrentViewNode => CurrentView is { } view ? Views.GetValueOrDefault(view.Key) : null;
    public IReadOnlyList<View> Stack => _viewStack;

    public bool IsViewOnTheStack(string view) => _viewStack.IndexOf(view) >= 0;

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
        if (_change is null && _queuedActions.Count > 0)
            CheckForQueuedActions();
        var orientation = ScreenOrientation.LandscapeLeft;
        if (orientation == _previousOrientation)
            return;
        _previousOrientation = orientation;
        OrientationChanged?.Invoke(orientation);
    }

    // ---- an action asks for a change ----

    public bool TriggerAction(
        string actionKey,
        Dictionary<string, object?>? parameters = null,
        OnViewDisplayed? onViewDisplayed = null,
        bool isAdditive = true
    )
    {
        if (IsBusy)
        {
            Postpone(actionKey, parameters, onViewDisplayed, isAdditive);
            return false;
        }
        try
        {
            return Trigger(actionKey, parameters, onViewDisplayed, isAdditive);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            _change = null;
            GiveTouchesBack();
            return false;
        }
    }

    bool Trigger(string actionKey, Dictionary<string, object?>? parameters, OnViewDisplayed? onViewDisplayed, bool isAdditive)
    {
        bool Refuse(string reason)
        {
            Zizorada.Log(ScriptName, "Can't trigger the action " + actionKey + reason);
            return false;
        }
        if (CurrentViewNode is not { } node || CurrentView is not { } current)
            return Refuse(" as the current view is null");
        if ((node.GetAction(actionKey) ?? FlowActions.GetValueOrDefault(actionKey)) is not { } action)
            return Refuse(" as it isn't defined in the view " + node.Key);
        LastUsedActionKey = action.Key;
        if (action.View.Length > 0 && !Views.ContainsKey(action.View))
            return Refuse(" as the view " + action.View + " isn't defined");
        Dictionary<string, object?> merged = parameters is null ? [] : new(parameters);
        foreach (var (key, value) in action.Parameters)
            AddParameter(merged, key, value);
        Zizorada.LogBacktraceBreadcrumb(
            "Corvel:Flow:Action: " + action.Key,
            LogLevel.Information,
            merged.ToDictionary(p => p.Key, p => p.Value?.ToString() ?? "null")
        );
        var change = _change = new Change(action, merged, onViewDisplayed, isAdditive);
        if (!current.OnTriggerAction(actionKey, merged))
        {
            _change = null;
            return Refuse(" as the current view " + current.Key + " canceled it in the virtual function OnTriggerAction");
        }
        change.From = node;
        if (_isIgnoringTouches && TouchManager.Present is { } touches)
        {
            touches.IsHandlingTouches = false;
            IsHoldingTouches = true;
        }
        if (!LetLeave(change, current))
            StartDisplay(change);
        return true;
    }

    public static void AddParameter(Dictionary<string, object?> parameters, string key, object? newValue)
    {
        if (!parameters.TryAdd(key, newValue))
            Zizorada.LogFormat(
                ScriptName,
                "Tried to add the parameter {0} twice with the values \"{1}\" and \"{2}\"",
                key,
                parameters[key],
                newValue
            );
    }

    // ---- screens leave ----

    /// <summary>Asks those to close that have to, else the present one to lose the focus. False when nobody has to do anything.</summary>
    bool LetLeave(Change change, View current)
    {
        var action = change.Action;
        bool viewsLeaveFirst =
            IsViewOnTheStack(action.View)
            || _viewStack.Count < 2
            || action.Popup
            || action.View.Length == 0
            || action.UnstackAllPopup
            || action.UnstackPreviousPopup;
        if (!viewsLeaveFirst)
            return false;
        var leaving = _viewStack.Where(v => (v.Key != action.View || action.Reload) && IsViewWillUnload(v, action)).ToList();
        bool isClosing = leaving.Count > 0;
        if (!isClosing && action.View.Length > 0 && action.View != current.Key)
            leaving.Add(current);
        change.Leaving.UnionWith(leaving);
        foreach (var view in leaving)
        {
            Action<Dictionary<string, object?>?> leave = isClosing ? view.CloseView : view.LoseFocus;
            if (!Guarded.Call(() => leave(change.Parameters), view))
                LetGo(change, view);
        }
        return leaving.Count > 0;
    }

    /// <summary>Does not wait any longer for a view that leaves.</summary>
    void LetGo(Change change, View view)
    {
        if (view.State == ViewStateId.Closing)
            Guarded.Call(view.OnViewClosed, view);
        else if (view.State == ViewStateId.FocusLosing)
            Guarded.Call(view.OnFocusLost, view);
        if (change.Leaving.Contains(view))
            OnViewClosedOrFocusLost(view);
    }

    public bool IsViewWillUnload(View view, ActionNode action)
    {
        int target = _viewStack.IndexOf(action.View);
        int place = _viewStack.IndexOf(view);
        bool isCurrent = ReferenceEquals(view, CurrentView);
        if (!action.Popup && (action.View.Length > 0 || isCurrent))
            return true;
        return (isCurrent && (action.View.Length == 0 || action.UnstackPreviousPopup))
            || (action.UnstackAllPopup && place >= 1)
            || (action.Reload && view.Key == action.View)
            || (target >= 0 && target < place);
    }

    /// <summary>When the last of the leaving views is gone the next one comes. One that closed by itself counts like "CLOSE".</summary>
    public void OnViewClosedOrFocusLost(View view)
    {
        if (_change is { } change && change.Leaving.Remove(view))
        {
            if (change.Leaving.Count == 0)
                StartDisplay(change);
        }
        else if (view.State != ViewStateId.Closed || !_viewStack.Contains(view))
            return;
        else if (_viewStack.Count == 1)
            OnViewOpenedOrFocusGained(view); // it changed its mind while it opened, and there is nothing else
        else if (ReferenceEquals(view, CurrentView) && (_change is null || ReferenceEquals(view, _change.Opening)))
            StartDisplay(new Change(s_close, displayed: _change?.Displayed));
        else
            Remove(view); // the change that is on its way shows who is there in the end
    }

    void Remove(View view)
    {
        int at = _viewStack.IndexOf(view);
        _viewStack.RemoveAt(at);
        _overlayStack.RemoveAt(at);
        RefreshOverlay(s_close, null);
        Unload(view);
    }

    // ---- the next one comes ----

    public IEnumerator DisplayView(
        ActionNode action,
        Dictionary<string, object?>? parameters,
        OnViewDisplayed? onViewDisplayed,
        bool isAdditive
    ) => Display(new Change(action, parameters, onViewDisplayed, isAdditive));

    void StartDisplay(Change change) => StartRoutine(Guard(change));

    /// <summary>A display that fails half-way would keep the flow busy for ever.</summary>
    IEnumerator Guard(Change change)
    {
        var display = StartRoutine(Display(change));
        yield return display;
        if (display is not { HasFailed: true } || _change != change)
            yield break;
        yield return Recover(change, change.Action.View);
    }

    IEnumerator Display(Change change)
    {
        if (_change is { Opening: null } && _change != change)
            yield break; // one at a time
        _change = change;
        var action = change.Action;
        string target = RedirectAction is { } redirect ? redirect(action) : action.View;
        var node = target.Length > 0 ? Views.GetValueOrDefault(target) : null;
        if (CurrentViewNode is { } from)
            LastActiveViewKey = from.Key;
        if (action.Loading)
            yield return CloseCurtain(change);
        Unstack(action, target, node);
        if (node is not null && (CurrentView?.Key != target || action.Reload))
            yield return LoadView(change, node);
        DestroyViewToPop();
        RefreshOverlay(s_close, node); // from now on the stack alone decides
        if (!action.Loading && LastActiveViewKey.Length > 0)
            Assets.ReleaseUnused(); // else it was done before, behind the curtain, or nothing has gone yet

        if (CurrentView is not { } view)
        {
            yield return Recover(change, target);
            yield break;
        }
        if (target.Length > 0 && view.Key != target)
            ScreenFailed?.Invoke();
        var map = Introduce(change, view);
        if (action.Loading)
            yield return OpenCurtain(change);
        if (!ReferenceEquals(view, CurrentView)) // it had nothing to show
        {
            LastActiveViewKey = view.Key;
            view = CurrentView!;
            map = Introduce(change, view);
        }
        change.Opening = view;
        bool isNew = ReferenceEquals(view, change.New);
        if (isNew || view.State != ViewStateId.Opened)
        {
            Action<Dictionary<string, object?>?> open = isNew ? view.OpenView : view.GainFocus;
            if (!Guarded.Call(() => open(map), view) || (isNew && change.HasFailed))
                Fail(change, view);
        }
        else
        {
            _change = null; // it may lead on at once
            if (view.Key == target)
                Guarded.Call(() => view.HandleAction(action.Key, map), view);
            Complete(change);
        }
        NotifyObservers(map);
    }

    /// <summary>
    /// The screen that is on top now gets ready to be seen. Whatever a new one asks for at once comes when it has opened: it could not be
    /// left before.
    /// </summary>
    Dictionary<string, object?> Introduce(Change change, View view)
    {
        CameraManager.Present?.CameraSetup?.RefreshCamerasForScene(view.Key);
        var map = BuildParameters(view, change.Parameters);
        change.From = null; // what comes from here on is meant for the new screen
        if (!ReferenceEquals(view, change.New))
            return map;
        change.IsIntroducing = true;
        change.HasFailed |= !Guarded.Call(() => view.OnViewLoaded(map), view);
        change.IsIntroducing = false;
        return map;
    }

    public void OnViewOpenedOrFocusGained(View view)
    {
        if (_change is { } change && ReferenceEquals(view, change.Opening))
            Complete(change);
    }

    /// <summary>The next screen stands. What waited comes when it is through with opening.</summary>
    void Complete(Change change)
    {
        if (_change == change)
            _change = null;
        var displayed = change.Displayed;
        change.Displayed = null;
        OnLoadingSequenceCompleted(displayed);
    }

    public void OnLoadingSequenceCompleted(OnViewDisplayed? viewDisplayedDelegate)
    {
        Guarded.Call(() => viewDisplayedDelegate?.Invoke());
        GiveTouchesBack();
    }

    void GiveTouchesBack()
    {
        if (_change is not null)
            return; // the next one has begun already
        if (_isIgnoringTouches || IsHoldingTouches)
            TouchManager.Present?.IsHandlingTouches = true;
        IsHoldingTouches = false;
    }

    // ---- it does not come, or never ends ----

    /// <summary>
    /// A screen that fails as it opens may lack anything, the way out too: the child goes on from another one. One that was only covered
    /// stays all the same: it worked before, and holds what the child made.
    /// </summary>
    void Fail(Change change, View view)
    {
        bool isNew = ReferenceEquals(view, change.New);
        if (isNew)
            ScreenFailed?.Invoke();
        if (!ReferenceEquals(view, CurrentView) || (_change is not null && _change != change))
            return;
        if (isNew && _viewStack.Count > 1)
            StartDisplay(new Change(s_close, displayed: change.Displayed));
        else if (isNew && Home is { } home && view.Key != home.View)
            GoHome(home, change.Displayed);
        else
        {
            Finish(change, view);
            OnViewOpenedOrFocusGained(view);
        }
    }

    /// <summary>Does what a view does at the end of its opening.</summary>
    static bool Finish(Change change, View view) =>
        view.State == ViewStateId.Opened || Guarded.Call(ReferenceEquals(view, change.New) ? view.OnViewOpened : view.OnFocusGain, view);

    /// <summary>Leads to the screen that always works, without asking the present one, which may have failed.</summary>
    void GoHome(ActionNode home, OnViewDisplayed? displayed)
    {
        LastUsedActionKey = home.Key;
        StartDisplay(new Change(home, displayed: () =>
            {
                WentHome?.Invoke();
                displayed?.Invoke();
            }));
    }

    /// <summary>Nothing is left on the screen: home, else back to where the child came from, else to the beginning.</summary>
    IEnumerator Recover(Change change, string missing)
    {
        if (change.Action.Loading)
            yield return HideLoadingScreen();
        ScreenFailed?.Invoke();
        _change = null;
        string? way = LastActiveViewKey.Length > 0 && LastActiveViewKey != missing ? LastActiveViewKey : _initialViewKey;
        if (Home is { } home && home.View != missing)
            GoHome(home, change.Displayed);
        else if (way == missing || !Show(way, change.Displayed))
            Complete(change);
    }

    void OnLogged(string text, string trace, LogLevel level)
    {
        if (level == LogLevel.Exception)
            _change?.HasSeenFault = true;
    }

    /// <summary>
    /// A change of screens that does not end is ended: whatever it waits for, the child does not. Counted in frames, so that a computer
    /// that slept meanwhile ends nothing.
    /// </summary>
    void EndWhatHangs()
    {
        if (_change is not { } change)
            return;
        change.Age += (float)Time.Step;
        bool isTrusted = !change.HasSeenFault;
        if (change.Age < (isTrusted ? LongestChange : LongestChangeAfterFault))
            return;
        (change.Age, change.HasSeenFault) = (0, false);
        Zizorada.LogWarning(ScriptName, "A change of screens did not end: " + LastUsedActionKey);
        PauseManager.Instance.Resume(); // who waits in a pause that nobody ends would never come
        change.New.Live?.StopLoading();
        LoadingScreen?.IsBusy = false;
        if (change.Opening is { } opening && (!isTrusted || !Finish(change, opening)))
            Fail(change, opening);
        foreach (var view in change.Leaving.ToArray())
            LetGo(change, view);
    }

    // ---- what has to wait ----

    void Postpone(string actionKey, Dictionary<string, object?>? parameters, OnViewDisplayed? onViewDisplayed, bool isAdditive)
    {
        var bound = _change?.From;
        var action = bound?.GetAction(actionKey);
        if (action is null)
        {
            action = (CurrentViewNode is { } now && now != bound ? now.GetAction(actionKey) : null)
                ?? FlowActions.GetValueOrDefault(actionKey);
            bound = null;
        }
        if (action is { Queue: true } || (action is not null && _change is { IsIntroducing: true }))
            _queuedActions.Add(new QueuedAction(() => Instance.TriggerAction(actionKey, parameters, onViewDisplayed, isAdditive), bound));
    }

    bool IsDue(QueuedAction queued) =>
        CurrentView is { HandlesQueuedActions: true } && (queued.ViewNode is null || queued.ViewNode == CurrentViewNode);

    public void CheckForQueuedActions()
    {
        var due = _queuedActions.FindAll(IsDue);
        _queuedActions.RemoveAll(due.Contains);
        foreach (var queued in due)
            queued.Action();
        if (CurrentViewNode is { ClearActionQueue: true } || s_clearActionQueue)
            _queuedActions.Clear();
    }
}
