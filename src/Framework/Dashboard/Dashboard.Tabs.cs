namespace Corvel.Debugging.Dashboard;

public sealed partial class Dashboard
{
    const string PrewarmKey = SerializableTab.PrewarmSaveKey;
    const string ScrollContentFolder = "com.corvel.debugging.dashboard/ScrollViewContent/";

    static readonly List<IContent> s_tabs = [];
    static readonly Lazy<Type[]> s_tabKinds = new(FindTabKinds);
    static List<string>? s_authorizedTabNames;

    readonly List<AssetHandle> _contentHandles = [];
    IContent? _activeTab;
    ScrollContentType _currentContentType = ScrollContentType.None;

    public static void UpdateConfiguration(DashboardConfiguration? configuration)
    {
        if (configuration != null)
            s_authorizedTabNames = configuration.AuthorizedTabNames ?? [HomeTab.TabName];
    }

    /// <summary>Tabs that work before the window is ever opened.</summary>
    public static void Prewarm()
    {
        if (!Preferences.Has(PrewarmKey))
            return;
        foreach (string name in Preferences.GetText(PrewarmKey).Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            InstanceAllContents();
            GetContent(name)?.Load();
        }
    }

    // ---- finding them ----

    /// <summary>The game's own come first: they are what a developer looks for.</summary>
    static Type[] FindTabKinds()
    {
        var home = typeof(IContent).Assembly;
        return
        [
            .. AppDomain
                .CurrentDomain.GetAssemblies()
                .Where(a => a == home || Array.Exists(a.GetReferencedAssemblies(), name => name.FullName == home.FullName))
                .OrderBy(a => a == home)
                .ThenBy(a => a.FullName, StringComparer.Ordinal)
                .SelectMany(a => a.GetTypes())
                .Where(t => t is { IsClass: true, IsAbstract: false } && typeof(IContent).IsAssignableFrom(t)),
        ];
    }

    static bool IsAuthorized(IContent tab) => BuildInfo.IsDevelopmentBuild || s_authorizedTabNames?.Contains(tab.ContentName) == true;

    static void InstanceAllContents()
    {
        if (s_tabs.Count > 0)
            return;
        s_authorizedTabNames ??= [];
        foreach (var kind in s_tabKinds.Value)
            if (Activator.CreateInstance(kind, true) is IContent tab && IsAuthorized(tab))
                s_tabs.Add(tab);
    }

    static IContent? GetContent(string name) => s_tabs.Find(tab => tab.ContentName == name);

    static void LoadAllContents()
    {
        foreach (var tab in s_tabs)
            tab.Load();
    }

    static void SaveAllContents()
    {
        foreach (var tab in s_tabs)
            tab.Save();
    }

    static void DropAllContents()
    {
        foreach (var tab in s_tabs)
            (tab as IDisposable)?.Dispose();
        s_tabs.Clear();
    }

    // ---- showing one ----

    public void LoadContent(string name) => LoadContent(GetContent(name));

    public void LoadContent(IContent? tab)
    {
        if (tab is null || ReferenceEquals(tab, _activeTab) || !IsAuthorized(tab))
            return;
        UnloadContent();
        _activeTab = tab;
        CreateScrollViewContent(tab, () => LoadPage(tab));
    }

    void LoadPage(IContent tab)
    {
        if (!ReferenceEquals(tab, _activeTab) || _tabScrollView?.Content is not { } content)
            return; // another one was chosen meanwhile
        tab.Load();
        tab.LoadElements(content);
        if (GetTabButton(tab.ContentName) is { } button)
            SelectTabButton(button);
        else
            AddTabButton(tab, button => TakePlace(tab, button));
    }

    void UnloadContent()
    {
        if (_activeTab is { } tab)
            UnloadContent(tab);
        _activeTab = null;
    }

    static void UnloadContent(IContent tab)
    {
        tab.Save();
        tab.UnloadElements();
    }

    // ---- room for its page ----

    void CreateScrollViewContent(IContent tab, Action ready)
    {
        if (tab is not IScrollableContent scrollable)
        {
            ResetScrollViewContent();
            ready();
        }
        else if (scrollable.ScrollContentType == _currentContentType)
            ready();
        else
        {
            ReleaseScrollViewContent();
            _currentContentType = scrollable.ScrollContentType;
            string name = _currentContentType == ScrollContentType.VerticalLayoutGroup ? "VerticalLayoutGroupContent" : "SimpleContent";
            InstantiateScrollViewContent(ScrollContentFolder + name + Template.Extension, ready);
        }
    }

    void InstantiateScrollViewContent(string key, Action ready) =>
        _contentHandles.Add(Template.Copy(key, _tabScrollView.Live?.Viewport, made =>
            {
                _tabScrollView.Live?.Content = made.Transform as WidgetRect;
                ready();
            }));

    void ResetScrollViewContent()
    {
        ReleaseScrollViewContent();
        _currentContentType = ScrollContentType.None;
    }

    void ReleaseScrollViewContent()
    {
        foreach (var handle in _contentHandles)
            handle.Release();
        _contentHandles.Clear();
        _tabScrollView.Live?.Content = _scrollViewDefaultContent;
    }
}
