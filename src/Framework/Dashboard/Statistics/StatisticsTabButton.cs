/*
 * Connects a toggle to one counter and reports each change with the counter's full name, by which
 * listeners can tell the buttons apart.
 */
using System.Text.RegularExpressions;

namespace Corvel.Debugging.Dashboard.Statistics;

/// <summary>Ticks one counter.</summary>
public sealed partial class StatisticsTabButton : Component
{
    [Authored]
    WidgetText? _labelText;

    [Authored]
    WidgetToggle? _toggle;

    string _fullName = "";

    public event Action<bool, string>? Toggled;

    /// <summary>
    /// Splits only where a small letter meets a capital: "GcUsedMemory" becomes "Gc Used Memory",
    /// but "GCUsed" stays whole.
    /// </summary>
    [GeneratedRegex("([a-z])([A-Z])")]
    private static partial Regex WordBorder();

    public void SetupButton(string labelName, string fullName)
    {
        _labelText.Live?.Text = WordBorder().Replace(labelName, "$1 $2");
        _fullName = fullName;
    }

    public void RestoreButtonToActive() => _toggle.Live?.IsOn = true;

    /// <summary>
    /// Added and removed in pairs, so enabling again does not report a change twice.
    /// </summary>
    protected override void OnEnabled() => _toggle.Live?.Changed.Add(OnToggleValueChanged);

    protected override void OnDisabled() => _toggle.Live?.Changed.Remove(OnToggleValueChanged);

    protected override void OnDestroyed() => Toggled = null;

    void OnToggleValueChanged(object? isOn) => Toggled?.Invoke(isOn is true, _fullName);
}
