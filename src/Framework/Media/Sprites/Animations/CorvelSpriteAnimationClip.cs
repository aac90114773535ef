/*
 * Holds the frames, speed and wrap mode of one clip, which the behaviours read while they play it.
 * ClipLength follows from the frame count and the speed: 12 frames at 24 per second last 0.5
 * seconds.
 */
namespace Corvel.Sprites.Animations;

[Authored]
public sealed class CorvelSpriteAnimationClip
{
    [Authored]
    List<CorvelSpriteAnimationFrame> _clipFrames = [];

    [Authored]
    string _clipName = "";

    [Authored]
    float _fps = 24;

    [Authored]
    int _loopIndexStart;

    [Authored]
    int _numberOfFrameToIncrementBy = 1;

    [Authored]
    CorvelSpriteAnimationWrapMode _wrapMode;

    /// <summary>
    /// The list itself, not a copy: a change reaches a clip that is already playing.
    /// </summary>
    public List<CorvelSpriteAnimationFrame> ClipFrames => _clipFrames;
    public string ClipName
    {
        get => _clipName;
        set => _clipName = value;
    }
    /// <summary>
    /// Read anew at each update; a change affects the time still to come and leaves the frames
    /// already counted.
    /// </summary>
    public float FPS
    {
        get => _fps;
        set => _fps = value;
    }
    public int LoopIndexStart
    {
        get => _loopIndexStart;
        set => _loopIndexStart = value;
    }
    public int NumberOfFrameToIncrementBy
    {
        get => _numberOfFrameToIncrementBy;
        set => _numberOfFrameToIncrementBy = value;
    }
    public CorvelSpriteAnimationWrapMode CurrentWrapMode
    {
        get => _wrapMode;
        set => _wrapMode = value;
    }

    /// <summary>The length in seconds.</summary>
    public float ClipLength => _clipFrames.Count / _fps;
}
