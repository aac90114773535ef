/*
 * Keeps ad requests in order of arrival; Get returns null when none is waiting.
 */
namespace Corvel.Advertising;

public static class AdRequestQueue
{
    static readonly Queue<AdRequest> m_RequestQueue = new();

    public static void Add(AdRequest request) => m_RequestQueue.Enqueue(request);

    public static AdRequest? Get() => m_RequestQueue.TryDequeue(out var request) ? request : null;
}
