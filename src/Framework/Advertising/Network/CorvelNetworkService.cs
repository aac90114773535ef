namespace Corvel.CorvelNetwork;

public interface ICorvelNetworkService
{
    void LoadProfile();
    void SaveUserData();
    void Initialize();
}

/// <summary>The centre of the maker's network of games. Until it has started, nothing is known of the player.</summary>
public static class CorvelNetworkService
{
    static CorvelNetworkService() => Statics.OnReset(() => UserTelemetry = null);

    public static CorvelNetworkTracking? UserTelemetry { get; set; }
    public static bool IsReady => UserTelemetry is not null;
}
