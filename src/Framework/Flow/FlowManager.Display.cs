/*
 * Carries out the visible steps of a change of screens, which Display runs in order: close the
 * loading screen, unstack old views, load the new scene, unload what was popped, place the overlay
 * and open the loading screen again. _viewStack and _overlayStack run in parallel, so whatever
 * adds or removes a view has to do the same with its flag. Popped views are either unloaded at
 * once or parked in _viewToPopStack until the next screen has loaded.
 */
using System.Collections;
using Corvel.Flow.LoadingScreens;

namespace Corvel.Flow;

/// <summary>What a change of screens is made of: scenes come and go, behind a curtain or under a veil.</summary>
public sealed partial class FlowManager
{
    const float LongestWaitForPictures = 1;
    /// <summary>
    /// Views popped without a loading screen stay here, still active, so that the old picture
    /// remains while the next scene loads.
    /// </summary>
    readonly ViewStack _viewToPopStack = [];
    /// <summary>
    /// Holds one flag for each view of _viewStack, in the same order: true for a popup that was
    /// opened with an overlay.
    /// </summary>
    readonly List<bool> _overlayStack = [];
    LoadingScreen? _loadingScreenTemplate;
    LoadingScreen? _loadingScreen;
    SceneObject? _overlayTemplate;
    SceneObject? _overlayInstance;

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
            // A different screen destroys the owner of the old one. Setting null merely forgets
            // the old one, and setting the same one again changes nothing.
            if (value != null && _loadingScreen != null && !ReferenceEquals(value, _loadingScreen))
            {
                Zizorada.LogWarning(ScriptName, "Tried to set a new loading screen while the previous was not destroyed");
                Destroy(_loadingScreen.Owner);
            }
            _loadingScreen = value;
        }
    }

    IEnumerator CloseCurtain(Change change)
    {
        ShowLoading(OnLoadingScreenShown, change.Parameters);
        // Ends too when the loading screen is gone or when EndWhatHangs clears IsBusy. With no
        // template there is no screen, and the change goes on without a curtain.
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
        // Waits for a newly loaded view, not for one that was merely uncovered. Unscaled time runs
        // up to the limit: at 0.25 seconds a frame it gives up after four passes and opens anyway.
        for (
            float waited = 0;
            change.New is not null && Graphics.IsExpecting && waited < LongestWaitForPictures;
            waited += Time.UnscaledDelta
        )
        {
            Graphics.HurryExpected();
            yield return null;
        }
        yield return HideLoadingScreen();
    }

    /// <summary>Loads the scene of a screen and puts the screen on the stack.</summary>
    IEnumerator LoadView(Change change, ViewNode node)
    {
        // Counted after Unstack: an action that is no popup and leads to a view not on the stack
        // has emptied it, so that scene loads at once unless a loading screen was asked for.
        if (_viewStack.Count > 0 || change.Action.Loading)
        {
            var loading = Scenes.LoadLater(node.Name, change.IsAdditive);
            while (!loading.IsDone)
                yield return null;
        }
        else
        {
            Guarded.Call(() => Scenes.Load(node.Name, change.IsAdditive));
            yield return null;
        }
        // Without a view nothing is pushed and change.New stays null. Display then goes on with
        // the view that is still on top, or calls Recover when the stack is empty.
        if (Find(node) is not { } view)
        {
            Zizorada.Log(
                ScriptName,
                $"No object named {node.Name} was found. The view's name must match the name of its root object in the scene."
            );
            yield break;
        }
        change.New = view;
        view.Key = node.Key;
        // A failure is just noted here. The view still goes on the stack, and Display calls Fail
        // when it comes to opening it.
        change.HasFailed = !Guarded.Call(() => view.OnViewLoading(change.Parameters), view);
        // EndWhatHangs calls StopLoading on this view when the change takes too long, which is why
        // change.New is set before the wait.
        while (view is { IsDestroyed: false, IsLoading: true })
            yield return null;
        if (change.Action.Reposition)
            view.Transform.LocalPosition = new Vector3(0, 0, DepthOnStack(change.Action));
        _viewStack.Push(view);
        _overlayStack.Add(change.Action is { Popup: true, Overlay: true });
    }

    /// <summary>
    /// Has to be worked out before the view is pushed. With the default depths, a popup over one
    /// screen gets -3 + -1 * 0 = -3, and the next popup, with two views below it, gets -4. A view
    /// that is no popup lies at 0.
    /// </summary>
    float DepthOnStack(ActionNode action) => action.Popup ? s_popupDepth + s_popupDepthOffset * Math.Max(0, _viewStack.Count - 1) : 0;

    /// <summary>
    /// The first value of a key wins, as AddParameter logs a second one and drops it. So the key of
    /// the last view comes before the change's parameters, and those come before the parameters of
    /// the view's node.
    /// </summary>
    Dictionary<string, object?> BuildParameters(View view, Dictionary<string, object?>? parameters)
    {
        Dictionary<string, object?> map = new() { [ActionNode.FromParam] = LastActiveViewKey };
        foreach (var (key, value) in parameters ?? [])
            AddParameter(map, key, value);
        foreach (var (key, value) in Views.GetValueOrDefault(view.Key)?.Parameters ?? [])
            AddParameter(map, key, value);
        return map;
    }

    /// <summary>
    /// Takes off the views that must not lie under the target, before its scene is loaded. With
    /// Loading they are unloaded at once behind the curtain, otherwise they are parked for
    /// DestroyViewToPop.
    /// </summary>
    void Unstack(ActionNode action, string target, ViewNode? targetNode)
    {
        // No target node means closing: one view goes, and the one below becomes current.
        if (targetNode is null)
        {
            PopView(false);
            RefreshOverlay(action, null);
            return;
        }
        if (CurrentView is null)
            return;
        // Uncovers a target that is already on the stack: with A, B, C and target A, C and B are
        // popped.
        if (_viewStack.IndexOf(target) is >= 0 and var at)
            while (_viewStack.Count > at + 1)
                PopView(action.Loading);
        if (CurrentView.Key == target)
        {
            // Popping the target itself makes Display load it afresh, because the current key no
            // longer matches.
            if (action.Reload)
                PopView(action.Loading);
        }
        else if (!action.Popup)
            while (_viewStack.Count > 0)
                PopView(action.Loading);
        else if (
            _viewStack.Count >= 2
            && (action.UnstackAllPopup || action.UnstackPreviousPopup || CurrentView.State == ViewStateId.Closed) // it went by itself
        )
        {
            // From A, P1, P2, UnstackPreviousPopup leaves A and P1, while UnstackAllPopup goes on
            // until just A is left.
            do PopView(action.Loading);
            while (action.UnstackAllPopup && _viewStack.Count > 1);
            RefreshOverlay(action, targetNode);
        }
        if (!action.Loading)
            return;
        // The popped views are already unloading here, so assets can be released behind the
        // curtain. Without Loading, Display does this after DestroyViewToPop.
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
                && !_unloading.Contains(v)
            );

    // ---- leaving ----

    readonly HashSet<View> _unloading = [];

    /// <summary>
    /// Does nothing on an empty stack. The overlay flag has to leave together with its view, or the
    /// later flags would belong to the wrong views.
    /// </summary>
    public void PopView(bool destroyNow)
    {
        if (_viewStack.Pop() is not { } view)
            return;
        if (_overlayStack.Count > 0)
            _overlayStack.RemoveAt(_overlayStack.Count - 1);
        if (destroyNow)
            Unload(view);
        else
            _viewToPopStack.Push(view);
    }

    void Unload(View view)
    {
        if (view == null)
            return;
        // The scene goes later, so the view is hidden now and remembered in _unloading. Otherwise,
        // on a reload, Find could take the old view for the new one of the same name.
        view.Owner.Active = false;
        _unloading.Add(view);
        if (view.Owner.Scene is { } scene)
            Scenes.Unload(scene).Completed += _ => _unloading.Remove(view);
    }

    public void DestroyViewToPop()
    {
        while (_viewToPopStack.Pop() is { } view)
            Unload(view);
    }

    // ---- the loading screen ----

    public void ShowLoading(Action? show, Dictionary<string, object?>? flowParameters)
    {
        // A living loading screen is used again; otherwise the template is copied. With neither,
        // the method returns and show is not passed on.
        if (LoadingScreen is null && _loadingScreenTemplate != null)
            _loadingScreen = Copy(_loadingScreenTemplate);
        if (LoadingScreen is not { } screen)
            return;
        screen.Transform.MoveUnder(Transform, false);
        screen.Transform.LocalPosition = new Vector3(0, 0, s_loadingDepth);
        Guarded.Call(() => screen.Show(show, flowParameters), screen);
    }

    public void HideLoading(Action? hide)
    {
        if (LoadingScreen is { } screen)
            Guarded.Call(() => screen.Hide(hide), screen);
    }

    public IEnumerator HideLoadingScreen()
    {
        // Read before hiding, since the screen may be gone afterwards. Dropping the reference at
        // the end lets the next ShowLoading make a new copy.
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
        // With an offset the overlay follows the top view, but its depth does not rise above
        // s_overlayDepth. With offset 1 and the default -2.9, a popup at -4 puts it at -3, while
        // one at -3 gives -2 and so stays at -2.9. The node's own offset goes before the common
        // one.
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

    /// <summary>
    /// The caller has to store the result, as the instance may be created here or found to be gone.
    /// It is hidden, not destroyed, when nobody wants it.
    /// </summary>
    public SceneObject? RefreshWidget(ActionNode action, SceneObject? instance, SceneObject? template, float depth, List<bool> stack)
    {
        instance = instance.Live;
        // One flag anywhere on the stack is enough. The action counts as well, because Unstack
        // calls this before the new popup has its flag.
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
        // Without such a scene the active one stays as it is.
        if (Scenes.ByName("Initialization") is { } scene)
            Scenes.Active = scene;
    }
}
