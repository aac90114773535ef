/*
 * Keeps a list of what fingers did in one recipe step, from two sources. Choices from the tray
 * come through the listener: this class puts itself in the place of the tray's own listener and
 * hands each call on to it. Touches on other things come from Watch, which follows each finger and
 * looks for what has claimed it. Begin has to be called when a step starts, and Watch in each
 * frame after it; otherwise the list belongs to an older step.
 */
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.TouchInput;
using Corvel.UI.Components;
using Corvel.UI.Scrollers;

/// <summary>What a hand has really done in a step, in its order. What was refused is not in it.</summary>
sealed class Deeds : IBakingTrayListener
{
    public abstract record Deed
    {
        /// <summary>
        /// Both frames are those in which the deed was noted. Only touches get a later end, from
        /// Follow.
        /// </summary>
        public int Began { get; } = Time.FrameCount;
        public int Ended { get; set; } = Time.FrameCount;
    }

    /// <summary>A thing of the tray that was taken; where it was let go, if it was pulled out.</summary>
    public sealed record Choice(string Item, Vector2? LetGoAt) : Deed
    {
        public override string ToString() => LetGoAt is { } at ? $"drag {Item} to {Reach.Text(at)}" : $"touch {Item}";
    }

    /// <summary>A finger on something else, and where that was.</summary>
    public sealed record Touch(string Thing, Vector2 Place, List<Vector2> Way) : Deed
    {
        /// <summary>
        /// Shows only the first and the last point of the way, so a way of one point gives one
        /// place. The list still grows while the finger is down, and the text with it.
        /// </summary>
        public override string ToString() =>
            $"drag {Thing} {string.Join(" to ", Way.Where((_, i) => i == 0 || i == Way.Count - 1).Select(Reach.Text))}";
    }

    /// <summary>Buttons that lead elsewhere.</summary>
    static readonly string[] s_leading = ["Next/Button", "PauseButton"];

    /// <summary>
    /// Begin does not clear this: a finger that is still down from the step before is followed
    /// further, and a thing it claims only now is noted in the new step.
    /// </summary>
    readonly Dictionary<int, (Vector2 Down, List<Vector2> Way, Touch? Deed)> fingers = [];
    BakingTrayController? tray;
    IBakingTrayListener? listener;

    public List<Deed> All { get; } = [];

    /// <summary>What the tray shows as chosen.</summary>
    public string? Framed { get; private set; }

    public bool HasChoice => All.Exists(deed => deed is Choice);

    public RecipeStep? Step { get; private set; }

    /// <summary>A hasty finger was down while the step was left, and may have begun with the next one.</summary>
    public bool GoOnInNext { get; private set; }

    public void Begin(RecipeStep step)
    {
        Step = step;
        GoOnInNext = false;
        All.Clear();
        Framed = null;
        tray = null;
    }

    /// <summary>To be called in each frame.</summary>
    public void Watch(RecipeStep? now)
    {
        // Once set it stays until the next Begin, even if all fingers go up meanwhile.
        if (now != Step || FlowManager.Instance.IsBusy)
            GoOnInNext |= Inputs.Fingers.Count > 0;
        if (now != Step)
            return;
        // A tray is kept while it lives and is shown; otherwise one with a listener is looked for
        // again in each frame.
        if (tray is not { IsDestroyed: false, Owner.ActiveInScene: true })
            tray = SceneObject.FindAll<BakingTrayController>().FirstOrDefault(t => t.TrayListener is not null);
        // The listener found is kept to hand calls on to. Without the comparison with this, the
        // second frame would make this object its own listener, and each call would go round
        // without end.
        if (tray is { TrayListener: { } other } && other != this)
            (listener, tray.TrayListener) = (other, this);
        if (tray is not null)
            Framed = FramedNow;
        foreach (var finger in Inputs.Fingers)
            Follow(finger);
    }

    string? FramedNow => tray?.TrayDataController?.CurrentScrollData?.HighlightedItemId;

    void Follow(in Finger finger)
    {
        if (finger.Phase == FingerPhase.Began)
            fingers[finger.Id] = (finger.Position, [], null);
        // A finger whose beginning was not seen has no entry and is left out.
        if (!fingers.TryGetValue(finger.Id, out var known))
            return;
        known.Way.Add(finger.Position);
        if (known.Deed is null && FindClaimed(finger.Id) is { } thing && TouchScript.PlaceOf(thing) is { } place)
        {
            // The copy shares the list of points with the entry, so later points also reach the
            // deed that is already in All.
            fingers[finger.Id] = known with { Deed = new Touch(PathOf(thing), place, known.Way) };
            All.Add(fingers[finger.Id].Deed!);
        }
        fingers[finger.Id].Deed?.Ended = Time.FrameCount;
        if (finger.Phase >= FingerPhase.Ended)
            fingers.Remove(finger.Id);
    }

    /// <summary>
    /// Tray places are left out because their choices come through the listener. The scrolling area
    /// and the leading buttons are no deeds either; paths hold just parent and name, so those are
    /// compared by their end.
    /// </summary>
    static SceneObject? FindClaimed(int finger)
    {
        foreach (var (owner, handler) in TouchManager.Instance.Owners)
            if (
                owner is { IsDestroyed: false }
                && handler.ClaimedTouches.ContainsKey(finger)
                && owner.Get<ItemContainer>() is null
                && owner.Get<ScrollTouchController>() is null
                && !Array.Exists(s_leading, PathOf(owner).EndsWith)
            )
                return owner;
        return null;
    }

    public static string PathOf(SceneObject o) => (o.Parent is { } above ? above.Name + "/" : "") + o.Name;

    // ---- the tray ----

    public void OnItemTouchTap(ItemContainer container)
    {
        listener!.OnItemTouchTap(container);
        Add(container, null);
    }

    public void OnItemTouchDrag(ItemContainer container) => listener!.OnItemTouchDrag(container);

    public bool OnItemTouchDrop(ItemContainer container)
    {
        // Read before the listener answers, since it may move or remove the thing.
        var at = TouchScript.PlaceOf(container.Owner);
        bool goesOn = listener!.OnItemTouchDrop(container);
        Add(container, at);
        return goesOn;
    }

    public SceneObject? MakeForHand(string item) => listener!.MakeForHand(item);

    void Add(ItemContainer container, Vector2? at)
    {
        // Called after the listener has answered, so the tray already shows its decision. If
        // "milk" stays framed after a tap on "egg", the tap was refused and is not noted; if
        // nothing is framed, it counts.
        if (container.ItemID is { Length: > 0 } item && (FramedNow ?? item) == item)
            All.Add(new Choice(item, at));
    }
}
