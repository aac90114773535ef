namespace Corvel.Engine;

/// <summary>
/// Runs the requests with a receiver: a few at once, the others in order. Whoever has finished one takes up the next by itself, which
/// spares a change of threads for each of thousands of small files.
/// </summary>
static class Transfers
{
    const int MostAtOnce = 8;

    static readonly Queue<(WebRequest, HttpClient)> waiting = [];
    static int running;

    public static void Add(WebRequest request, HttpClient client)
    {
        lock (waiting)
        {
            waiting.Enqueue((request, client));
            if (running == MostAtOnce)
                return;
            running++;
        }
        _ = Task.Run(RunAll);
    }

    /// <summary>Asks for the next body before the last one is put away, so that the host is at work meanwhile.</summary>
    static async Task RunAll()
    {
        WebRequest? last = null;
        while (TryTake(out var next))
        {
            var coming = next.Request.Fetch(next.Client);
            last?.Conclude();
            await coming.ConfigureAwait(false);
            last = next.Request;
        }
        last?.Conclude();
    }

    static bool TryTake(out (WebRequest Request, HttpClient Client) next)
    {
        lock (waiting)
        {
            while (waiting.TryDequeue(out next))
                if (next.Request.TakeUp())
                    return true;
            running--;
            return false;
        }
    }
}
