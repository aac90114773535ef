/*
 * Stands between the tray and the threads. Touches on tray items become pieces that report to the
 * ThreadController, and what that controller tells comes back through OnNotify to handlers that
 * call a delegate and see to the sound. The controller is copied from a prefab in OnStart unless
 * one was set before. A drag takes the tray's own piece out of its container, while a tap threads
 * a copy and leaves the original there.
 */
using System.Collections;

namespace Corvel.Gameplay.Beading;

public delegate void ThreadingEventDelegate();
public delegate void OnScrollItemSelected(ScrollDataItem? item);

/// <summary>Makes pieces for the threads out of the things of a tray, and lets them sound.</summary>
public class ThreadingController : ItemManager
{
    public const string DefaultThreadingLacePrefabPath = "Prefabs/ThreadingLace";

    public OnScrollItemSelected? ScrollItemSelected;
    public Action<ItemContainer>? OnItemTouchDragged;
    public Action<ItemContainer>? OnItemTouchDropped;
    public Action<ItemContainer>? OnItemTouchTapped;
    public ThreadingEventDelegate? OnThreadableObjectCreating;
    public ThreadingEventDelegate? OnThreadableObjectDeleting;
    public ThreadingEventDelegate? OnThreadableObjectInserting;
    public ThreadingEventDelegate? OnThreadableObjectShifting;
    public ThreadingEventDelegate? OnThreadableObjectSlideEnding;
    public ThreadingEventDelegate? OnThreadableObjectSlideStarting;
    public ThreadingEventDelegate? OnThreadingLaceIsFull;
    public ThreadingEventDelegate? OnThreadingLaceIsNotFull;
    public SoundClip? ThreadableObjectInsertedSFX;
    public SoundClip? ThreadableObjectRemovedSFX;
    public SoundClip? ThreadableObjectSlideEndSFX;
    public List<SoundClip> ThreadableObjectShiftSFX = [];
    public List<SoundClip> ThreadableObjectSlidingSFX = [];

    /// <summary>Empty when whoever uses this brings the threads.</summary>
    public string ThreadingLacePrefabPath = DefaultThreadingLacePrefabPath;
    ThreadController? _threadController;
    StoppableCoroutine? _slidingSound;

    /// <summary>
    /// Set by the first move of a drag, so that later moves do not take the piece out again. Drop,
    /// cancel and tap clear it.
    /// </summary>
    public bool IsDragging { get; private set; }
    public ThreadController? ThreadController
    {
        get => _threadController;
        set
        {
            // The old controller is let go first, so events do not arrive from two. Setting null
            // just lets go.
            _threadController.Live?.UnregisterObserver(this);
            _threadController = value;
            value.Live?.RegisterObserver(this);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        LoadThreadController(ThreadingLacePrefabPath);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopSlidingSound();
        UnloadThreadController();
    }

    protected virtual void LoadThreadController(string path)
    {
        // A controller that was set from outside is kept, and an empty path loads nothing.
        if (path.Length == 0 || ThreadController != null)
            return;
        if (Assets.ByPath<SceneObject>(path) is not { } template)
            Log.Error("Failed to load prefab.", Owner);
        else if (Copy(template).Get<ThreadController>() is { } threads)
            ThreadController = threads;
        else
            Log.Error("Loaded prefab but failed to get ThreadControllerComponent.", Owner);
    }

    protected virtual void UnloadThreadController()
    {
        // Held in a local because the next line clears the property; that line also ends the
        // registration before the object is destroyed.
        var threads = ThreadController;
        ThreadController = null;
        Destroy(threads.Live?.Owner);
    }

    protected static M? PieceOf<M>(SceneObject? shown)
        where M : ThreadableObject => shown.Live?.GetInChildren<M>(true);

    /// <summary>
    /// Finds the widest piece in the tray: widths 2, 5 and 3 give 5. The controller itself halves
    /// and scales this for each lace, so the full width is passed on. Items that show no piece are
    /// passed over.
    /// </summary>
    public virtual void CalculateMaxThreadableObjectWidth(ScrollData? things)
    {
        float width = float.MinValue;
        foreach (var item in things?.ComponentList ?? [])
            if (PieceOf<ThreadableObject>(item.ToBeDisplayed) is { } piece)
                width = MathF.Max(width, piece.Width);
        SetMaxThreadableObjectWidth(width);
    }

    /// <summary>
    /// Does nothing while there is no controller, so the width has to be set after it has been
    /// loaded.
    /// </summary>
    protected virtual void SetMaxThreadableObjectWidth(float width) => ThreadController.Live?.SetMaxThreadableObjectWidth(width);

    // ---- the tray ----

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        base.OnItemTouchDrag(container);
        // Told on each move, even when the check below ends the method.
        OnItemTouchDragged?.Invoke(container);
        if (ThreadController is not { ThreadingLaces.Count: > 0 } threads || IsDragging)
            return;
        if (PieceOf<ThreadableObject>(container.Item) is { } piece)
        {
            // The controller listens to enabled pieces alone, so the piece needs both the
            // registration and the flag before its moves can reach a lace.
            piece.RegisterObserver(threads);
            piece.IsEnabled = true;
            // Takes the piece out of its container, so that it no longer depends on the tray.
            if (FlowManager.Instance.CurrentView is { } view)
                piece.Owner.MoveUnder(view.Owner);
        }
        IsDragging = true;
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        base.OnItemTouchDrop(container);
        OnItemTouchDropped?.Invoke(container);
        // Without a controller nobody can take the piece, so the container goes with it.
        if (ThreadController == null)
            Destroy(container.Owner);
        else
            IsDragging = false;
    }

    /// <summary>A drag that was taken from the child is over too.</summary>
    protected override void OnItemTouchCancel(ItemContainer container)
    {
        base.OnItemTouchCancel(container);
        IsDragging = false;
    }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        base.OnItemTouchTap(container);
        OnItemTouchTapped?.Invoke(container);
        if (ThreadController is { } threads && PieceOf<ThreadableObject>(container.Item) is { } piece)
        {
            // The tray keeps its own piece, so the same item can be tapped again.
            var copy = Copy(piece);
            piece.Clone(ref copy);
            // Threaded before it is registered and enabled, so nothing the copy tells meanwhile is
            // taken for a drag or a drop. With no laces the controller destroys the copy here.
            threads.AddThreadableObject(copy);
            copy.RegisterObserver(threads);
            copy.IsEnabled = true;
        }
        IsDragging = false;
    }

    protected override void OnScrollSelectItem(ScrollDataItem? item)
    {
        base.OnScrollSelectItem(item);
        ScrollItemSelected?.Invoke(item);
    }

    // ---- the threads ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // The base class may watch other subjects too; their messages end here.
        if (subject is not Beading.ThreadController)
            return;
        // The type of the argument tells a single event from a change of fullness.
        if (argument is ThreadEvents what)
            HandleThreadingLaceEvent(what);
        else if (argument is ThreadState state)
            HandleThreadState(state);
    }

    protected virtual void HandleThreadingLaceEvent(ThreadEvents what)
    {
        switch (what)
        {
            case ThreadEvents.Deleted:
                OnThreadableObjectDeletion();
                break;
            case ThreadEvents.Inserted:
                OnThreadableObjectInsertion();
                break;
            case ThreadEvents.New:
                OnThreadableObjectCreation();
                break;
            case ThreadEvents.Shifted:
                OnThreadableObjectShifted();
                break;
            case ThreadEvents.SlideStarted:
                OnThreadableObjectSlideStarted();
                break;
            case ThreadEvents.SlideEnded:
                OnThreadableObjectSlideEnded();
                break;
        }
    }

    protected virtual void HandleThreadState(ThreadState state)
    {
        if (state == ThreadState.Full)
            OnThreadingLaceFull();
        else
            OnThreadingLaceNotFull();
    }

    static void Play(SoundClip? clip) => AudioManager.Instance?.PlaySFX(clip);

    protected virtual void OnThreadableObjectCreation() => OnThreadableObjectCreating?.Invoke();

    protected virtual void OnThreadableObjectDeletion()
    {
        OnThreadableObjectDeleting?.Invoke();
        Play(ThreadableObjectRemovedSFX);
    }

    protected virtual void OnThreadableObjectInsertion()
    {
        OnThreadableObjectInserting?.Invoke();
        Play(ThreadableObjectInsertedSFX);
    }

    protected virtual void OnThreadableObjectShifted()
    {
        OnThreadableObjectShifting?.Invoke();
        // An empty list has no index to draw; with three clips the draw is from 0 to 2.
        if (ThreadableObjectShiftSFX.Count > 0)
            Play(ThreadableObjectShiftSFX[Random.Range(0, ThreadableObjectShiftSFX.Count)]);
    }

    protected virtual void OnThreadableObjectSlideStarted()
    {
        OnThreadableObjectSlideStarting?.Invoke();
        // A slide that begins during another would otherwise leave two runs of clips going, and
        // the handle of the first would be lost.
        StopSlidingSound();
        if (ThreadableObjectSlidingSFX.Count > 0)
            _slidingSound = this.StartStoppableCoroutine(PlaySlidingSound());
    }

    protected virtual void OnThreadableObjectSlideEnded()
    {
        OnThreadableObjectSlideEnding?.Invoke();
        // Stopped before the closing clip, so no further sliding clip starts on top of it.
        StopSlidingSound();
        Play(ThreadableObjectSlideEndSFX);
    }

    protected virtual void OnThreadingLaceFull() => OnThreadingLaceIsFull?.Invoke();

    protected virtual void OnThreadingLaceNotFull() => OnThreadingLaceIsNotFull?.Invoke();

    void StopSlidingSound()
    {
        _slidingSound?.Stop();
        // Cleared so that a second stop, as from OnDestroyed, finds nothing to do.
        _slidingSound = null;
    }

    /// <summary>
    /// Plays the clips once in their order, each after the length of the one before. With clips of
    /// 0.4 and 0.6 seconds the second starts after about 0.4 and the run ends after about 1.
    /// Nothing is repeated if the slide lasts longer.
    /// </summary>
    protected virtual IEnumerator PlaySlidingSound()
    {
        foreach (var clip in ThreadableObjectSlidingSFX)
        {
            if (clip == null)
                continue;
            Play(clip);
            yield return Wait.Seconds(clip.Length);
        }
        // The run has ended by itself, so its handle is dropped.
        _slidingSound = null;
    }
}
