using Corvel.TouchInput;
using IButton = Corvel.Platforms.IButton;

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
    public Dictionary<string, ViewNode> Views = [];
    public Dictionary<string, ActionNode> FlowActions = [];
    readonly ViewStack _viewStack = [];
    readonly ViewStack _viewToPopStack = [];
    readonly List<QueuedAction> _queuedActions = [];
    readonly HashSet<View> _closingViews = [];
    readonly HashSet<View> _openingViews = [];
    bool _isTriggeringAction;
    bool _isLoading;
    bool _isIgnoringTouches = true;
    ActionNode? _currentActionNode;
    Dictionary<string, object?>? _currentParameters;
    OnViewDisplayed? _currentOnViewDisplayedDelegate;
    bool _isCurrentLoadAdditive = true;
    ViewNode? _viewNodeOnActionTriggered;
    string? _initialViewKey;
    string? _actionOnLaunch;
    OnViewDisplayed? _onFinishLauching;
    Dictionary<string, object?>? _actionParamOnLaunch;
    IButton? _backButton;
    IConfirmationDialog? _appQuitConfirmationDialog;

    public event Action? BackButtonReleased;
    public string LastActiveViewKey { get; set; } = "";
    public string LastUsedActionKey { get; set; } = "";
    public bool IsIgnoringTouches
    {
        get => _isIgnoringTouches;
        set => _isIgnoringTouches = value;
    }

    /// <summary>It keeps the fingers off until the next screen stands; nobody else gives them back before.</summary>
    public bool IsHoldingTouches { get; private set; }
    public bool IsBusy => _isTriggeringAction || _isLoading || _isResuming || _closingViews.Count > 0 || _openingViews.Count > 0;
    public View? CurrentView => _viewStack.Peek();
    public ViewNode? CurrentViewNode => CurrentView is { } view ? Views.GetValueOrDefault(view.Key) : null;
    public IReadOnlyList<View> Stack => _viewStack;

    public bool IsViewOnTheStack(string view) => _viewStack.IndexOf(view) >= 0;

    public Action? BackButtonReleasedAction => BackButtonReleased;

    public void ClearBackButtonAction() => BackButtonReleased = null;

    public IButton? BackButton
    {
        get => _backButton;
        set => SetBackButton(value);
    }
    public IConfirmationDialog? AppQuitConfirmationDialog
    {
        set => _appQuitConfirmationDialog = value;
    }
    public static bool IsTouchInputEnabled => !TouchManager.IsInstanceNull && TouchManager.Instance.IsHandlingTouches;

    // ---- actions ----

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
        _isTriggeringAction = true;
        try
        {
            return Trigger(actionKey, parameters, onViewDisplayed, isAdditive);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            GiveTouchesBack();
            return false;
        }
        finally
        {
            _isTriggeringAction = false;
        }
    }

    void Postpone(string actionKey, Dictionary<string, object?>? parameters, OnViewDisplayed? onViewDisplayed, bool isAdditive)
    {
        var bound = _viewNodeOnActionTriggered;
        var action = bound?.GetAction(actionKey);
        if (action is null)
        {
            action = (CurrentViewNode is { } now && now != bound ? now.GetAction(actionKey) : null)
                ?? FlowActions.GetValueOrDefault(actionKey);
            bound = null;
        }
        if (action is { Queue: true } || (action is not null && _isIntroducing))
            _queuedActions.Add(new QueuedAction(() => Instance.TriggerAction(actionKey, parameters, onViewDisplayed, isAdditive), bound));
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
        if (!current.OnTriggerAction(actionKey, merged))
            return Refuse(" as the current view " + current.Key + " canceled it in the virtual function OnTriggerAction");

        if (_isIgnoringTouches && !TouchManager.IsInstanceNull)
        {
            TouchManager.Instance.IsHandlingTouches = false;
            IsHoldingTouches = true;
        }
        _viewNodeOnActionTriggered = node;
        _currentActionNode = action;
        _currentParameters = merged;
        _currentOnViewDisplayedDelegate = onViewDisplayed;
        _isCurrentLoadAdditive = isAdditive;

        bool viewsLeaveFirst =
            IsViewOnTheStack(action.View)
            || _viewStack.Count < 2
            || action.Popup
            || action.View.Length == 0
            || action.UnstackAllPopup
            || action.UnstackPreviousPopup;
        if (viewsLeaveFirst)
        {
            var leaving = _viewStack.Where(v => (v.Key != action.View || action.Reload) && IsViewWillUnload(v, action)).ToList();
            if (leaving.Count > 0)
            {
                _closingViews.UnionWith(leaving);
                foreach (var view in leaving)
                    Guard(view, () => view.CloseView(merged));
                return true;
            }
            if (action.View.Length > 0 && action.View != current.Key)
            {
                _closingViews.Add(current);
                Guard(current, () => current.LoseFocus(merged));
                return true;
            }
        }
        StartDisplay(action, merged, onViewDisplayed, isAdditive);
        return true;
    }

    /// <summary>A view that fails to close counts as closed: nobody would ever hear of it otherwise.</summary>
    void Guard(View view, Action leave)
    {
        try
        {
            leave();
        }
        catch (Exception e)
        {
            Log.Exception(e, view);
            if (_closingViews.Contains(view))
                OnViewClosedOrFocusLost(view);
        }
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

    // ---- what views report ----

    /// <summary>When the last of the leaving views is gone the next one comes. One that closed by itself counts like "CLOSE".</summary>
    public void OnViewClosedOrFocusLost(View view)
    {
        if (_closingViews.Remove(view))
        {
            if (_closingViews.Count == 0)
                StartDisplay(_currentActionNode!, _currentParameters, _currentOnViewDisplayedDelegate, _isCurrentLoadAdditive);
            return;
        }
        if (view.State != ViewStateId.Closed || !_viewStack.Contains(view))
            return;
        if (_openingViews.Remove(view)) // it changed its mind while it opened
            GiveTouchesBack();
        if (ReferenceEquals(view, CurrentView) && _viewStack.Count > 1 && !IsBusy)
        {
            _currentOnViewDisplayedDelegate = null;
            StartDisplay(s_close, null, null, true);
        }
        else if (_viewStack.Count > 1)
            Remove(view);
    }

    void Remove(View view)
    {
        int at = _viewStack.IndexOf(view);
        _viewStack.RemoveAt(at);
        _overlayStack.RemoveAt(at);
        RefreshOverlay(s_close, null);
        Unload(view);
    }

    public void OnViewOpenedOrFocusGained(View view)
    {
        if (!_openingViews.Remove(view) || _openingViews.Count > 0)
            return;
        OnLoadingSequenceCompleted(_currentOnViewDisplayedDelegate);
        _isResuming |= !_isHandingOver && !IsBusy && _queuedActions.Count > 0; // when the screen is through with opening
    }

    public void OnLoadingSequenceCompleted(OnViewDisplayed? viewDisplayedDelegate)
    {
        Guarded.Call(() => viewDisplayedDelegate?.Invoke());
        GiveTouchesBack();
    }

    void GiveTouchesBack()
    {
        if ((_isIgnoringTouches || IsHoldingTouches) && !TouchManager.IsInstanceNull)
            TouchManager.Instance.IsHandlingTouches = true;
        IsHoldingTouches = false;
    }

    public void CheckForQueuedActions()
    {
        if (_queuedActions.Count > 0 && CurrentView is { HandlesQueuedActions: true })
        {
            var node = CurrentViewNode;
            foreach (var queued in _queuedActions.ToArray())
            {
                if (queued.ViewNode is not null && queued.ViewNode != node)
                    continue;
                _queuedActions.Remove(queued);
                queued.Action();
            }
        }
        if (CurrentViewNode is { ClearActionQueue: true } || s_clearActionQueue)
            _queuedActions.Clear();
        _viewNodeOnActionTriggered = null;
    }

    // ---- the back key ----

    public void SetBackButton(IButton? button)
    {
        if (_backButton is not null)
            _backButton.Pressed -= OnBackButtonPressed;
        _backButton = button;
        if (button is null)
            return;
        button.Pressed -= OnBackButtonPressed;
        button.Pressed += OnBackButtonPressed;
    }

    public void OnBackButtonPressed()
    {
        if (!IsTouchInputEnabled || CurrentViewNode is not { } node)
            return;
        if (BackButtonReleased is { } handlers)
            handlers();
        else if (node.ExitsOnBack)
            _appQuitConfirmationDialog?.Show();
        else if (node.DefaultAction.Length > 0)
            TriggerAction(node.DefaultAction);
    }

    // ---- launch ----

    void Display(string? viewKey, OnViewDisplayed? onViewDisplayed = null)
    {
        if (viewKey is null || !Views.ContainsKey(viewKey))
            return;
        _currentOnViewDisplayedDelegate = onViewDisplayed;
        StartDisplay(new ActionNode("", viewKey, overlay: false), null, onViewDisplayed, true);
    }

    public void Launch()
    {
        if (string.IsNullOrEmpty(_initialViewKey))
            Zizorada.LogError(ScriptName, "Cannot launch flow. m_InitialViewKey is null/empty. Was Initialize() called?");
        else
            Display(_initialViewKey);
    }

    public void Launch(string path, string overridesPath, string initialViewKey, bool useLoading = true)
    {
        Initialize(path, overridesPath, initialViewKey);
        Display(initialViewKey);
    }

    public void LaunchFromScene(Scene scene, bool useLoading = true)
    {
        if (scene.Name == "Initialization")
        {
            Launch();
            return;
        }
        string? key = GetViewKeyForSceneName(Views.Values, scene.Name);
        Scenes.Create("FlowManager");
        Scenes.Unload(scene).Completed += _ =>
        {
            if (key is not null)
                Launch("", "", key);
            Scenes.Unload("FlowManager");
            Assets.ReleaseUnused();
        };
    }

    public void LaunchWithAction(
        string path,
        string initialViewKey,
        bool useLoading = true,
        bool clearViews = false,
        OnViewDisplayed? onViewDisplayed = null,
        string? actionOnLoaded = null,
        Dictionary<string, object?>? actionParameters = null
    )
    {
        Views = Load(path) is var data ? data.Views : [];
        FlowActions = data.FlowActions;
        _isTriggeringAction = _isLoading = false;
        _onFinishLauching = onViewDisplayed;
        _actionOnLaunch = actionOnLoaded;
        _actionParamOnLaunch = actionParameters;
        if (clearViews)
        {
            while (_viewStack.Count > 0)
                PopView(true);
            _overlayStack.Clear();
            _overlayInstance.Live?.Active = false;
        }
        Display(initialViewKey, OnFinishLaunching);
    }

    public void OnFinishLaunching()
    {
        var (finished, action, parameters) = (_onFinishLauching, _actionOnLaunch, _actionParamOnLaunch);
        _onFinishLauching = null;
        _actionOnLaunch = null;
        _actionParamOnLaunch = null;
        finished?.Invoke();
        if (string.IsNullOrEmpty(action))
            return;
        _queuedActions.Add(new QueuedAction(() => Instance.TriggerAction(action, parameters), null));
        _isResuming = true;
    }

    /// <summary>The scene that an action of the whole flow leads to.</summary>
    public string? SceneOf(string actionKey) =>
        FlowActions.GetValueOrDefault(actionKey) is { } action ? Views.GetValueOrDefault(action.View)?.Name : null;

    public static string? GetViewKeyForSceneName(IEnumerable<ViewNode> nodes, string name) =>
        nodes.FirstOrDefault(n => n.Name == name)?.Key;
}
