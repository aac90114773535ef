namespace Corvel.CorvelNetwork.Utilities;

/// <summary>Tells plain objects of the pause and return of the app.</summary>
public sealed class AppEventsHelper : SingletonComponent<AppEventsHelper>
{
    public static event Action<bool>? OnApplicationPaused;

    public static void Init() => PrewarmInstance();

    protected override void OnAppPaused(bool isPaused) => OnApplicationPaused?.Invoke(isPaused);
}
