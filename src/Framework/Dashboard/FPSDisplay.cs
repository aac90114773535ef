/*
 * Writes the last picture's duration and its rate into a text at each frame.
 */
using System.Globalization;

namespace Corvel.Debugging.Dashboard;

/// <summary>How long the last picture took, on the real clock.</summary>
public sealed class FPSDisplay : Component
{
    [Authored]
    WidgetText? _fpsText;

    [Authored]
    WidgetImage? _fpsBackground;

    public WidgetImage? FPSBackground => _fpsBackground;

    protected override void OnFrame()
    {
        if (_fpsText == null || Window.PictureTime <= 0)
            return;
        double seconds = Window.PictureTime;
        // A picture of 0.02 seconds reads "20.0ms 50fps"; the test above keeps zero out of the
        // division.
        _fpsText.Text = string.Create(CultureInfo.InvariantCulture, $"{seconds * 1000:0.0}ms {1 / seconds:0.}fps");
    }
}
