namespace Corvel.Serialization.IO;

/// <summary>What reading and writing a file have in common.</summary>
static class FileOperation
{
    /// <summary>Handlers run where the operation was started, but never inside that call.</summary>
    const ConfigureAwaitOptions Later = ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.ForceYielding;

    public static async Task Finish(Task work, Action completed, CancellationToken cancellationToken)
    {
        try
        {
            await work.ConfigureAwait(Later);
            cancellationToken.ThrowIfCancellationRequested();
            completed();
        }
        catch (Exception e) when (e.GetBaseException() is OperationCanceledException)
        {
            // whoever cancelled knows, and may be gone
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
