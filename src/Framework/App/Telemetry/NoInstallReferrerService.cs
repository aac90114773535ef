namespace Corvel.Analytics.GooglePlay;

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

    public void Connect(GooglePlayInstallReferrerClient client) => client.OnFeatureUnsupported();

    public void Disconnect() { }

    public string? GetReferrerDetailsJson() => null;
}
