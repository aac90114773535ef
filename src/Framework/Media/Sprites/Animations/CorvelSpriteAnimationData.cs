/*
 * Keeps a sprite's clips in a list and finds them by name, and lets the content check look for
 * frames that name missing sprites.
 */
namespace Corvel.Sprites.Animations;

/// <summary>The frame-by-frame clips of a sprite.</summary>
public sealed class CorvelSpriteAnimationData : Component, IChecked
{
    [Authored]
    List<CorvelSpriteAnimationClip> _animationClips = [];
    public List<CorvelSpriteAnimationClip> AnimationClips => _animationClips;

    /// <summary>
    /// The first of several clips with the same name wins; -1 when there is none.
    /// </summary>
    public int GetClipIdByName(string name) => _animationClips.FindIndex(c => c.ClipName == name);

    /// <summary>
    /// Each frame is checked against its own atlas. A frame with an atlas but no sprite name is
    /// reported too.
    /// </summary>
    IEnumerable<string> IChecked.FindFaults() =>
        _animationClips
            .SelectMany(c => c.ClipFrames)
            .Where(f => f.SpriteAtlas != null)
            .SelectMany(f => f.SpriteAtlas!.FindFaults([f.SpriteName]));
}

public enum CorvelSpriteAnimationWrapMode
{
    /// <summary>
    /// Has the value 0, so a new clip loops.
    /// </summary>
    Loop,
    Once,
    PingPong,
    PingPongOnce,
    Single,
}
