using System.Text.RegularExpressions;

namespace Corvel.Ratings;

/// <summary>Its pages go by numbers, which a service tells for the name of an app.</summary>
public sealed partial class AppleAppStore(string lookupAddress) : AppDistributionPlatform
{
    const string Tag = nameof(AppleAppStore);
    const float SecondsToOpen = 0.5f;
    static readonly List<string> s_activeAppIdentifiers = [];

    string _appIdentifier = "";
    Dictionary<string, string>? _parameters;

    [GeneratedRegex(
        """
            "trackId":(?<TrackID>\d+)
            """
    )]
    private static partial Regex TrackID { get; }

    public static bool IsProductPageOpening(string appIdentifier) => s_activeAppIdentifiers.Contains(appIdentifier);

    public override void OpenProductPage(string appIdentifier, Dictionary<string, string>? parameters)
    {
        ArgumentNullException.ThrowIfNull(appIdentifier);
        if (IsProductPageOpening(appIdentifier))
        {
            Log.Warning($"Cannot open {appIdentifier} product page due to it already opening or being open.");
            return;
        }
        Tweens.Kill(Tag);
        _appIdentifier = appIdentifier;
        s_activeAppIdentifiers.Add(appIdentifier);
        _parameters = parameters ?? [];
        _parameters["bundleId"] = appIdentifier;
        Web.Get(lookupAddress + ToQueryString(_parameters)).Completed += request => OnWebRequestCompleted((WebRequest)request);
    }

    void OnWebRequestCompleted(WebRequest request)
    {
        if (request.Succeeded && TrackID.Match(request.Text) is { Success: true } found)
        {
            Open(BaseProductPageUri + found.Groups[nameof(TrackID)].Value + ToQueryString(_parameters));
            Tweens.Call(SecondsToOpen, OnDelayCompleted, Tag, real: true);
        }
        else
            OnDelayCompleted(); // or nobody could ever ask for it again
    }

    void OnDelayCompleted()
    {
        _parameters = null;
        s_activeAppIdentifiers.Remove(_appIdentifier);
        _appIdentifier = "";
    }

    public override void TriggerRating() => _RequestReview();

    static void _RequestReview() => ShowPrompt();
}
