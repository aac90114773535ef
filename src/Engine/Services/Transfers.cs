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

    static async Task RunAll()
    {
        while (TryTake(out var next))
            await next.Request.Run(next.Client).ConfigureAwait(false);
    }

    static bool TryTake(out (WebRequest Request, HttpClient Client) next)
    {
        lock (waiting)
        {
            if (waiting.TryDequeue(out next))
                return true;
            running--;
            return false;
        }
    }
}
