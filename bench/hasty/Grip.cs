using Corvel.Engine;
using Corvel.Gameplay.Drawing;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;

/// <summary>One finger from its coming down to a moment after its going up, and what it holds.</summary>
sealed class Grip(int finger, Vector2 at, Reach? reach, string how, Action<Grip, string, string> tell)
{
    const int AnswerFrames = 18;
    const int FramesAfter = 45;
    const int FramesToHold = 3;
    const float Leap = 60;
    const float Still = 20;
    const float AtHome = 25;
    const float LeastWay = 60;
    const float Together = 0.4f; // of the finger's way
    const int InVain = 30;

    readonly Vector2 downAt = at;
    Vector2 last = at;
    int frames;
    int framesUp = -1;
    int together;
    int wasDue;
    bool isAnswered;
    bool wasHeard;
    bool hasCome;

    SceneObject? claimed;
    SceneObject? held;
    string? nameOfHeld; // it may be destroyed
    Picture start = new(); // of what it holds, when the finger came
    Picture seen = new();
    float largest;
    float strongest;
    float lastMove;
    bool leapt;
    bool isTold;

    public bool IsOver => framesUp > FramesAfter || held is null && framesUp > AnswerFrames;
    public string How => how;
    public string? Name => held is not null ? nameOfHeld : reach?.Aim.Name;
    public bool HoldsSomething => held is not null;

    public void Watch(Picture everythingBefore, Func<Picture> everything)
    {
        frames++;
        Vector2 now = last;
        bool isDown = false;
        foreach (var f in Inputs.Fingers)
            if (f.Id == finger && framesUp < 0)
                (now, isDown) = (f.Position, f.Phase < FingerPhase.Ended);
        var way = now - last;
        last = now;
        if (reach is not null && framesUp < 0)
            WatchAim(now, isDown);
        if (!isDown)
            framesUp++;
        if (held is not null && !isDown && IsTakenAgain())
            framesUp = FramesAfter + 1;
        else if (held is null && isDown)
            Find(way);
        else if (held is not null)
            Follow(way, isDown, everythingBefore, everything);
    }

    bool IsTakenAgain() =>
        TouchManager.Instance.Owners.TryGetValue(held!, out var handler)
        && handler.ClaimedTouches.Keys.Any(f => f != finger || framesUp > 0);

    void WatchAim(Vector2 now, bool isDown)
    {
        var aim = Picture.Of(reach!.Aim.Owner);
        if (frames == 1)
            wasHeard = TouchManager.Instance.IsHandlingTouches;
        if (frames <= AnswerFrames)
            isAnswered |= reach.Before.Differs(aim);
        var way = now - downAt;
        hasCome |= way.Length > LeastWay && (aim.IsEmpty || (aim.Middle - reach.Before.Middle - way).Length < way.Length * Together);
        if (!hasCome && frames > AnswerFrames && reach.Aim.MayBeTakenNow)
            wasDue++;
        if (isDown)
            return;
        if (!hasCome && !isAnswered)
            tell(this, wasHeard ? "deaf" : "deaf, since all fingers are kept off", reach.Aim.Name);
        else if (!hasCome && reach.IsLong && wasDue > InVain)
            tell(this, "in vain", reach.Aim.Name);
    }

    /// <summary>What goes along with the finger that it came down on.</summary>
    void Find(Vector2 way)
    {
        if (claimed is null)
        {
            foreach (var (owner, handler) in TouchManager.Instance.Owners)
                if (
                    owner is { IsDestroyed: false }
                    && handler.ClaimedTouches.ContainsKey(finger)
                    && owner.Get<ScrollTouchController>() is null
                    && owner.Get<Canvas>() is null
                )
                    claimed = owner;
            if (claimed is null)
                return;
            start = seen = Picture.Of(claimed);
            return;
        }
        var picture = Picture.Of(claimed);
        if (way.Length > 2 && !picture.IsEmpty)
            together = (picture.Middle - seen.Middle - way).Length < way.Length * Together ? together + 1 : 0;
        seen = picture;
        if (together < FramesToHold)
            return;
        held = claimed;
        nameOfHeld = FreeThing.NameOf(claimed);
        (largest, strongest) = (seen.Size, seen.Alpha);
    }

    void Follow(Vector2 way, bool isDown, Picture before, Func<Picture> everything)
    {
        var picture = Picture.Of(held);
        if (picture.IsEmpty)
        {
            bool wasWhole = !seen.IsLeaving && seen.Size > largest / 2 && seen.Alpha > strongest / 2;
            if (wasWhole && everything() is var now && !seen.IsStillIn(now) && !now.HasChangedAt(seen, before))
                tell(this, isDown ? "vanishes" : "vanishes when let go", Name!);
            framesUp = FramesAfter + 1;
            return;
        }
        var moved = seen.WayTo(picture);
        if (leapt && moved.Length < Still)
            tell(this, "leaps", Name!);
        leapt = moved.Length > Leap && way.Length < Still && lastMove < Still;
        lastMove = moved.Length;
        WatchLoss(picture, isDown);
        seen = picture;
    }

    /// <summary>It goes home while the finger is still down.</summary>
    void WatchLoss(Picture picture, bool isDown)
    {
        bool isBeside = (picture.Middle - last).Length > (start.Middle - downAt).Length + LeastWay;
        if (!isDown || isTold || !isBeside || (last - downAt).Length < LeastWay * 2 || (picture.Middle - start.Middle).Length > AtHome)
            return;
        isTold = true;
        tell(this, "lost", Name!);
    }
}
