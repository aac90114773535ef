/*
 * Runs a recipe step in which a dish is heated, from placing it to leaving or trying again.
 * InitAppliance leads to Install, which puts the dish in and begins a try; from then on the
 * appliance steers the step through OnNotify. Its states are passed on once for each outcome by
 * Tell, while its bool ends the try: true starts HandOver and then Leave, false starts a countdown
 * in OnFrame that ends in Reset and a new try. _dishParent keeps the place the dish came from, so
 * that OnHideCompleted can return it before the scene goes.
 */
using System.Collections;
using Corvel.Flow.LoadingScreens;

namespace Corvel.QZB;

/// <summary>A dish and an appliance with one big button. A try ends well and leads on, or is spoiled and begins anew a moment later.</summary>
public abstract class HeatingStepView<T, TAppliance> : RecipeStepView<T>
    where T : RecipeStep
    where TAppliance : PushButtonApplianceTool
{
    public const float DESSERT_RESCALING_THRESHOLD = 0.9f;
    public const float WAIT_TIME_BEFORE_SHOWING_RESET_BUTTON = 1;
    public const string DraggingZone = "DraggingZone";

    protected TAppliance? m_SelectedAppliance;
    protected float m_ResetTimer;
    protected bool m_FailEventSent;
    /// <summary>
    /// Null until Take has run, and so also the sign that the dish has been taken in.
    /// </summary>
    SceneObject? _dishParent;
    Box? _dishSeenAt;
    /// <summary>
    /// The outcome last told in this try; BeginTry clears it.
    /// </summary>
    string? _told;

    protected abstract RecipeItem? Dish { get; }

    /// <summary>What is seen in the appliance.</summary>
    protected virtual RecipeItem? Food => Dish;
    protected abstract (string Tap, string Success, string Fail) Events { get; }

    /// <summary>Hides how the spoiled dish is exchanged.</summary>
    protected virtual BakingFlash? Flash => null;
    protected virtual float TimeBeforeReset => WAIT_TIME_BEFORE_SHOWING_RESET_BUTTON;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SelectedAppliance.Live?.UnregisterObserver(this);
        m_SelectedAppliance = null;
        // Food that this step took in is put away at its parent's origin and hidden, unless it is
        // going along.
        if (Food is { IsDestroyed: false } food && _dishParent != null && food is not IGoesAlong { IsGoingAlong: true })
            (food.Transform.LocalPosition, food.Owner.Active) = (default, false);
    }

    // ---- the appliance ----

    protected override bool BeginsWithAppliance => true;

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        // Read before Install, since Take sets _dishParent on the way. The rack thus takes the
        // dish in once, and not again when the appliance is exchanged.
        bool isDishNew = _dishParent == null;
        if (appliance is TAppliance chosen)
            Install(chosen);
        base.InitAppliance(appliance);
        OnItemDisplayStarted(); // a step in which nothing slides in begins with its appliance
        if (isDishNew && _dishParent != null)
            m_SelectedAppliance?.Rack?.TakeIn(_dishSeenAt); // by now it looks as it will in there
        // An appliance of another type isn't installed. If an earlier one is in place the step
        // goes on with it; with none at all it is passed by.
        if (m_SelectedAppliance != null)
            return;
        Log.Error($"{Name} has nothing to heat with.", Owner);
        PassBy();
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        InitAppliance(appliance);
    }

    void Install(TAppliance chosen)
    {
        if (m_RecipeStep is { Appliances.Count: > 1 })
            MeltingPicture.Hang(); // the room is there already, so the appliance can't come with it
        // Brought out before the old appliance is destroyed, so that food hanging in it isn't
        // destroyed along with it.
        if (Food is { IsDestroyed: false } food && _dishParent != null)
            food.Owner.MoveUnder(Owner);
        // Choosing the same appliance again must not destroy it.
        if (m_SelectedAppliance != null && !ReferenceEquals(m_SelectedAppliance, chosen))
        {
            m_SelectedAppliance.UnregisterObserver(this);
            Destroy(m_SelectedAppliance.Owner);
        }
        // Set before PutDishIn and BeginTry, because Take and BeginTry use the field without a
        // null test.
        m_SelectedAppliance = chosen;
        chosen.RegisterObserver(this);
        chosen.Owner.MoveUnder(Owner);
        PutDishIn();
        BeginTry();
        OnTryBegun();
        InitializeApplianceToolSelectionButton(chosen);
    }

    protected abstract void PutDishIn();

    protected virtual void OnTryBegun() { }

    /// <summary>The dish stands in the appliance until the step closes.</summary>
    protected void Take(RecipeItem dish)
    {
        // Remembered on the first call alone: after an exchange the parent is already this step's
        // own object, not the place to return the dish to.
        if (_dishParent == null)
        {
            _dishParent = dish.Owner.Parent;
            // A dish in view is measured where it stands, before Anchor moves it; otherwise the
            // place comes from RecipeManager.
            _dishSeenAt = dish is { Owner.ActiveInScene: true, ItemState: RecipeItem.eItemState.DISPLAYED }
                ? DishPlace.SeenBounds(dish.Owner, withShadow: false)
                : RecipeManager.Instance.TakeOver();
        }
        foreach (var standIn in dish.GetAllInChildren<StandIn>(true))
            standIn.Owner.Active = true;
        m_SelectedAppliance!.Anchor(dish.Transform);
        dish.m_ItemState = RecipeItem.eItemState.DISPLAYED;
    }

    /// <summary>Too big a dish shrinks until it stands in its place.</summary>
    protected static void Fit(RecipeItem dish, Collider? space, bool widthDecides)
    {
        // Without a space or a dragging zone there is nothing to measure, and the dish keeps its
        // size.
        if (space == null || dish.Owner.Child(DraggingZone)?.Get<Collider>() is not { } zone)
            return;
        var (room, size) = (space.Bounds, zone.Bounds);
        // The zone may fill 0.9 of the room. In a room 10 wide the limit is 9, so a zone 12 wide
        // gives 9 / 12 = 0.75, while one of 8 gives 1.
        float across =
            size.Size.X > DESSERT_RESCALING_THRESHOLD * room.Size.X ? DESSERT_RESCALING_THRESHOLD * room.Size.X / size.Size.X : 1;
        float up = size.Size.Y > DESSERT_RESCALING_THRESHOLD * room.Size.Y ? DESSERT_RESCALING_THRESHOLD * room.Size.Y / size.Size.Y : 1;
        // With 0.75 across and 0.5 up, the dish shrinks to 0.75 if the width decides and to 0.5 if
        // not. A dish that isn't too wide still shrinks for its height.
        float ratio = widthDecides && across < 1 ? across : MathF.Min(across, up);
        // A ratio of 1 needs no change, and 0, as from a room without extent, would make the dish
        // vanish.
        if (ratio is >= 1 or <= 0)
            return;
        dish.Transform.LocalScale *= ratio;
        // Reads the zone's bounds anew after the scaling, then moves the dish so that the zone's
        // bottom meets the room's.
        dish.Transform.Position -= new Vector3(0, zone.Bounds.Min.Y - room.Min.Y);
    }

    // ---- a try ----

    void BeginTry()
    {
        (_told, m_FailEventSent) = (null, false);
        m_SelectedAppliance!.Init(Dish);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Notices from other subjects, such as an appliance since exchanged, don't touch this try.
        if (argument is null || !ReferenceEquals(subject, m_SelectedAppliance))
            return;
        if (argument is bool isDone)
        {
            if (isDone)
                OnSuccess();
            else
                OnFail();
        }
        else if (argument is PushButtonApplianceTool.ActionEvent.Tap)
            SendEvent(Events.Tap, m_SelectedAppliance);
        else if (argument is PushButtonApplianceTool.State.Success or PushButtonApplianceTool.State.Finished)
            Tell(Events.Success);
        else if (argument is PushButtonApplianceTool.State.Fail or PushButtonApplianceTool.State.WaitingForReset)
            Tell(Events.Fail);
    }

    /// <summary>A quick appliance may be past the state before it tells of it, so two count for each end.</summary>
    void Tell(string what)
    {
        // Success followed by Finished comes here twice with the same text and sends one event.
        if (_told == what)
            return;
        _told = what;
        if (what == Events.Success && Food is { IsDestroyed: false } food)
            Moves.Cheer(food.Transform, DishPlace.MiddleOf(food.Owner).WithZ(1));
        HideApplianceSelectionButton();
        SendEvent(what, null);
    }

    protected virtual void OnSuccess() => this.StartStoppableCoroutine(HandOver());

    /// <summary>The child takes the dish out and along, or what was baked in it: then the tin stays behind.</summary>
    IEnumerator HandOver()
    {
        // Without a rack the step leaves at once.
        if (m_SelectedAppliance.Live?.Rack is { } rack)
        {
            yield return rack.BringOut();
            // If no food is found, the tin itself stays the dish and the step leaves with it.
            if (rack.HoldsFood && TakeFoodFromTin() is { } food)
                yield return rack.LiftOut(food.Owner);
        }
        Leave();
    }

    RecipeItem? TakeFoodFromTin()
    {
        // The state is tested again because BringOut takes time, in which the step may have
        // stopped playing.
        if (
            m_StepState != eStepState.PLAYING
            || Dish is not { IsDestroyed: false } tin
            || RecipeManager.Instance.FindFoodFrom(tin) is not { } food
        )
            return null;
        MeltingPicture.Hang(); // the tin's stand-in looks different
        ExecuteEndActions();
        (food.Owner.Active, food.m_ItemState) = (true, RecipeItem.eItemState.DISPLAYED);
        return food;
    }

    protected virtual void Leave() => OnNextStep();

    protected virtual void OnFail()
    {
        // Further failures in the same try must not start the countdown over.
        if (m_FailEventSent)
            return;
        (m_FailEventSent, m_ResetTimer) = (true, TimeBeforeReset);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused || m_StepState != eStepState.PLAYING)
            return; // no flash for a child who goes back
        // Fires once, in the frame that crosses zero: from 1 with frames of 0.4 it goes 0.6, 0.2,
        // -0.2. A TimeBeforeReset of 0 or less never gets here, so it starts no reset.
        if (m_ResetTimer > 0 && (m_ResetTimer -= Time.Delta) <= 0)
            StartReset();
    }

    void StartReset()
    {
        // The flash is handed Reset to run itself; without one the exchange is done at once and in
        // plain sight.
        if (Flash is { IsDestroyed: false } flash)
            flash.Play(Reset, null);
        else
            Reset();
    }

    protected override void Reset()
    {
        base.Reset();
        if (m_SelectedAppliance != null)
        {
            // The appliance is reset before BeginTry gives it the dish again through Init.
            m_SelectedAppliance.Reset();
            BeginTry();
        }
        ShowApplianceSelectionButton();
        m_FailEventSent = false;
    }

    /// <summary>It outlives this scene, and is seen in its place until the scene is gone.</summary>
    protected override void OnHideCompleted()
    {
        // Measured before the food is moved away, while the rack still stands as the child saw it.
        var seenAt = m_SelectedAppliance.Live?.Rack is { } rack ? DishPlace.SeenBounds(rack.Owner, withShadow: false) : null;
        if (Food is { IsDestroyed: false } food && _dishParent != null)
        {
            // Back under its first parent, since whatever stays under this step goes with the
            // scene.
            food.Owner.MoveUnder(_dishParent);
            if (m_StepState == eStepState.GOING_TO_PREVIOUS && food is Bowl and IGoesAlong { IsGoingAlong: true })
                RecipeManager.Instance.HandBack(food, seenAt);
        }
        if (m_StepState == eStepState.GOING_TO_PREVIOUS)
            m_SelectedAppliance.Live?.GiveDishBack();
        base.OnHideCompleted();
    }
}
