/*
 * Starts the flow and answers the back key. The launch methods end in Show, which starts a display
 * directly, because TriggerAction refuses while there is no current view. LaunchWithAction leaves
 * a callback and an action in fields, and OnFinishLaunching takes them up when the first screen
 * stands.
 */
using Corvel.TouchInput;
using IButton = Corvel.Platforms.IButton;

namespace Corvel.Flow;

/// <summary>How the flow begins, and what the back key does.</summary>
public sealed partial class FlowManager
{
    /// <summary>
    /// Set by Initialize. Recover also falls back to it when there is no other way on.
    /// </summary>
    string? _initialViewKey;
    string? _actionOnLaunch;
    OnViewDisplayed? _onFinishLauching;
    Dictionary<string, object?>? _actionParamOnLaunch;
    IButton? _backButton;
    IConfirmationDialog? _appQuitConfirmationDialog;

    public event Action? BackButtonReleased;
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
    public bool IsCloudSyncOnSceneChangeEnabled
    {
        set { Get<CloudSyncListener>()?.AllowPushCloudValues = value; }
    }
    public static bool IsTouchInputEnabled => TouchManager.Present is { IsHandlingTouches: true };

    public void SetBackButton(IButton? button)
    {
        // Letting go of the old button first keeps one press from being answered twice when the
        // same button is set again. Null just detaches.
        _backButton?.Pressed -= OnBackButtonPressed;
        _backButton = button;
        button?.Pressed += OnBackButtonPressed;
    }

    public void OnBackButtonPressed()
    {
        // Touches are off during a change while IsIgnoringTouches is set, so the back key is
        // ignored then too.
        if (!IsTouchInputEnabled || CurrentViewNode is not { } node)
            return;
        // The first case that fits takes the press: with a handler attached neither the dialog nor
        // the default action comes, and a view that exits on back does not try its default action
        // even without a dialog.
        if (BackButtonReleased is { } handlers)
            handlers();
        else if (node.ExitsOnBack)
            _appQuitConfirmationDialog?.Show();
        else if (node.DefaultAction.Length > 0)
            TriggerAction(node.DefaultAction);
    }

    /// <summary>
    /// True means that a display was started, not that the screen stands. Recover relies on false
    /// to learn that there is no such view.
    /// </summary>
    bool Show(string? viewKey, OnViewDisplayed? displayed = null)
    {
        if (viewKey is null || !Views.ContainsKey(viewKey))
            return false;
        StartDisplay(new Change(new ActionNode("", viewKey, overlay: false), displayed: displayed));
        return true;
    }

    public void Launch()
    {
        if (string.IsNullOrEmpty(_initialViewKey))
            Zizorada.LogError(ScriptName, "Cannot launch flow. m_InitialViewKey is null/empty. Was Initialize() called?");
        else
            Show(_initialViewKey);
    }

    public void Launch(string path, string overridesPath, string initialViewKey, bool useLoading = true)
    {
        Initialize(path, overridesPath, initialViewKey);
        Show(initialViewKey);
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
        // The launch waits until the old scene is gone, because Find looks for a root view by name
        // and could otherwise meet the one in that scene. If no view belongs to the scene, nothing
        // is launched.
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
        // Unlike Initialize, this reads no overrides and leaves _initialViewKey alone, so Recover
        // still falls back to the earlier one.
        Views = Load(path) is var data ? data.Views : [];
        FlowActions = data.FlowActions;
        _change = null;
        _onFinishLauching = onViewDisplayed;
        _actionOnLaunch = actionOnLoaded;
        _actionParamOnLaunch = actionParameters;
        if (clearViews)
        {
            while (_viewStack.Count > 0)
                PopView(true);
            _overlayStack.Clear();
            // No view is left that could want the overlay, so it is hidden until RefreshWidget
            // needs it again.
            _overlayInstance.Live?.Active = false;
        }
        Show(initialViewKey, OnFinishLaunching);
    }

    public void OnFinishLaunching()
    {
        // Copied and cleared before the callback runs, so that a new LaunchWithAction from inside
        // it does not lose its own values.
        var (finished, action, parameters) = (_onFinishLauching, _actionOnLaunch, _actionParamOnLaunch);
        _onFinishLauching = null;
        _actionOnLaunch = null;
        _actionParamOnLaunch = null;
        finished?.Invoke();
        if (string.IsNullOrEmpty(action))
            return;
        // Runs in a later frame, when no change is under way and the current view handles queued
        // actions. The null ties it to no particular view.
        _queuedActions.Add(new QueuedAction(() => Instance.TriggerAction(action, parameters), null));
    }

    /// <summary>The scene that an action of the whole flow leads to.</summary>
    public string? SceneOf(string actionKey) =>
        FlowActions.GetValueOrDefault(actionKey) is { } action ? Views.GetValueOrDefault(action.View)?.Name : null;

    /// <summary>
    /// Compares the node's Name, not its Key. The first match wins, and no match gives null.
    /// </summary>
    public static string? GetViewKeyForSceneName(IEnumerable<ViewNode> nodes, string name) =>
        nodes.FirstOrDefault(n => n.Name == name)?.Key;
}
