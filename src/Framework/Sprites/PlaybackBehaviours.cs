/*
 * Advances a sprite clip by time and shows the frame that is due. Play takes the clip from the
 * sprite and resets the shared state; each Update then adds to the clip time, asks the subclass's
 * GetNextFrame which frame that time means, and hands it to SetFrame, which switches the picture
 * and raises frame events. When the subclass reports completion, the behaviour stops itself and
 * tells the sprite. Until Play has set a clip, Update does nothing.
 */
namespace Corvel.Sprites.Animations.Behaviours;

/// <summary>How a clip runs through its frames. Time is counted in frames.</summary>
public abstract class CorvelSpriteAnimationBehaviour(CorvelAnimatedSprite sprite, string name)
{
    protected readonly CorvelAnimatedSprite AnimatedSprite = sprite;
    protected CorvelSpriteAnimationClip? CurrentClip;
    /// <summary>
    /// Last frame shown, or -1 for none yet, which lets the first step count from frame 0.
    /// </summary>
    protected int PreviousFrame = -1;
    protected bool IsPaused = true, IsReversed;
    float _clipTime;

    public bool IsPlaying => !IsPaused;
    public bool IsInReverse => IsReversed;
    public string BehaviourName { get; set; } = name;

    public float ClipTime
    {
        get => _clipTime;
        set
        {
            // The picture is limited to existing frames but the time is stored as given: with 4
            // frames, 6 shows frame 3 and stays 6.
            if (CurrentClip is { } clip) SetFrame((int)Numbers.Clamp(value, 0, clip.ClipFrames.Count - 1));
            _clipTime = value;
        }
    }

    public virtual void Play(int frame, bool playInReverse)
    {
        CurrentClip = AnimatedSprite.CurrentClip;
        // A negative frame leaves the picture alone until the next Update. Starting at 2 sets
        // PreviousFrame to 1, so that only frame 2 raises its event.
        if (frame < 0) (_clipTime, PreviousFrame) = (0, -1);
        else
        {
            (_clipTime, PreviousFrame) = (frame, frame - 1);
            SetFrame(frame);
        }
        (IsPaused, IsReversed) = (false, playInReverse);
    }

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;
    public void Stop() => (CurrentClip, IsPaused, PreviousFrame) = (null, true, -1);

    public virtual void Update()
    {
        // The count check also protects the subclasses, which divide by the number of frames.
        if (IsPaused || CurrentClip is not { ClipFrames.Count: > 0 } clip) return;
        _clipTime += Time.Delta * clip.FPS;
        int next = GetNextFrame(out bool isCompleted);
        SetFrame(next);
        // A frame event raised in SetFrame may have stopped or replaced the clip; its completion
        // is then no longer reported.
        if (isCompleted && ReferenceEquals(CurrentClip, clip)) OnAnimationEnded();
    }

    public abstract int GetNextFrame(out bool animCompleted);

    /// <summary>Frames that were passed over still raise their events.</summary>
    public virtual void SetFrame(int nextFrame)
    {
        // As unsigned, a negative index becomes huge, so one comparison rejects both ends.
        if (nextFrame == PreviousFrame || CurrentClip is not { } clip || (uint)nextFrame >= (uint)clip.ClipFrames.Count) return;
        var frame = clip.ClipFrames[nextFrame];
        AnimatedSprite.SwitchCollection(frame.SpriteAtlas);
        AnimatedSprite.SpriteId = frame.SpriteId;
        // Steps forward with wrap-around: in a clip of 6 frames, 4 to 1 gives 1 - 4 + 6 = 3, for
        // frames 5, 0 and 1.
        int count = nextFrame - PreviousFrame + (nextFrame < PreviousFrame ? clip.ClipFrames.Count : 0), at = PreviousFrame;
        // Set before the events go out, so a handler asking for this same frame does not raise
        // them again.
        PreviousFrame = nextFrame;
        for (int i = 0; i < count; i++)
        {
            at = (at + 1) % clip.ClipFrames.Count;
            if (clip.ClipFrames[at].TriggerEvent) AnimatedSprite.TriggerFrameEvent(at);
        }
    }

    public void OnAnimationEnded()
    {
        // Stopping comes first, or it would wipe out a clip that the completion callback starts.
        Stop();
        AnimatedSprite.OnAnimationCompleted();
    }
}

public sealed class CorvelSpriteAnimationBehaviourPlayLoop(CorvelAnimatedSprite sprite) : CorvelSpriteAnimationBehaviour(sprite, "Loop")
{
    public override int GetNextFrame(out bool animCompleted)
    {
        animCompleted = false;
        int count = CurrentClip!.ClipFrames.Count, frame = (int)ClipTime % count;
        // With 4 frames and time 5.5, forward gives 1 and reverse gives 2.
        return IsReversed ? count - 1 - frame : frame;
    }
}

public sealed class CorvelSpriteAnimationBehaviourPlayOnce(CorvelAnimatedSprite sprite) : CorvelSpriteAnimationBehaviour(sprite, "Once")
{
    public override int GetNextFrame(out bool animCompleted)
    {
        int count = CurrentClip!.ClipFrames.Count, frame = (int)ClipTime;
        // Forward, the last of 4 frames stays until time 4; in reverse, the clip completes once
        // frame 0 is due, at time 3.
        animCompleted = IsReversed ? count - 1 - frame <= 0 : frame >= count;
        return IsReversed ? Math.Max(0, count - 1 - frame) : Math.Min(frame, count - 1);
    }
}

public sealed class CorvelSpriteAnimationBehaviourSingleFrame(CorvelAnimatedSprite sprite) : CorvelSpriteAnimationBehaviour(sprite, "Single")
{
    public override int GetNextFrame(out bool animCompleted)
    {
        animCompleted = true;
        return 0;
    }
}

public sealed class CorvelSpriteAnimationBehaviourPingPong(CorvelAnimatedSprite sprite, bool looping) : CorvelSpriteAnimationBehaviour(sprite, looping ? "PingPong" : "PingPongOnce")
{
    readonly bool _looping = looping;
    bool _isGoingForward = true, _hasChangedDirection;

    public override void Play(int frame, bool playInReverse)
    {
        // Both flags outlive a run, so without this reset a replay would keep the direction and
        // turn of the last one.
        base.Play(frame, playInReverse);
        (_isGoingForward, _hasChangedDirection) = (!playInReverse, false);
    }

    public override int GetNextFrame(out bool animCompleted)
    {
        int count = CurrentClip!.ClipFrames.Count;
        animCompleted = false;
        if (ClipTime > count)
        {
            _isGoingForward = !_isGoingForward;
            // With 4 frames, time 4.25 becomes 1.25, which going backward is frame 2, next to the
            // end frame 3. Without looping, only the first turn gets here; the second completes.
            if (_looping || !_hasChangedDirection) SkipTo(ClipTime - count + 1); // the end frame is not shown twice
            else animCompleted = true;
            _hasChangedDirection = true;
        }
        if (animCompleted) return 0;
        int frame = (int)ClipTime % count;
        return _isGoingForward ? frame : count - 1 - frame;
    }

    void SkipTo(float time)
    {
        var clip = CurrentClip;
        CurrentClip = null; // moves the time, not the picture: the frame follows from the direction
        ClipTime = time;
        CurrentClip = clip;
    }
}
