using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>The few ways in which things of the kitchen come, answer and go.</summary>
public static class Moves
{
    public const float HomeTime = 0.25f;
    const float ArriveTime = 0.3f;
    const float ArriveHeight = 70;
    const float ArriveSquash = 0.14f;
    const float ArriveSize = 0.4f;
    const float SlideTime = 0.3f;
    const float TrayWay = 1000;
    const float WayToTableTime = 0.5f; // the camera's
    const float WayToTableDelay = 0.12f;
    const float SettleTime = 0.16f;
    const float SettleSquash = 0.09f;
    const float SquashTime = 0.12f;
    const float SquashAmount = 0.06f;
    const float WobbleTime = 0.6f;
    const float WobbleAmount = 0.09f;
    const float WobbleTurns = 3;
    const float PopTime = 0.2f;
    const float PopOver = 0.4f;
    const float LeaveTime = 0.15f;
    const float LeaveSize = 0.7f;
    const float LeaveDepth = 0.01f; // of its own, so that its parts still cover each other
    const float RefuseTime = 0.4f;
    const float RefuseWay = 12;
    const int RefuseTurns = 3;
    const float RefuseVolume = 0.4f;
    const float HopTime = 0.5f;
    const float HopHeight = 26;
    const string Burst = "Prefabs/GameScene/Effects/DoneBurst";
    static readonly object s_underWay = new();
    static readonly string[] s_sounds =
    [
        "Food/Set1",
        "Food/Set2",
        "Food/Set3",
        "Interface/Checkmark",
        "Interface/Fail",
        "Interface/ItemAppear",
        "Interface/ItemDisappear",
        "Interface/ItemPickUp",
    ];
    static readonly List<SoundClip> s_ready = []; // no document names them: else each would be read when it is wanted

    /// <summary>So that the first touch is answered as fast as the hundredth.</summary>
    public static void PrepareSounds()
    {
        foreach (string name in s_sounds)
            if (Assets.ByPath<SoundClip>(AudioManager.DefaultSFXPath + name) is { } sound)
                s_ready.Add(sound);
    }

    /// <summary>Something is still falling onto its place or going from it: no moment for a photograph.</summary>
    public static bool IsAnythingUnderWay => Tweens.IsTweening(s_underWay);

    /// <summary>
    /// Grows while it falls a hand's breadth onto the place where it is, and gives way a little, unless something else is about to touch it.
    /// </summary>
    public static Tween Arrive(SceneObject thing, bool givesWay = true)
    {
        var at = thing.Transform;
        Tweens.Kill(at, true); // one that comes again while it still falls would land beside its place
        var (place, size) = (at.LocalPosition, at.LocalScale);
        void Show(float time)
        {
            float fall = MathF.Min(1, 2 * time);
            at.LocalPosition = place + new Vector3(0, ArriveHeight * (1 - fall * fall));
            at.LocalScale =
                fall < 1 ? Resized(size, Numbers.Lerp(1, ArriveSize, (1 - fall) * (1 - fall)))
                : givesWay ? Squashed(size, 2 * time - 1, ArriveSquash)
                : size;
        }
        Show(0);
        PlaySound("Food/Set" + (char)('1' + Random.Range(0, 3)), ArriveTime / 2);
        return Tweens.Value(0f, 1f, ArriveTime, Show, at).Ease(Ease.Linear).Id(s_underWay);
    }

    /// <summary>
    /// What the child has carried and let go does not arrive, it glides on to its place and takes on its size there. If the same lay there
    /// before, that stays, and what was carried goes home.
    /// </summary>
    public static void Land(SceneObject thing, SceneObject carried, float seconds = HomeTime)
    {
        var at = thing.Transform;
        if (Tweens.Kill(at, true) == 0)
        {
            if (carried.Get<ItemContainer>() is { } pulled)
                DraggableItemContainer.GlideHome(pulled);
            return;
        }
        if (DishPlace.SeenBounds(thing) is not { } seen || DishPlace.SeenBounds(carried) is not { } inHand)
            return;
        var (place, size) = (at.LocalPosition, at.LocalScale);
        float share = inHand.Size.X / seen.Size.X;
        at.Position = (TopOf(inHand) - (TopOf(seen) - at.Position) * share).WithZ(at.Position.Z);
        at.LocalScale = Resized(size, share);
        Tweens.MoveLocally(at, place, seconds).Ease(Ease.InOutQuad).Id(s_underWay);
        Tweens.Scale(at, size, seconds).Ease(Ease.InOutQuad);
    }

    /// <summary>Already counts as there, and is seen to glide there from where it was.</summary>
    public static void ComeFrom(SceneObject picture, Vector3 from, float seconds = SettleTime)
    {
        var at = picture.Transform;
        Tweens.Kill(at, true);
        var place = at.LocalPosition;
        at.Position = from.WithZ(at.Position.Z);
        Tweens.MoveLocally(at, place, seconds).Ease(Ease.OutQuad);
    }

    /// <summary>Has another size from now on, and is seen to take it on.</summary>
    public static void GrowFrom(SceneObject thing, Box? seenBefore)
    {
        var at = thing.Transform;
        if (seenBefore is not { } before || DishPlace.SeenBounds(thing) is not { Size.X: > 0 } seen)
            return;
        float share = before.Size.X / seen.Size.X;
        if (MathF.Abs(share - 1) < 0.01f)
            return;
        Tweens.Kill(at, true);
        var size = at.LocalScale;
        at.LocalScale = Resized(size, share);
        Tweens.Scale(at, size, SettleTime).Ease(Ease.InOutQuad);
    }

    /// <summary>Slides from the tray below what stands there.</summary>
    public static void SlideUnder(SceneObject thing)
    {
        var at = thing.Transform;
        Tweens.Kill(at);
        var place = at.LocalPosition;
        at.Position += new Vector3(TrayWay, 0);
        Tweens.MoveLocally(at, place, SlideTime).Ease(Ease.OutQuad).Id(s_underWay).Done(() => Settle(at));
        PlaySound("Interface/ItemAppear");
    }

    /// <summary>Remains on the table, one screen to the left, while what lay on it goes into an appliance.</summary>
    public static void StayOnTable(SceneObject thing)
    {
        var at = thing.Transform;
        Tweens.Kill(at, true);
        var place = at.LocalPosition;
        GoAlongWithTable(at, place, OnTable(at)).Done(() => (thing.Active, at.LocalPosition) = (false, place));
    }

    /// <summary>Comes into sight with the table, below what is brought back to it.</summary>
    public static void ComeWithTable(SceneObject thing)
    {
        var at = thing.Transform;
        Tweens.Kill(at, true);
        thing.Active = true;
        GoAlongWithTable(at, OnTable(at), at.LocalPosition);
    }

    static Vector3 OnTable(Transform at)
    {
        var place = at.LocalPosition;
        at.Position -= new Vector3(ScreenEdges.Right - ScreenEdges.Left, 0);
        var there = at.LocalPosition;
        at.LocalPosition = place;
        return there;
    }

    static Tween GoAlongWithTable(Transform at, Vector3 from, Vector3 to)
    {
        at.LocalPosition = from;
        return Tweens.MoveLocally(at, to, WayToTableTime).Ease(Ease.InOutQuad).Delay(WayToTableDelay).Id(s_underWay);
    }

    /// <summary>Is there all at once, larger for a moment.</summary>
    public static void Pop(SceneObject mark)
    {
        var at = mark.Transform;
        Tweens.Kill(at, true);
        var size = at.LocalScale;
        mark.Active = true;
        Tweens
            .Value(0f, 1f, PopTime, time => at.LocalScale = size * (time + PopOver * MathF.Sin(time * MathF.PI)), at)
            .Ease(Ease.Linear)
            .Done(() => at.LocalScale = size);
    }

    /// <summary>A small button in a corner grows there, or shrinks away. It counts as shown or hidden at once.</summary>
    public static void ShowButton(UIButton? button, bool shown)
    {
        if (!shown)
            HideButton(button);
        else if (button.Live is { Owner: { Active: false } hidden })
            Pop(hidden);
    }

    /// <summary>Returns the picture that still shrinks.</summary>
    public static SceneObject? HideButton(UIButton? button)
    {
        if (button.Live is not { Owner: { Active: true } shown })
            return null;
        var look = shown.ActiveInScene ? LeaveLook(shown, shown.Get<CorvelSprite>()) : null;
        shown.Active = false;
        return look;
    }

    /// <summary>To a place in the world, with the angles and the size that the thing shall have there.</summary>
    public static InterpolationAnimation Glide(
        SceneObject thing,
        Vector3 place,
        Vector3 angles,
        Vector3 size,
        float seconds,
        InterpolationCompleteDelegate? arrived = null
    )
    {
        var glide = InterpolationAnimation.InterpolateObject(thing, place, angles, size, seconds, InterpolationEaseInOutType.Quad, arrived);
        glide.IsLocal = false;
        glide.StartAnimation();
        return glide;
    }

    /// <summary>What has slid to its place rocks to rest.</summary>
    public static void Settle(Transform picture) =>
        GiveWay(picture, SettleTime, static time => SettleSquash * (1 - time) * MathF.Sin(time * MathF.PI));

    /// <summary>The answer to a touch.</summary>
    public static void Squash(Transform picture, bool isHeard = true, SoundClip? sound = null)
    {
        GiveWay(picture, SquashTime, static time => SquashAmount * MathF.Sin(time * MathF.PI));
        if (isHeard && AudioManager.Instance is { } audio)
            audio.PlaySFX(sound ?? audio.FindSFX("Interface/ItemPickUp"));
    }

    /// <summary>The answer of a thing that can do nothing else: it trembles like a pudding.</summary>
    public static void Wobble(Transform picture)
    {
        GiveWay(picture, WobbleTime, static time => WobbleAmount * (1 - time) * MathF.Sin(time * WobbleTurns * MathF.Tau));
        PlaySound("Interface/ItemPickUp");
    }

    /// <summary>Whoever moves or sizes it meanwhile is not disturbed, and does not end this.</summary>
    static void GiveWay(Transform picture, float seconds, Func<float, float> squashAt)
    {
        var id = (picture, nameof(GiveWay));
        Tweens.Kill(id);
        Tweens.Value(0f, 1f, seconds, time => picture.Squash = squashAt(time)).Ease(Ease.Linear).Id(id);
    }

    /// <summary>Shrinks away and is gone. Nobody finds or touches it from now on.</summary>
    public static void Leave(SceneObject thing, bool isHeard = true)
    {
        if (!thing.ActiveInScene)
        {
            EngineObject.Destroy(thing);
            return;
        }
        Tweens.Kill(thing.Transform);
        thing.MoveUnder(thing.Parent?.Parent);
        foreach (var shape in thing.GetAllInChildren<Collider>())
            shape.Enabled = false;
        FadeAway(thing);
        if (isHeard)
            PlaySound("Interface/ItemDisappear");
    }

    /// <summary>Only its drawings leave, since the thing itself is hidden or takes another look now.</summary>
    public static SceneObject LeaveLook(SceneObject thing, params ReadOnlySpan<CorvelSprite?> drawings)
    {
        var look = CopyLook(thing, drawings);
        FadeAway(look);
        return look;
    }

    /// <summary>The same drawing lies there from now on, partly hidden: only that part is seen to melt away.</summary>
    public static void MeltLook(SceneObject thing, CorvelSprite? drawing) => FadeAway(CopyLook(thing, drawing), 1);

    static SceneObject CopyLook(SceneObject thing, params ReadOnlySpan<CorvelSprite?> drawings)
    {
        var look = new SceneObject("OldLook", thing.Parent);
        look.Transform.Position = thing.Transform.Position;
        foreach (var drawing in drawings)
        {
            if (drawing is not { IsDestroyed: false, CurrentSprite: { } sprite })
                continue;
            var copy = new SceneObject(drawing.Name, drawing.Owner.Parent) { Layer = drawing.Owner.Layer };
            copy.Transform.PlaceLocally(drawing.Transform.LocalPosition, drawing.Transform.LocalRotation);
            copy.Transform.LocalScale = drawing.Transform.LocalScale;
            copy.MoveUnder(look);
            var shown = copy.Add<CorvelSprite>();
            shown.SwitchCollectionAndSprite(drawing.AtlasData, sprite);
            shown.Color = drawing.Color;
        }
        return look;
    }

    /// <summary>Also in a pause: a menu that leaves would else hang before the question.</summary>
    static void FadeAway(SceneObject thing, float lastSize = LeaveSize)
    {
        StepBack(thing);
        Fade(thing, 0, 1, lastSize).Ease(Ease.InQuad).ThroughPauses().Done(() => EngineObject.Destroy(thing));
    }

    /// <summary>Of two things at one place, also the farthest part of the one that comes covers the one that leaves.</summary>
    static void StepBack(SceneObject thing)
    {
        if (DishPlace.SeenBounds(thing, withShadow: false) is not { } seen)
            return;
        var at = thing.Transform;
        at.Position = at.Position.WithZ(seen.Max.Z + (at.Position.Z - seen.Min.Z + 1) * LeaveDepth);
        at.LocalScale = at.LocalScale.WithZ(at.LocalScale.Z * LeaveDepth);
    }

    /// <summary>Grows into sight where it stands.</summary>
    public static void Appear(SceneObject thing) => Fade(thing, 1, 0).Ease(Ease.OutBack);

    /// <summary>At 0 it looks as it does now, at 1 it is gone.</summary>
    static Tween Fade(SceneObject thing, float from, float to, float lastSize = LeaveSize)
    {
        var size = thing.Transform.LocalScale;
        var pictures = thing.GetAllInChildren<CorvelSprite>().ConvertAll(static picture => (Picture: picture, picture.Alpha));
        void Show(float gone)
        {
            thing.Transform.LocalScale = Resized(size, Numbers.Lerp(1, lastSize, gone));
            foreach (var (picture, alpha) in pictures)
                picture.Live?.Alpha = alpha * MathF.Min(1, 1 - gone);
        }
        Show(from);
        return Tweens.Value(from, to, LeaveTime, Show, thing).Id(s_underWay);
    }

    /// <summary>Shrinks away, but can be shown again.</summary>
    public static void PutAway(SceneObject thing)
    {
        var at = thing.Transform;
        Tweens.Kill(at, true);
        var size = at.LocalScale;
        Tweens.Scale(at, new Vector3(0, 0, size.Z), LeaveTime).Ease(Ease.InQuad).Done(() => (thing.Active, at.LocalScale) = (false, size));
    }

    /// <summary>Shakes its head: not now, or not here.</summary>
    public static void Refuse(Transform thing)
    {
        if (Tweens.IsTweening(thing.Owner))
            return;
        Sway(thing, RefuseTime, static time => new Vector3(RefuseWay * MathF.Sin(time * RefuseTurns * MathF.Tau), 0));
        PlaySound("Interface/Fail", volume: RefuseVolume);
    }

    /// <summary>Hops for joy, with sparks around it.</summary>
    public static void Cheer(Transform thing, Vector3 middle)
    {
        Hop(thing);
        Spark(middle);
        PlaySound("Interface/Checkmark");
    }

    /// <summary>Heard, and ready.</summary>
    public static void Agree(Transform thing)
    {
        if (Tweens.IsTweening(thing.Owner))
            return;
        Hop(thing);
        PlaySound("Interface/ItemPickUp");
    }

    static void Hop(Transform thing) =>
        Sway(thing, HopTime, static time => new Vector3(0, HopHeight * MathF.Abs(MathF.Sin(time * MathF.Tau)) * (time < 0.5f ? 1 : 0.25f)));

    /// <summary>Aside and back, from wherever the thing goes meanwhile.</summary>
    static void Sway(Transform thing, float seconds, Func<float, Vector3> asideAt)
    {
        Vector3 shown = default;
        void Show(float time)
        {
            var aside = asideAt(time);
            thing.Position += aside - shown;
            shown = aside;
        }
        Tweens.Value(0f, 1f, seconds, Show, thing.Owner).Ease(Ease.Linear);
    }

    /// <summary>Rays and stars that fly apart.</summary>
    static void Spark(Vector3 middle)
    {
        if (Assets.ByPath<SceneObject>(Burst) is { } template && EngineObject.Copy(template) is { } burst)
            burst.Transform.Position = middle;
    }

    static void PlaySound(string name, float delay = 0, float volume = 1) =>
        AudioManager.Instance?.PlaySFX(name, delay: delay, volume: volume);

    static Vector3 TopOf(Box box) => box.Center.WithY(box.Max.Y);

    static Vector3 Resized(Vector3 size, float share) => new(size.X * share, size.Y * share, size.Z);

    /// <summary>Wider and lower, then as it was; the time runs from 0 to 1.</summary>
    static Vector3 Squashed(Vector3 size, float time, float amount)
    {
        float squash = MathF.Sin(time * MathF.PI) * (1 - time) * amount;
        return new Vector3(size.X * (1 + squash), size.Y * (1 - squash), size.Z);
    }
}
