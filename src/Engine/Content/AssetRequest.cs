namespace Corvel.Engine;

/// <summary>
/// One thing that a provider is asked for. The provider completes the request inside the call or later, on the main thread.
/// </summary>
public sealed class AssetRequest(AssetLocation location) : Operation<object>
{
    public AssetLocation Location => location;

    public void Complete(object? result, bool success, Exception? error = null)
    {
        if (success && result is not null)
            Finish(result);
        else
        {
            Given = result;
            Fail(error?.Message ?? $"'{location.Path}' could not be provided.");
        }
    }

    /// <summary>Handed back at the release, also after a failure.</summary>
    internal object? Given
    {
        get => field ?? Result;
        private set;
    }
}
