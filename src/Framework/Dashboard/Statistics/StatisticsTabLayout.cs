/*
 * Lists every kind of profiler as a toggle button and applies the chosen ones. OnWake hooks up the
 * controls and asks for one button copy per kind; each copy arrives later in OnButtonInstantiated.
 * From then on the toggles keep the watched ids in one list, which both the apply button and the
 * launch switch read. Applying and restoring the defaults both end in Close, which sets up the
 * overlay and deactivates the dashboard.
 */
using System.Globalization;
using Corvel.Debugging.Dashboard.Statistics.Profilers;

namespace Corvel.Debugging.Dashboard.Statistics;

public sealed class StatisticsTabLayout : Component
{
    /// <summary>
    /// Must stay above RecorderKinds: static initializers run in textual order, and that one reads
    /// this field.
    /// </summary>
    static readonly Type s_baseType = typeof(CorvelProfilerRecorder);

    [Authored]
    AssetKey _toggleButtonTemplate = new();

    [Authored]
    Transform? _buttonParent;

    [Authored]
    WidgetScroll? _scrollView;

    [Authored]
    WidgetSlider? _scrollBar;

    [Authored]
    WidgetButton? _applyButton;

    [Authored]
    WidgetButton? _defaultButton;

    [Authored]
    WidgetInput? _samplingSize;

    [Authored]
    WidgetToggle? _showOnLaunch;

    readonly List<string> _watchedProfilers = [];
    readonly List<AssetHandle> _buttons = [];
    Dashboard? _dashboard;
    bool _isInitialized;
    StatisticsTab? _statisticsTabReference;

    /// <summary>Every kind of counter, in the order of their declaration.</summary>
    internal static Type[] RecorderKinds { get; } =
    [.. s_baseType.Assembly.GetTypes().Where(t => !t.IsAbstract && t.IsSubclassOf(s_baseType)).OrderBy(t => t.MetadataToken)];

    protected override void OnWake()
    {
        _showOnLaunch.Live?.Changed.Add(OnEnableOnLaunchValueChanged);
        _dashboard = SceneObject.FindFirst<Dashboard>();
        _applyButton.Live?.Clicked.Add(OnStatisticUIButtonHit);
        _defaultButton.Live?.Clicked.Add(OnSetDefaultProfilersButtonHit);
        InitializeLayout();
    }

    protected override void OnDisabled()
    {
        _showOnLaunch.Live?.Changed.Remove(OnEnableOnLaunchValueChanged);
        _applyButton.Live?.Clicked.Remove(OnStatisticUIButtonHit);
        _defaultButton.Live?.Clicked.Remove(OnSetDefaultProfilersButtonHit);
    }

    protected override void OnDestroyed()
    {
        // Covers copies still on their way too: Template drops a copy whose handle is no longer
        // valid.
        foreach (var button in _buttons)
            button.Release();
        _buttons.Clear();
    }

    // ---- counters ----

    void InitializeLayout()
    {
        if (_isInitialized)
            return;
        foreach (var kind in RecorderKinds)
            _buttons.Add(Template.Copy(_toggleButtonTemplate.Key, _buttonParent, made => OnButtonInstantiated(made, kind)));
        _isInitialized = true;
    }

    void OnButtonInstantiated(SceneObject made, Type kind)
    {
        // A copy without the component gets no id or listener, but its handle is still released in
        // OnDestroyed.
        if (made.Get<StatisticsTabButton>() is not { } button)
            return;
        string id = Statistics.IdOf(kind);
        button.SetupButton(kind.Name, id);
        // Subscribed before the restore, so a toggle raised by that would reach the watched list.
        button.Toggled += OnButtonToggled;
        if (Statistics.IsRecorderCurrentlyActive(id))
            button.RestoreButtonToActive();
        Layout.AllNow();
        _scrollView.Live?.VerticalPosition = 1;
        _scrollBar.Live?.Share = 1;
    }

    void OnButtonToggled(bool isOn, string id)
    {
        // Remove takes out one match only, so on and off have to alternate for an id.
        if (isOn)
            _watchedProfilers.Add(id);
        else
            _watchedProfilers.Remove(id);
    }

    // ---- the next start ----

    public void SetStatisticsTabReference(StatisticsTab tab)
    {
        // Stored before the switch is set, so a change handler run by that already finds the tab.
        _statisticsTabReference = tab;
        _showOnLaunch.Live?.IsOn = tab.IsEnabledOnLaunch;
    }

    void OnEnableOnLaunchValueChanged(object? isOn)
    {
        if (isOn is true)
            SetLaunchValues();
        else
            ClearLaunchValues();
    }

    void SetLaunchValues()
    {
        // With nothing watched, the launch values stay as they were.
        if (_watchedProfilers.Count > 0)
            _statisticsTabReference?.SetLaunchValues(_watchedProfilers);
    }

    void ClearLaunchValues() => _statisticsTabReference?.ClearLaunchValues();

    // ---- both buttons ----

    bool TryReadSamplingSize(out int size) =>
        int.TryParse(_samplingSize.Live?.Text, NumberStyles.Any, CultureInfo.InvariantCulture, out size);

    void OnStatisticUIButtonHit()
    {
        // Text that is no integer leaves the size alone. Thousands separators are accepted:
        // "1,000" gives 1000.
        if (TryReadSamplingSize(out int size))
            Statistics.SamplingSize = size;
        Statistics.UpdateProfilerList(_watchedProfilers);
        Close();
    }

    /// <summary>The size holds for counters that are chosen later.</summary>
    void OnSetDefaultProfilersButtonHit()
    {
        Statistics.EnableDefaultOptions();
        // Read after the defaults are enabled, so a typed size wins over them.
        if (TryReadSamplingSize(out int size))
            Statistics.SamplingSize = size;
        Close();
    }

    void Close()
    {
        Statistics.SetupVisualOverlay();
        // Written again here, since toggles may have changed after the switch was turned on.
        if (_showOnLaunch is { IsDestroyed: false, IsOn: true })
            SetLaunchValues();
        _dashboard.Live?.Deactivate();
    }
}
