namespace Corvel.Debugging.Dashboard.Console;

/// <summary>The log, as it is written.</summary>
public sealed class EngineConsoleTab : ConsoleTab<EngineConsoleTabEvent, EngineConsoleTabLayout>
{
    const string LineTemplate = "com.corvel.debugging.dashboard/EngineConsoleText" + Template.Extension;

    static bool s_isHandleMessageRegistered;
    static bool s_isStackTraceActive;

    public override string ContentName => "Engine Console";
    protected override string ContentPrefabUri => "616783a36303c4e818d845b9bcb08d03";
    protected override string TextPrefabUri => LineTemplate;

    protected override void ActivateConsoleListening()
    {
        base.ActivateConsoleListening();
        if (s_isHandleMessageRegistered)
            return;
        Log.Written += HandleLog;
        s_isHandleMessageRegistered = true;
    }

    protected override void DeactivateConsoleListening()
    {
        base.DeactivateConsoleListening();
        if (!s_isHandleMessageRegistered)
            return;
        Log.Written -= HandleLog;
        s_isHandleMessageRegistered = false;
    }

    protected override void ConsoleSetup(SceneObject content)
    {
        base.ConsoleSetup(content);
        if (ConsoleLayout?.StackTraceToggle is not { } toggle)
            return;
        toggle.IsOn = s_isStackTraceActive;
        toggle.Changed.Add(OnStackTraceToggle);
    }

    static void HandleLog(string logString, string stackTrace, LogLevel type)
    {
        string coloured = type switch
        {
            LogLevel.Error or LogLevel.Exception => $"<color=red>{logString}</color>",
            LogLevel.Warning => $"<color=yellow>{logString}</color>",
            _ => logString,
        };
        var entry = new EngineConsoleTabEvent(coloured, stackTrace, type, null);
        ShowStackTrace(entry);
        ConsoleEvents.Add(entry);
        CreateNewTextEntry(LineTemplate);
        DestroyExtraEvents();
    }

    static void OnStackTraceToggle(object? isOn)
    {
        s_isStackTraceActive = isOn is true;
        foreach (var entry in ConsoleEvents)
            ShowStackTrace(entry);
    }

    static void ShowStackTrace(EngineConsoleTabEvent entry) =>
        entry.Message = s_isStackTraceActive ? entry.LogString + "\n" + entry.StackTrace : entry.LogString;
}
