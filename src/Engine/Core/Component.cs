using System.Collections;

namespace Corvel.Engine;

/// <summary>
/// A part of a scene object. Its callbacks run on the main thread; an override calls its base first.
/// Constructors see no object yet: beginnings belong into `OnWake`.
/// </summary>
public abstract class Component : EngineObject
{
    internal Callbacks Kinds;
    internal bool Woken;
    internal bool Started;
    internal bool InStarts;
    internal bool InFrames;
    internal List<Routine>? Routines;
    List<IDisposable>? belongings;
    bool enabled = true;

    /// <summary>The object that carries it.</summary>
    public SceneObject Owner
    {
        get
        {
            CheckAlive();
            return owner;
        }
    }
    internal SceneObject owner = null!;
    public Transform Transform
    {
        get
        {
            CheckAlive();
            return place;
        }
    }
    internal Transform place = null!; // the owner's, without the way over it
    public override string Name
    {
        get => owner?.Name ?? "";
        set => Owner.Name = value;
    }
    public override bool IsDoomed => IsDestroyed || Marked || owner.IsDoomed;

    /// <summary>Its own switch. The object and all above it have theirs too: see `IsActiveAndEnabled`.</summary>
    public virtual bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (Woken)
                Sync();
        }
    }

    /// <summary>Enabled, on an active object of a scene, and woken.</summary>
    public bool IsRunning { get; private set; }
    public bool IsActiveAndEnabled => !IsDestroyed && enabled && owner.ActiveInScene;

    /// <summary>The component of that type on the same object; null when there is none, as in all these searches.</summary>
    public T? Get<T>()
        where T : class => Owner.Get<T>();

    /// <summary>On the same object or below it; on inactive ones only if `inactive` is set.</summary>
    public T? GetInChildren<T>(bool inactive = false)
        where T : class => Owner.GetInChildren<T>(inactive);

    /// <summary>On the same object or above it.</summary>
    public T? GetInParents<T>(bool inactive = false)
        where T : class => Owner.GetInParents<T>(inactive);

    public List<T> GetAllInChildren<T>(bool inactive = false)
        where T : class => Owner.GetAllInChildren<T>(inactive);

    /// <summary>Once, when first active in a scene, inside the call that makes it so.</summary>
    protected internal virtual void OnWake() { }

    /// <summary>Each time that it begins to run: when it, or an object above it, is switched on.</summary>
    protected internal virtual void OnEnabled() { }

    protected internal virtual void OnDisabled() { }

    /// <summary>Once, early in the first frame that finds it enabled.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>In each frame, before tweens and clips move anything.</summary>
    protected internal virtual void OnFrame() { }

    /// <summary>After all moves, tweens and clips of the frame.</summary>
    protected internal virtual void OnLateFrame() { }

    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnAppFocus(bool hasFocus) { }

    protected internal virtual void OnAppPaused(bool isPaused) { }

    protected internal virtual void OnAppQuit() { }

    protected internal virtual void OnChildrenChanged() { }

    protected internal virtual void OnRectChanged() { }

    protected internal virtual void OnCameraDrawn() { }

    protected internal virtual void OnDebugGui() { }

    /// <summary>Once, if it ever woke. Managers may be gone already.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>In place of `OnDestroyed` when it never woke.</summary>
    protected internal virtual void OnDiscarded() { }

    /// <summary>A copy was made: take over what no authored field holds. References are not yet remapped here.</summary>
    protected internal virtual void OnCopied(Component original) { }

    /// <summary>It is disposed of when this component ends, after the last callback.</summary>
    public void DisposeAtEnd(IDisposable thing) => (belongings ??= []).Add(thing);

    /// <summary>Starts a routine: up to its first wait now, then a step per frame. None on an inactive object.</summary>
    public Routine? StartRoutine(IEnumerator steps) => Routine.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (Routines is null)
            return;
        foreach (var routine in Routines.ToArray())
            routine.Stop();
    }

    /// <summary>Calls after some seconds of scaled time, while the object stays active.</summary>
    public Routine? After(float seconds, Action call)
    {
        static IEnumerator Steps(float seconds, Action call)
        {
            yield return Wait.Seconds(seconds);
            call();
        }
        return StartRoutine(Steps(seconds, call));
    }

    internal void Wake()
    {
        if (Woken || IsDestroyed)
            return;
        Woken = true;
        double begun = Costs.Begin();
        try
        {
            OnWake();
            Costs.End(begun, this);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    /// <summary>Brings the running state in line with the switches.</summary>
    internal void Sync()
    {
        bool should = Woken && enabled && !Dying && !IsDestroyed && owner.ActiveInScene;
        if (should == IsRunning)
            return;
        IsRunning = should;
        if (this is Renderer)
            Scenes.TreeVersion++;
        try
        {
            if (should)
            {
                FrameLists.Enter(this);
                OnEnabled();
            }
            else
                OnDisabled();
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    private protected override void Remove()
    {
        End();
        owner.Forget(this);
        Gone();
    }

    /// <summary>Tells the component that it ends; the object still lists it.</summary>
    internal void End()
    {
        Dying = true;
        Sync();
        EndWoken();
    }

    internal void EndWoken()
    {
        StopAllRoutines();
        Guarded.Call(this, Woken ? static c => c.OnDestroyed() : static c => c.OnDiscarded());
        if (belongings is not null)
            foreach (var thing in belongings)
                Guarded.Call(thing, static t => t.Dispose());
        if (Kinds != 0)
            FrameLists.Dead++;
    }

    internal void SetEnabledSilently(bool value) => enabled = value;

    /// <summary>After the last callback of the whole tree: whoever still holds it must not hold its pictures too.</summary>
    internal virtual void Gone()
    {
        IsDestroyed = true;
        Dying = true;
    }
}
