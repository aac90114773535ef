namespace Corvel.Engine;

/// <summary>
/// Other threads, for what a later frame waits for. Only real sound keeps the frames to real time: without it they may run far
/// ahead of the threads. There the work ends before the next frame, so that it takes equally many on every machine.
/// </summary>
static class Workers
{
    public static Task<T> Run<T>(Func<T> work) => Settle(Task.Run(work));

    public static Task Run(Action work) => Settle(Task.Run(work));

    static TTask Settle<TTask>(TTask work)
        where TTask : Task
    {
        if (Sound.IsCountedByFrames)
            try
            {
                work.Wait();
            }
            catch (AggregateException) { } // whoever asks for the result hears of it
        return work;
    }
}
