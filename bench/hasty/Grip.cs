/*
 * Follows one finger frame by frame and tells when what it aimed at or holds behaves oddly. Watch
 * is to be called once a frame until IsOver. It reads the finger, lets WatchAim judge whether the
 * aim answered, and has Find look for a thing that goes along with the finger; once there is one,
 * Follow compares its picture with that of the frame before. The finger's state, the last picture
 * and the counters are shared between these steps, so their order in Watch matters.
 */
using Corvel.Engine;
using Corvel.Flow;
using Corvel.Gameplay.Drawing;
using Corvel.QZB;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;

/// <summary>One finger from its coming down to a moment after its going up, and what it holds.</summary>
sealed class Grip(RecipeStep step, int finger, Vector2 at, Reach? reach, Vector2? goal, string how, Action<Grip, string, bool> tell)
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
    const float AroundGoal = 100;

    readonly Vector2 downAt = at;
    Vector2 last = at;
    int frames;
    /// <summary>
    /// -1 while the finger is down; the first frame without it makes this 0.
    /// </summary>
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
    bool isGoingHome;
    bool wasAtGoal;
    int framesFree; // since the finger has it no more
    bool isTold;

    /// <summary>
    /// A finger that holds nothing is watched only as long as an answer may still come, one with a
    /// thing for longer, to see where that goes.
    /// </summary>
    public bool IsOver => framesUp > FramesAfter || held is null && framesUp > AnswerFrames;
    public RecipeStep Step => step;
    public string How => how;
    public string? Name => held is not null ? nameOfHeld : reach?.Aim.Name;

    public void Watch(Picture before, Picture everything)
    {
        frames++;
        // If the finger is not found it stays where it was last and counts as up. Once up it is
        // not looked for again, so a new finger with the same id is not mixed up with it.
        Vector2 now = last;
        bool isDown = false;
        foreach (var f in Inputs.Fingers)
            if (f.Id == finger && framesUp < 0)
                (now, isDown) = (f.Position, f.Phase < FingerPhase.Ended);
        var way = now - last;
        last = now;
        if (!isDown)
            framesUp++;
        if (frames == 1 && FlowManager.Instance.IsBusy)
            reach = null; // on the way to another screen no finger counts
        if (reach is not null && framesUp <= AnswerFrames)
            WatchAim(now);
        // Another grip follows the thing from now on, so this one ends at once.
        if (held is not null && !isDown && IsTakenAgain())
            framesUp = FramesAfter + 1;
        else if (held is null && isDown)
            Find(way);
        else if (held is not null)
            Follow(way, isDown, before, everything);
    }

    /// <summary>
    /// In the first frame after going up the finger's own claim may still stand; from the next one
    /// on, the same id means a new touch.
    /// </summary>
    bool IsTakenAgain() =>
        TouchManager.Instance.Owners.TryGetValue(held!, out var handler)
        && handler.ClaimedTouches.Keys.Any(f => f != finger || framesUp > 0);

    /// <summary>The answer to a short touch may come a moment after it.</summary>
    void WatchAim(Vector2 now)
    {
        var aim = Picture.Of(reach!.Aim.Owner);
        if (frames == 1)
            wasHeard = TouchManager.Instance.IsHandlingTouches;
        // While the finger is down, a change counts only in the first 18 frames; after that it
        // counts again once the finger is up.
        if (frames <= AnswerFrames || framesUp >= 0)
            isAnswered |= reach.Before.Differs(aim);
        // The aim must have gone at least 0.4 of the finger's way in its direction. For a way of
        // 100 the product has to exceed 100 * 100 * 0.4 = 4000, which is a shift of 40 along it.
        // An aim that is no longer seen counts as come.
        var way = now - downAt;
        hasCome |=
            way.Length > LeastWay
            && (aim.IsEmpty || Vector2.Dot(aim.Middle - reach.Before.Middle, way) > way.Length * way.Length * Together);
        // In the tray a claim alone proves nothing; there the picture has to come along.
        hasCome |= !reach.Aim.IsInTray && IsClaimed(reach.Aim.Owner);
        if (!hasCome && frames > AnswerFrames && reach.Aim.MayBeTakenNow)
            wasDue++;
        // Watch stops calling after frame 18, so what follows runs in that frame alone and tells
        // at most one thing.
        if (framesUp < AnswerFrames)
            return;
        if (!hasCome && !isAnswered)
            tell(this, wasHeard ? "deaf" : "deaf, since all fingers are kept off", true);
        else if (!hasCome && reach.IsLong && way.Length > LeastWay && wasDue > InVain)
            tell(this, "in vain", true);
    }

    /// <summary>What goes along with the finger that it came down on.</summary>
    void Find(Vector2 way)
    {
        // The first claimed frame only gives the picture to start from; moves are compared from
        // the next one on.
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
        // If the finger moved 10, the picture may differ from that by less than 4. One miss sets
        // the count back to 0, while a finger that hardly moves leaves it as it is.
        if (way.Length > 2 && !picture.IsEmpty)
            together = (picture.Middle - seen.Middle - way).Length < way.Length * Together ? together + 1 : 0;
        seen = picture;
        if (together < FramesToHold)
            return;
        held = claimed;
        nameOfHeld = FreeThing.NameOf(claimed);
        (largest, strongest) = (seen.Size, seen.Alpha);
    }

    void Follow(Vector2 way, bool isDown, Picture before, Picture everything)
    {
        // Counts frames since the claim ended. A thing is watched for three of them, and longer
        // only while it is on its way back to its start.
        framesFree = IsClaimed(held!) ? 0 : framesFree + 1;
        var picture = Picture.Of(held);
        bool isWatched = framesFree <= FramesToHold || isGoingHome;
        if (picture.IsEmpty)
        {
            // Going out of sight is told only if the thing was away from its start, not already
            // leaving, and still had more than half the size and strength it had when taken. If it
            // can still be found in the whole picture, or that changed at its place, something
            // else accounts for it.
            bool isHome = ToStart(seen) < LeastWay;
            bool wasWhole = !seen.IsLeaving && seen.Size > largest / 2 && seen.Alpha > strongest / 2;
            if (isWatched && !isHome && wasWhole && !seen.IsStillIn(everything) && !everything.HasChangedAt(seen, before))
                tell(this, isDown ? "vanishes" : "vanishes when let go", false);
            framesUp = FramesAfter + 1;
            return;
        }
        wasAtGoal |= IsAtGoal(picture);
        isGoingHome = ToStart(picture) < ToStart(seen) - 1;
        var moved = seen.WayTo(picture);
        // A leap is told one frame late, when the thing rests after it. A jump of over 60 counts
        // only if the finger and the thing's move before it were both under 20, so quick but
        // steady motion is no leap.
        if (leapt && moved.Length < Still)
            tell(this, "leaps", false);
        leapt = isWatched && moved.Length > Leap && way.Length < Still && lastMove < Still;
        lastMove = moved.Length;
        // The finger is over 120 from where it came down while the thing is back within 25 of its
        // start. After a visit to the goal that is its proper way home, so nothing is told.
        if (isDown && !isTold && (last - downAt).Length > LeastWay * 2 && ToStart(picture) < AtHome && IsBeside(picture) && !wasAtGoal)
        {
            isTold = true;
            tell(this, "lost", false);
        }
        seen = picture;
    }

    bool IsClaimed(SceneObject thing) =>
        TouchManager.Instance.Owners.TryGetValue(thing, out var handler) && handler.ClaimedTouches.ContainsKey(finger);

    /// <summary>What has done its work there may go home. A knife is there with its tip long before the finger.</summary>
    bool IsAtGoal(Picture picture) =>
        goal is { } place && (Vector2.Distance(last, place) < AroundGoal || picture.IsAround(place, LeastWay));

    /// <summary>
    /// A thing may be taken off its middle: if the finger began 30 from it, only a distance above
    /// 90 counts as beside.
    /// </summary>
    bool IsBeside(Picture picture) => Vector2.Distance(picture.Middle, last) > Vector2.Distance(start.Middle, downAt) + LeastWay;

    float ToStart(Picture picture) => Vector2.Distance(picture.Middle, start.Middle);
}
