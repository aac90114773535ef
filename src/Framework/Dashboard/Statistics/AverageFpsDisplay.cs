/*
 * Shows the mean of the rates of recent pictures, kept in a queue.
 */
using System.Globalization;

namespace Corvel.Debugging.Dashboard.Statistics;

/// <summary>Pictures per second, over as many pictures as the statistics cover.</summary>
public sealed class AverageFpsDisplay : Component
{
    [Authored]
    WidgetText? _fpsTextDisplay;

    readonly Queue<float> _fpsValuesOverTime = [];

    protected override void OnFrame()
    {
        if (Window.PictureTime <= 0)
            return;
        _fpsValuesOverTime.Enqueue((float)(1 / Window.PictureTime));
        // A loop, so that a lowered SamplingSize shortens the queue at once.
        while (_fpsValuesOverTime.Count > 0 && _fpsValuesOverTime.Count >= Statistics.SamplingSize)
            _fpsValuesOverTime.Dequeue();
        // Averages rates, not durations: pictures of 10 ms and 30 ms give (100 + 33.3) / 2, about
        // 66.7.
        double sum = 0;
        foreach (float value in _fpsValuesOverTime)
            sum += value;
        _fpsTextDisplay.Live?.Text = Math.Round(sum / _fpsValuesOverTime.Count, 3).ToString(CultureInfo.InvariantCulture);
    }
}
