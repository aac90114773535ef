/*
 * Runs the threading step on screen. On loading it finds the skewer item, registers it at the
 * scene's anchor and joins its ThreadingController to its ThreadController; on starting it offers
 * the tray and listens to both. Their events lead to UpdateNextButtonState, which shows the next
 * button once ThreadController reports the lace full. Threaded and removed pieces are booked as
 * recipe items at once, and counted afresh when the step is left for any but the previous one.
 */
using Corvel.Gameplay.Beading;

namespace Corvel.QZB;

/// <summary>The child threads pieces from the tray onto sticks. When these are full it may go on.</summary>
public class ThreadingStepView<T> : RecipeStepView<T>
    where T : ThreadingRecipeStep
{
    public const string SKEWER_TAG = "Skewer";
    public const string THREAD_CONTROLLER_EVENT = "THREAD_CONTROLLER_EVENT";
    public const string ON_VIEW_LOADED = "ON_VIEW_LOADED";

    protected RecipeItem? m_SkewerItem;
    protected ThreadingController? m_ThreadingController;

    protected ThreadingSceneSetup? CustomSceneSetup => SceneSetup as ThreadingSceneSetup;
    ThreadController? Threads => m_ThreadingController.Live?.ThreadController;
    ScrollItemController? Scroller => m_TrayController?.TrayDataController?.m_ScrollItemController;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UnregisterDelegates();
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        m_SkewerItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(SKEWER_TAG);
        // Without a skewer there is nothing for Threads to find, and OnStepStarted passes the step
        // by.
        if (m_SkewerItem != null)
        {
            if (CustomSceneSetup?.SkewerAnchor is { } place)
                RegisterRecipeItem(m_SkewerItem, place.Transform);
            m_ThreadingController = m_SkewerItem.Get<ThreadingController>();
            // Threads reads through the controller, so this has to come before the registration
            // below.
            m_ThreadingController.Live?.ThreadController = m_SkewerItem.Get<ThreadController>();
        }
        Threads?.RegisterObserver(this);
        SendEvent(ON_VIEW_LOADED, null);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        OfferTray(static () => true);
        if (Threads is not { } threads)
        {
            Log.Error($"{Name} has nothing to thread onto.", Owner);
            PassBy();
            return;
        }
        threads.RebuildCurves();
        // m_ThreadingController cannot be null here, as Threads was found through it.
        Scroller?.RegisterObserver(m_ThreadingController!);
        RegisterDelegates();
        m_ThreadingController!.CalculateMaxThreadableObjectWidth(m_TrayController?.TrayDataController?.CurrentScrollData);
    }

    /// <summary>
    /// Each handler added here must be taken off again in UnregisterDelegates.
    /// </summary>
    protected virtual void RegisterDelegates()
    {
        var tray = m_ThreadingController!;
        tray.OnThreadableObjectCreating += UpdateNextButtonState;
        tray.OnThreadableObjectDeleting += UpdateNextButtonState;
        tray.OnThreadableObjectInserting += UpdateNextButtonState;
        tray.OnThreadingLaceIsFull += UpdateNextButtonState;
        tray.OnThreadingLaceIsNotFull += UpdateNextButtonState;
        Threads!.OnThreadableObjectAdded += OnThreadingObjectAdded;
        Threads.OnThreadableObjectRemoved += OnThreadingObjectRemoved;
        Threads.HomeOf = FindInTray;
    }

    ItemContainer? FindInTray(string id)
    {
        // Empty places are passed over, and the first container with this id wins.
        foreach (var place in Scroller.Live?.ItemContainers ?? [])
            if (place != null && place.Get<ItemContainer>() is { } container && container.ItemID == id)
                return container;
        return null;
    }

    /// <summary>
    /// May also run for a step that never started: taking off a handler that was never added does
    /// nothing. The observer from OnStepViewLoaded goes here too.
    /// </summary>
    protected virtual void UnregisterDelegates()
    {
        if (m_ThreadingController is not { IsDestroyed: false } tray)
            return;
        tray.OnThreadableObjectCreating -= UpdateNextButtonState;
        tray.OnThreadableObjectDeleting -= UpdateNextButtonState;
        tray.OnThreadableObjectInserting -= UpdateNextButtonState;
        tray.OnThreadingLaceIsFull -= UpdateNextButtonState;
        tray.OnThreadingLaceIsNotFull -= UpdateNextButtonState;
        if (Threads is not { IsDestroyed: false } threads)
            return;
        threads.UnregisterObserver(this);
        threads.OnThreadableObjectAdded -= OnThreadingObjectAdded;
        threads.OnThreadableObjectRemoved -= OnThreadingObjectRemoved;
        threads.HomeOf = null;
    }

    protected virtual void OnThreadingObjectAdded(ThreadableObject threaded)
    {
        DraggableItemContainer.m_ThreadableActive = false;
        AddItem(threaded.ItemId, 1);
        // A piece that fills the lace first cancels and hides the button; UpdateNextButtonState
        // then shows it anew while the step is playing.
        if (Threads is { ThreadingLaceIsFull: true })
        {
            m_NextButton.Live?.CancelButton();
            HideNextButton();
        }
        UpdateNextButtonState();
    }

    protected virtual void OnThreadingObjectRemoved(ThreadableObject threaded)
    {
        RemoveItem(threaded.ItemId, 1);
        UpdateNextButtonState();
    }

    protected virtual void UpdateNextButtonState()
    {
        // Outside PLAYING the button is left as it is, so an event that comes too early or too
        // late cannot change it.
        if (m_StepState != eStepState.PLAYING)
            return;
        if (Threads is { ThreadingLaceIsFull: true })
            ShowNextButton();
        else
            HideNextButton();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not ThreadController)
            return;
        // Each argument is passed on as an event, but only SlideEnded touches the button.
        SendEvent(THREAD_CONTROLLER_EVENT, argument);
        if (argument is ThreadEvents.SlideEnded)
            UpdateNextButtonState();
    }

    /// <summary>No finger moves anything on the sticks while they leave. What one still holds over them gets no place.</summary>
    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        foreach (var lace in Threads?.ThreadingLaces ?? [])
        {
            // Closing the gap changes the row, so it comes before the loop over it. It also keeps
            // the gap out of the count below.
            lace.RemoveShift();
            foreach (var piece in lace.ThreadableObjects)
                piece.DisableTouchableComponent();
        }
        // Going back leaves the booked items as they are.
        if (m_StepState != eStepState.GOING_TO_PREVIOUS)
            CountPieces();
    }

    /// <summary>One may have fallen beside the sticks, or made room for another.</summary>
    void CountPieces()
    {
        // Cleared first, or pieces already booked when they were threaded would count twice.
        // ThreadableObjectsList leaves the spacer out.
        ClearAddedItems();
        foreach (var lace in Threads?.ThreadingLaces ?? [])
        foreach (var piece in lace.ThreadableObjectsList)
            AddItem(piece.ItemId, 1);
    }
}

public class ThreadingStepView : ThreadingStepView<ThreadingRecipeStep>;
