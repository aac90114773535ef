/*
 * Runs a clip on an animated sprite. Play takes the clip that the sprite holds at that moment, so
 * the sprite must have it before the call. Update then turns elapsed time into frames, asks the
 * subclass's GetNextFrame for an index and passes it to SetFrame, which shows the frame and raises
 * events. The subclasses differ in how they map the shared _clipTime to an index and in when they
 * report the end. Event handlers may stop or switch the clip in mid-step, so the code compares
 * CurrentClip again after raising events.
 */
namespace Corvel.Sprites.Animations.Behaviours;

/// <summary>How a clip runs through its frames. Time is counted in frames.</summary>
public abstract class CorvelSpriteAnimationBehaviour(CorvelAnimatedSprite sprite, string name)
{
    const float Tolerance = 1e-3f; // sums of frame times fall short of whole frames by rounding

    protected readonly CorvelAnimatedSprite AnimatedSprite = sprite;
    protected CorvelSpriteAnimationClip? CurrentClip;
    /// <summary>
    /// The frame shown last; -1 means none yet, so that even frame 0 counts as a change.
    /// </summary>
    protected int PreviousFrame = -1;
    protected bool IsPaused = true;
    protected bool IsReversed;
    protected float _clipTime;

    public bool IsPlaying => !IsPaused;
    public bool IsInReverse => IsReversed;
    public string BehaviourName { get; set; } = name;

    /// <summary>Setting it shows that frame.</summary>
    public float ClipTime
    {
        get => _clipTime;
        set
        {
            if (CurrentClip is { } clip)
                SetFrame((int)Numbers.Clamp(value, 0, clip.ClipFrames.Count - 1));
            _clipTime = value;
        }
    }

    protected int FrameCount => CurrentClip!.ClipFrames.Count;
    /// <summary>
    /// The tolerance comes before the cut to int: 2.9995 counts as 3 frames, where the bare cast
    /// would give 2.
    /// </summary>
    protected int PassedFrames => (int)(_clipTime + Tolerance);

    /// <summary>The frames follow each other from the last to the first.</summary>
    protected virtual bool IsGoingBack => IsReversed;

    public virtual void Play(int frame, bool playInReverse)
    {
        CurrentClip = AnimatedSprite.CurrentClip;
        IsPaused = false;
        IsReversed = false;
        if (frame < 0)
        {
            _clipTime = 0;
            PreviousFrame = -1;
        }
        else
        {
            _clipTime = frame;
            // With the mark one frame back and IsReversed still false, SetFrame takes a single
            // step and raises the event of this frame alone. The direction is therefore set only
            // afterwards.
            PreviousFrame = frame - 1;
            SetFrame(frame);
        }
        IsReversed = playInReverse;
    }

    public void Pause() => IsPaused = true;

    /// <summary>
    /// Without a clip it stays paused, so IsPlaying does not turn true after Stop.
    /// </summary>
    public void Resume() => IsPaused = CurrentClip is null;

    public void Stop()
    {
        CurrentClip = null;
        IsPaused = true;
        PreviousFrame = -1;
    }

    public virtual void Update()
    {
        // An empty clip must not get further, as GetNextFrame may divide by FrameCount.
        if (IsPaused || CurrentClip is not { ClipFrames.Count: > 0 } clip)
            return;
        _clipTime += Time.Delta * clip.FPS;
        int next = GetNextFrame(out bool isCompleted);
        SetFrame(next);
        // A frame event may have replaced or stopped the clip; the end of the old one must not
        // stop the new one.
        if (isCompleted && ReferenceEquals(CurrentClip, clip))
            OnAnimationEnded();
    }

    public abstract int GetNextFrame(out bool animCompleted);

    /// <summary>Frames that are passed over still raise their events.</summary>
    public virtual void SetFrame(int nextFrame)
    {
        // The cast to uint makes a negative index huge, so one comparison rejects both ends of the
        // range.
        if (nextFrame == PreviousFrame || CurrentClip is not { } clip || (uint)nextFrame >= (uint)clip.ClipFrames.Count)
            return;
        AnimatedSprite.Show(clip.ClipFrames[nextFrame]);
        int count = clip.ClipFrames.Count;
        int at = PreviousFrame;
        int step = IsGoingBack && at >= 0 ? -1 : 1;
        PreviousFrame = nextFrame;
        do
        {
            // Adding count keeps the remainder from going negative. With 4 frames, going forward
            // from 2 to 1 visits 3, 0, 1; going back from 1 to 3 visits 0, 3.
            at = (at + step + count) % count;
            if (clip.ClipFrames[at].TriggerEvent)
                AnimatedSprite.TriggerFrameEvent(at);
        } while (at != nextFrame && ReferenceEquals(CurrentClip, clip));
    }

    public void OnAnimationEnded()
    {
        // Stops before telling the sprite, so a clip started in response keeps running.
        Stop();
        AnimatedSprite.OnAnimationCompleted();
    }
}

public sealed class CorvelSpriteAnimationBehaviourPlayLoop(CorvelAnimatedSprite sprite) : CorvelSpriteAnimationBehaviour(sprite, "Loop")
{
    public override int GetNextFrame(out bool animCompleted)
    {
        animCompleted = false;
        // With 4 frames, 5 passed frames give 1, or 2 in reverse.
        int frame = PassedFrames % FrameCount;
        return IsReversed ? FrameCount - 1 - frame : frame;
    }
}

public sealed class CorvelSpriteAnimationBehaviourPlayOnce(CorvelAnimatedSprite sprite) : CorvelSpriteAnimationBehaviour(sprite, "Once")
{
    public override int GetNextFrame(out bool animCompleted)
    {
        int frame = IsReversed ? FrameCount - 1 - PassedFrames : PassedFrames;
        // Going forward, the last frame keeps its full time: with 4 frames the end comes at 4
        // passed frames, and the clamp leaves 3 on show.
        animCompleted = IsReversed ? frame <= 0 : frame >= FrameCount;
        return Math.Clamp(frame, 0, FrameCount - 1);
    }
}

public sealed class CorvelSpriteAnimationBehaviourSingleFrame(CorvelAnimatedSprite sprite)
    : CorvelSpriteAnimationBehaviour(sprite, "Single")
{
    public override int GetNextFrame(out bool animCompleted)
    {
        // Ends on the first update, with frame 0 shown.
        animCompleted = true;
        return 0;
    }
}
