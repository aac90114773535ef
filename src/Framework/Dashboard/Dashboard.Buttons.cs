namespace Corvel.Debugging.Dashboard;

/// <summary>The row of tab buttons, which every developer builds up, and the list of all tabs.</summary>
public sealed partial class Dashboard
{
    const string TabButtonPrefabUri = "dc583f55fba0942c888b795af671574a";
    const string NothingSelected = "No Content Selected";
    const int NoPlace = -1;

    readonly List<TabButton> _tabButtons = [];

    // ---- order ----

    /// <summary>Who is found first keeps a contested place.</summary>
    static SortedDictionary<int, IContent> GetOrderedTabs()
    {
        SortedDictionary<int, IContent> ordered = [];
        foreach (var tab in s_tabs)
            if (tab.TabIndex != NoPlace)
                ordered.TryAdd(tab.TabIndex, tab);
        return ordered;
    }

    static void ReorderTabIndices()
    {
        int place = 0;
        foreach (var tab in GetOrderedTabs().Values)
            tab.TabIndex = place++;
    }

    // ---- the row ----

    void LoadPrefabs()
    {
        int next = 0;
        foreach (var tab in GetOrderedTabs().Values)
        {
            int place = next++;
            if (GetTabButton(tab.ContentName) is null)
                AddTabButton(tab, button =>
                {
                    tab.TabIndex = place;
                    button.Owner.SiblingIndex = place;
                });
        }
    }

    void AddTabButton(IContent tab, Action<TabButton> ready)
    {
        AssetHandle? handle = null;
        handle = Template.Copy(TabButtonPrefabUri, _tabButtonParent, made =>
        {
            if (!s_tabs.Contains(tab) || GetTabButton(tab.ContentName) is not null)
            {
                handle!.Release(); // closed meanwhile, or another one was quicker
                return;
            }
            if (made.Get<TabButton>() is not { } button)
                return;
            button.Handle = handle;
            button.TabActivatorButton.Live?.Clicked.Add(() => OnTabFired(button));
            button.TabCloseButton.Live?.Clicked.Add(() => OnTabRemoveFired(button));
            _tabButtons.Add(button);
            button.TabName = tab.ContentName;
            ready(button);
            if (ReferenceEquals(tab, _activeTab))
                SelectTabButton(button);
        });
    }

    void TakePlace(IContent tab, TabButton button)
    {
        if (tab.TabIndex == NoPlace)
            tab.TabIndex = _tabButtons.Count - 1;
        button.Owner.SiblingIndex = tab.TabIndex;
    }

    void DestroyTabButtons()
    {
        foreach (var button in _tabButtons)
            button.Handle?.Release();
        _tabButtons.Clear();
    }

    TabButton? GetTabButton(string name) => _tabButtons.Find(button => button.TabName == name);

    void OnTabFired(TabButton? button)
    {
        if (button != null)
            LoadContent(button.TabName);
    }

    /// <summary>A tab that is shown stays.</summary>
    void OnTabRemoveFired(TabButton? button)
    {
        if (button != null)
        {
            GetContent(button.TabName)?.TabIndex = NoPlace;
            _tabButtons.Remove(button);
            button.Handle?.Release();
        }
        ReorderTabIndices();
    }

    // ---- what is chosen ----

    void SelectTabButton(TabButton button)
    {
        UnselectTabButtons();
        button.TabActivatorButton.Live?.Interactable = false;
        if (_tabDropdown != null && _tabDropdown.Options.IndexOf(button.TabName) is >= 0 and var option)
            ShowOption(_tabDropdown, option);
    }

    void ShowOption(WidgetDropdown dropdown, int option)
    {
        dropdown.Changed.Remove(OnDropdownChanged);
        dropdown.Index = option;
        dropdown.RefreshShownValue();
        dropdown.Changed.Add(OnDropdownChanged);
    }

    void UnselectTabButtons()
    {
        foreach (var button in _tabButtons)
            button.TabActivatorButton.Live?.Interactable = true;
    }

    void PopulateDropdown()
    {
        if (_tabDropdown == null)
            return;
        if (_tabDropdown.Options.Count == 0)
        {
            _tabDropdown.Options.Add(NothingSelected);
            _tabDropdown.Options.AddRange(s_tabs.Where(tab => tab.DisplayInDashboard).Select(tab => tab.ContentName));
        }
        ShowOption(_tabDropdown, 0);
    }

    /// <summary>The first line names no tab and leaves the page empty.</summary>
    void OnDropdownChanged(object? option)
    {
        UnselectTabButtons();
        UnloadContent();
        LoadContent(_tabDropdown!.Options[(int)option!]);
    }
}
