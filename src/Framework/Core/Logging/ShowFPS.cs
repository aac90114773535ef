/*
 * Measures in `OnFrame` and draws in `OnDebugGui`, with `_outputText` as the link between them.
 * Measuring goes on while `_showFPS` is off, so the average covers that time too.
 */
using System.Globalization;

namespace Corvel.Debugging;

/// <summary>Pictures per second, over the last half second and since the start.</summary>
public sealed class ShowFPS : Component
{
    const float UpdateInterval = 0.5f;

    [Authored]
    bool _showFPS;

    /// <summary>
    /// Holds a sum of rates, not of seconds; divided by `_frames` it gives their mean. Pictures of
    /// 0.01 s and 0.03 s give (100 + 33.33) / 2 = 66.67.
    /// </summary>
    float _accumulatedTime;
    float _timeLeft;
    float _totalAccumulated;
    int _frames;
    int _totalFrames;
    string _outputText = "";

    protected override void OnStart() => _timeLeft = UpdateInterval;

    protected override void OnFrame()
    {
        float pictureTime = (float)Window.PictureTime; // a frame of the game always lasts the same
        // Keeps the division below from a zero time.
        if (pictureTime <= 0)
            return;
        _timeLeft -= pictureTime;
        float rate = 1 / pictureTime;
        _accumulatedTime += rate;
        _totalAccumulated += rate;
        _frames++;
        _totalFrames++;
        if (_timeLeft > 0)
            return;
        _outputText = string.Create(
            CultureInfo.InvariantCulture,
            $"{_accumulatedTime / _frames:f2} fps {_totalAccumulated / _totalFrames:f2} avg fps"
        );
        _frames = 0;
        _accumulatedTime = 0;
        // Starts afresh without carrying the overshoot: with pictures of 0.2 s the text changes
        // after the third, at 0.6 s.
        _timeLeft = UpdateInterval;
    }

    protected override void OnDebugGui()
    {
        // The text stays empty until the first interval has ended, so no empty box appears.
        if (!_showFPS || _outputText.Length == 0)
            return;
        var area = new Area(8, Window.Height - 40, 320, 32);
        DebugGui.Box(area);
        DebugGui.Label(area, _outputText);
    }
}
