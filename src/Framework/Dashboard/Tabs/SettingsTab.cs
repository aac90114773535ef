/*
 * Borrows the Settings scene and shows its list inside the tab. LoadElements starts the scene
 * load, SettingsSceneLoaded takes over the matching roots, and MoveList puts their scroll list
 * under the tab's parent. _loading identifies the load that still counts, so one that ends after
 * the tab was closed is thrown away. UnloadElements has to undo all of it: scene, view, elements
 * and moved lists.
 */
using Corvel.Debugging.Dashboard.ContentElements;
using Corvel.Flow;
using Corvel.Settings;
using Corvel.UI;

namespace Corvel.Debugging.Dashboard.Settings;

/// <summary>The parents' page inside the window: its rows, without its frame and its question.</summary>
public sealed class SettingsTab : SerializableTab, IScrollableContent, IAutoLayoutContent
{
    const string SceneName = "Settings";

    readonly List<IContentElement> _elements = [];
    /// <summary>
    /// Lists taken out of their root; destroying the view's owner no longer reaches them.
    /// </summary>
    readonly List<SceneObject> _movedTransforms = [];
    Scene? _settingsScene;
    SettingsView? _settingsView;
    Transform? _targetParent;
    Operation<Scene>? _loading;

    public override string ContentName => "Settings";
    public ScrollContentType ScrollContentType => ScrollContentType.None;
    public IReadOnlyList<IContentElement> Elements => _elements;

    public override void LoadElements(Transform parent)
    {
        _targetParent = parent;
        // With the Settings view already open, a text is shown and no second scene is loaded.
        if (FlowManager.Present?.CurrentView is { Name: SceneName })
        {
            const string Refusal =
                "You cannot open this tab while already in the Settings view.\nPlease close the Settings view to continue.";
            _elements.Load(new TextContentElement { Text = Refusal }, parent);
            return;
        }
        var operation = Scenes.LoadLater(SceneName, true);
        // Set before the handler is added, which compares against it.
        _loading = operation;
        operation.Completed += _ => SettingsSceneLoaded(operation);
    }

    void SettingsSceneLoaded(Operation<Scene> operation)
    {
        if (operation.Result is not { } scene)
            return;
        // UnloadElements clears _loading and a new load replaces it, so either way a late scene
        // fails this comparison and is unloaded.
        if (!ReferenceEquals(operation, _loading) || _targetParent == null)
        {
            Scenes.Unload(scene); // another tab was chosen meanwhile
            return;
        }
        _settingsScene = scene;
        // Works on a copy of the roots, as TakeOver moves them out of the scene during the loop.
        foreach (var root in scene.Roots.Where(root => root.Name == SceneName).ToArray())
            TakeOver(root, _targetParent);
    }

    void TakeOver(SceneObject root, Transform parent)
    {
        KeepInProduction(root);
        root.MoveUnder(parent.Owner, false);
        _settingsView = root.Get<SettingsView>();
        _settingsView?.OnViewLoaded([]);
        foreach (var buttons in root.GetAllInChildren<DisplayDebugButtons>(true))
            buttons.Enabled = false;
        if (root.GetInChildren<WidgetScroll>() is { } list)
            MoveList(list, parent);
        // Only after the list has moved out, or it would be hidden together with the canvas.
        root.GetInChildren<WidgetCanvas>()?.Owner.Active = false;
    }

    void MoveList(WidgetScroll list, Transform parent)
    {
        if (list.GetInChildren<CUIAutoScroller>() is { } scroller)
            EngineObject.Destroy(scroller);
        KeepInProduction(list.Owner);
        list.Owner.MoveUnder(parent.Owner, false);
        _movedTransforms.Add(list.Owner);
        SetRectTransformScaleToParent((WidgetRect)list.Transform);
        if (list.Viewport is { } viewport)
            SetRectTransformScaleToParent(viewport);
    }

    static void KeepInProduction(SceneObject kept) => kept.Add<ProductionAvailability>().AvailableRoots.Add(kept.Transform);

    /// <summary>
    /// Stretches the rect over its parent: with anchors at both corners and no size delta, an 800
    /// by 600 parent gives an 800 by 600 rect.
    /// </summary>
    public static void SetRectTransformScaleToParent(WidgetRect rect)
    {
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.LocalScale = Vector3.One;
        rect.Pivot = new Vector2(0.5f, 0.5f);
        rect.SizeDelta = Vector2.Zero;
        rect.AnchoredPosition = Vector3.Zero;
    }

    public override void UnloadElements()
    {
        // Makes a load that is still running unload its own scene when it ends.
        _loading = null;
        if (_settingsScene is { IsLoaded: true } scene)
            Scenes.Unload(scene);
        _settingsScene = null;
        // The root was moved under the tab's parent, so it is destroyed here in addition to the
        // scene.
        EngineObject.Destroy(_settingsView.Live?.Owner);
        _settingsView = null;
        _elements.Unload();
        foreach (var moved in _movedTransforms)
            EngineObject.Destroy(moved);
        _movedTransforms.Clear();
    }
}
