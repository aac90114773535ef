/*
 * Turns a failure reason into text in two steps: a fixed table gives the key, and the localization
 * service gives the text for it.
 */
using Corvel.Localization.Services;

namespace Corvel.Downloads.Utilities;

/// <summary>What a player is told about a failure.</summary>
public static class ErrorMessages
{
    static readonly Dictionary<FailReason, string> s_errorMessageDictionary = new()
    {
        [FailReason.None] = "ERROR_UNEXPECTED",
        [FailReason.Cancelled] = "ERROR_DOWNLOAD_CANCELLED",
        [FailReason.CannotConnectToInternet] = "ERROR_NO_INTERNET",
        [FailReason.DiskFull] = "ERROR_DISK_FULL",
        [FailReason.InvalidResponse] = "ERROR_RETRIEVE_CONTENT",
        [FailReason.TimeOut] = "ERROR_DOWNLOAD_TIMEOUT",
    };

    /// <summary>
    /// A reason without a row yields null and so takes the key of None. That row must stay, or the
    /// indexer throws.
    /// </summary>
    public static string GetErrorMessageKey(FailReason reason) =>
        s_errorMessageDictionary.GetValueOrDefault(reason) ?? s_errorMessageDictionary[FailReason.None];

    /// <summary>In the player's language; the key where there is no text.</summary>
    public static string GetDownloadFailureErrorMessage(FailReason reason)
    {
        string key = GetErrorMessageKey(reason);
        // With no service, or a null text, DiskFull comes out as ERROR_DISK_FULL.
        return CoreServices.Get<ILocalizationService>()?.GetText(key, key) ?? key;
    }
}
