/*
 * Plays a clip to one end and back, turning in GetNextFrame whenever a pass is used up. When not
 * looping, the second turn ends it.
 */
namespace Corvel.Sprites.Animations.Behaviours;

public sealed class CorvelSpriteAnimationBehaviourPingPong(CorvelAnimatedSprite sprite, bool looping)
    : CorvelSpriteAnimationBehaviour(sprite, looping ? "PingPong" : "PingPongOnce")
{
    readonly bool _looping = looping;
    bool _isGoingForward = true;
    bool _hasChangedDirection;

    protected override bool IsGoingBack => !_isGoingForward;

    public override void Play(int frame, bool playInReverse)
    {
        // The base shows the start frame inside Play and reads IsGoingBack there; a direction left
        // from an earlier run would raise the events of other frames.
        _isGoingForward = true;
        _hasChangedDirection = false;
        base.Play(frame, playInReverse);
        _isGoingForward = !playInReverse;
    }

    public override int GetNextFrame(out bool animCompleted)
    {
        animCompleted = false;
        if (PassedFrames >= FrameCount)
        {
            _isGoingForward = !_isGoingForward;
            animCompleted = !_looping && _hasChangedDirection;
            // With 4 frames, time 4 becomes 1, which counted backwards is frame 2: 0 1 2 3 2 1 0.
            if (!animCompleted)
                _clipTime -= FrameCount - 1; // the end frame is not shown twice
            _hasChangedDirection = true;
        }
        int frame = PassedFrames % FrameCount;
        return _isGoingForward ? frame : FrameCount - 1 - frame;
    }
}
