namespace Corvel.Configurations.Filtering;

/// <summary>Whoever changes what filters depend on lets all evaluate them again.</summary>
public static class FilterStatusHandler
{
    static readonly List<Action> s_onFiltersReloadRequired = [];

    public static void RegisterCallback(Action callback)
    {
        s_onFiltersReloadRequired.Remove(callback);
        s_onFiltersReloadRequired.Add(callback);
    }

    public static void DeregisterCallback(Action callback) => s_onFiltersReloadRequired.Remove(callback);

    public static void UpdateFilterStatuses()
    {
        foreach (var callback in s_onFiltersReloadRequired.ToArray())
            callback();
    }
}
