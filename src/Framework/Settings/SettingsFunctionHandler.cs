using Corvel.Flow;

namespace Corvel.Settings;

/// <summary>Something that the settings set off, done by whoever adds to it.</summary>
public class SettingsFunctionHandler
{
    public event Action? Actions;

    public SettingsFunctionHandler(params Action?[] actions)
    {
        foreach (var action in actions)
            Actions += action;
    }

    public void InvokeActions() => Actions?.Invoke();

    public static void TriggerFlowAction(string? action, Dictionary<string, object?>? parameters = null)
    {
        if (!string.IsNullOrEmpty(action))
            FlowManager.Present?.TriggerAction(action, parameters);
    }
}
