/*
 * Shows one counter in the overlay: its name, set once, and its value, renewed at each frame.
 */
using System.Globalization;

namespace Corvel.Debugging.Dashboard.Statistics;

public sealed class StatisticsDataLabel : Component
{
    /// <summary>Its text is a format for the counter's name.</summary>
    [Authored]
    WidgetText? _fieldTitle;

    [Authored]
    WidgetText? _dataField;

    public void SetupUI(string labelName)
    {
        // The result replaces the format, so this works once for each label.
        if (_fieldTitle != null)
            _fieldTitle.Text = string.Format(CultureInfo.InvariantCulture, _fieldTitle.Text, labelName);
    }

    public void UpdateDataVisuals(string text) => _dataField.Live?.Text = text;
}
