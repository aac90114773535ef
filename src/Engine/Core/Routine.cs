using System.Collections;

namespace Corvel.Engine;

/// <summary>Something a routine can wait for; asked once per frame.</summary>
public interface IWaiting
{
    bool KeepWaiting { get; }
}

/// <summary>An iterator that runs a step per frame. Ends with its component and when the object becomes inactive.</summary>
public sealed class Routine : IWaiting
{
    static readonly List<Routine> running = [];

    static Routine() => Statics.OnReset(running.Clear);

    readonly Component component;
    readonly Type kind;
    readonly Stack<IEnumerator> steps = new(2);
    object? wait;
    double until;
    int since;
    bool stepping;

    Routine(Component component, IEnumerator first)
    {
        this.component = component;
        steps.Push(first);
        kind = first.GetType();
    }

    /// <summary>The iterator method that made it.</summary>
    public string Method => NameOf(kind);
    public bool IsDone { get; private set; }
    public bool HasFailed { get; private set; }
    bool IWaiting.KeepWaiting => !IsDone;

    public override string ToString() => $"{component.GetType().Name}.{Method}";

    internal static Routine? Start(Component component, IEnumerator first)
    {
        ArgumentNullException.ThrowIfNull(first);
        if (!component.Owner.ActiveInScene)
        {
            Log.Warning($"A routine was not started, because '{component.Name}' is inactive.", component);
            return null;
        }
        var routine = new Routine(component, first);
        (component.Routines ??= []).Add(routine);
        running.Add(routine);
        routine.Step();
        return routine;
    }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        component.Routines?.Remove(this);
        if (!stepping)
            Close();
    }

    /// <summary>Runs the `finally` blocks of what was cut short.</summary>
    void Close()
    {
        while (steps.TryPop(out var left))
            try
            {
                (left as IDisposable)?.Dispose();
            }
            catch (Exception e)
            {
                Log.Exception(e, component);
            }
    }

    static string NameOf(Type steps)
    {
        string type = steps.Name; // <Method>d__5, local ones <<Outer>g__Method|5_0>d
        int local = type.IndexOf("g__", StringComparison.Ordinal);
        int bar = type.IndexOf('|');
        int end = type.IndexOf('>');
        return local > 0 && bar > local ? type[(local + 3)..bar]
            : end > 1 ? type[1..end]
            : type;
    }

    void Step()
    {
        stepping = true;
        double begun = Costs.Begin();
        try
        {
            for (int guard = 0; !IsDone; guard++)
            {
                var top = steps.Peek();
                if (!top.MoveNext())
                {
                    steps.Pop();
                    if (steps.Count == 0)
                    {
                        Stop();
                        break;
                    }
                    if (guard < 1000)
                        continue;
                    Hold(null); // an endless chain of finished parts
                    break;
                }
                if (IsDone)
                    break;
                if (top.Current is IEnumerator inner)
                {
                    steps.Push(inner);
                    continue;
                }
                Hold(top.Current);
                break;
            }
        }
        catch (Exception e)
        {
            HasFailed = true;
            Log.Exception(e, component);
            Stop();
        }
        finally
        {
            stepping = false;
            Costs.End(begun, this);
        }
        if (IsDone)
            Close();
    }

    void Hold(object? value)
    {
        wait = value;
        since = Time.FrameCount;
        if (value is Wait.SecondsWait s)
            until = (s.Real ? Time.ExactRealNow : Time.ExactNow) + s.Seconds;
    }

    bool IsDue() =>
        wait switch
        {
            Wait.SecondsWait s => (s.Real ? Time.ExactRealNow : Time.ExactNow) >= until - 1e-5,
            Wait.EndOfFrameWait => false,
            IWaiting w => !w.KeepWaiting,
            _ => true,
        };

    /// <summary>Runs a step of each routine that is due. One that starts meanwhile has run its first step already.</summary>
    internal static void RunAll()
    {
        for (int i = 0, count = running.Count; i < count; i++)
        {
            var r = running[i];
            if (r.IsDone || r.stepping || r.since == Time.FrameCount)
                continue;
            try
            {
                if (!r.IsDue())
                    continue;
            }
            catch (Exception e)
            {
                Log.Exception(e, r.component);
                r.HasFailed = true;
                r.Stop();
                continue;
            }
            r.Step();
        }
        running.RemoveAll(static r => r.IsDone);
    }

    internal static void RunEndOfFrame()
    {
        for (int i = 0, count = running.Count; i < count; i++)
            if (!running[i].IsDone && !running[i].stepping && running[i].wait is Wait.EndOfFrameWait)
                running[i].Step();
    }
}
