/*
 * Outcome of a pack's retrieval; NoError comes first, so a request still running reports it too.
 */
namespace Corvel.AssetDelivery.Workers;

public enum AssetPackError
{
    NoError,
    PackUnavailable,
    NetworkError,
    InsufficientStorage,
    TimedOut,
}
