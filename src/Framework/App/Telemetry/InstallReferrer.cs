/*
 * Holds the referrer details and the service contract through which
 * GooglePlayInstallReferrerClient gets them. The client passes itself to Connect, and the service
 * reports the outcome through the client's On methods.
 */
using System.Globalization;

namespace Corvel.Analytics.GooglePlay;

public sealed class GooglePlayInstallReferrerDetails
{
    /// <summary>
    /// JsonSerializer fills these properties by name from the service's JSON and from the copy
    /// saved in Preferences, so renaming one would leave it at its default.
    /// </summary>
    public bool GooglePlayInstant { get; set; }
    public long InstallBeginTimestampSeconds { get; set; }
    public string? InstallReferrer { get; set; }
    public long ReferrerClickTimestampSeconds { get; set; }

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"\"{nameof(GooglePlayInstallReferrerDetails)}\" (GooglePlayInstant=\"{GooglePlayInstant}\" InstallBeginTimestampSeconds=\"{InstallBeginTimestampSeconds}\" InstallReferrer=\"{InstallReferrer}\" ReferrerClickTimestampSeconds=\"{ReferrerClickTimestampSeconds}\")"
        );
}

/// <summary>The shop's service that knows how the game was found.</summary>
public interface IInstallReferrerService
{
    bool IsConnected { get; }
    void Connect(GooglePlayInstallReferrerClient client);
    void Disconnect();
    string? GetReferrerDetailsJson();
}

/// <summary>Games from no shop have no referrer.</summary>
public sealed class NoInstallReferrerService : IInstallReferrerService
{
    public bool IsConnected => false;

    /// <summary>
    /// Answers before Connect returns, which ends the client's connecting state at once; no details
    /// follow.
    /// </summary>
    public void Connect(GooglePlayInstallReferrerClient client) => client.OnFeatureUnsupported();

    public void Disconnect() { }

    public string? GetReferrerDetailsJson() => null;
}
