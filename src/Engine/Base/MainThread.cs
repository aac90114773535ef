using System.Collections.Concurrent;

namespace Corvel.Engine;

/// <summary>Where other threads hand over work that only the main thread may do. It is done in the next frame.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<Action> queue = new();
    static int id = Environment.CurrentManagedThreadId;

    static MainThread() => Statics.OnReset(queue.Clear);

    public static bool IsCurrent => Environment.CurrentManagedThreadId == id;

    /// <summary>Runs the action early in the next frame, in order of posting. May be called from any thread.</summary>
    public static void Post(Action action) => queue.Enqueue(action);

    internal static void Adopt()
    {
        id = Environment.CurrentManagedThreadId;
        SynchronizationContext.SetSynchronizationContext(Context.Instance);
    }

    internal static void Run()
    {
        for (int left = queue.Count; left > 0 && queue.TryDequeue(out var action); left--) // what these post waits for the next frame
            Guarded.Call(action);
    }

    sealed class Context : SynchronizationContext
    {
        public static readonly Context Instance = new();

        public override void Post(SendOrPostCallback callback, object? state) => MainThread.Post(() => callback(state));

        public override void Send(SendOrPostCallback callback, object? state)
        {
            if (IsCurrent)
            {
                callback(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            MainThread.Post(() =>
            {
                try
                {
                    callback(state);
                }
                finally
                {
                    done.Set();
                }
            });
            done.Wait();
        }
    }
}
