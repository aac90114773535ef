using System.Globalization;

namespace Corvel.Debugging.Dashboard.Console;

/// <summary>
/// A list of what was heard, oldest first. It belongs to the kind of console, not to the page: closing the window loses nothing, but ends
/// the listening. With the launch switch on, the console listens from the start of the game, and whenever the window is open.
/// </summary>
public abstract class ConsoleTab<TEvent, TLayout> : ContentTab, IDisposable
    where TEvent : ConsoleTabEvent
    where TLayout : ConsoleTabLayout
{
    const int UsualLimit = 200;

    static readonly List<AssetHandle> s_handles = [];
    static int s_currentConsoleLimit = UsualLimit;
    static bool s_isConsoleListening;

    bool _isToggled;

    protected static TLayout? ConsoleLayout { get; private set; }
    protected static List<TEvent> ConsoleEvents { get; } = [];
    protected static bool ConsoleIsListening => s_isConsoleListening;
    protected abstract string TextPrefabUri { get; }

    // ---- listening ----

    public override void Load()
    {
        base.Load();
        _isToggled = GetPrewarmState();
        ConsoleLayout.Live?.ReceivesInputOnLaunchToggle.Live?.IsOn = _isToggled;
        if (_isToggled)
            ActivateConsoleListening();
        else
            DeactivateConsoleListening();
    }

    protected virtual void ActivateConsoleListening() => s_isConsoleListening = true;

    protected virtual void DeactivateConsoleListening() => s_isConsoleListening = false;

    /// <summary>The window was closed.</summary>
    public void Dispose() => DeactivateConsoleListening();

    // ---- page ----

    protected override void OnContentInstantiated(SceneObject content)
    {
        base.OnContentInstantiated(content);
        ConsoleSetup(content);
    }

    protected virtual void ConsoleSetup(SceneObject content)
    {
        ConsoleLayout = content.Get<TLayout>();
        if (ConsoleLayout is { } layout)
        {
            if (layout.ReceivesInputOnLaunchToggle is { } toggle)
            {
                toggle.IsOn = _isToggled;
                toggle.Changed.Add(OnReceiveInputOnLaunchToggle);
            }
            layout.ClearButton?.Clicked.Add(OnClearConsoleButtonFired);
            layout.ConsoleContentLimit?.Text = s_currentConsoleLimit.ToString(CultureInfo.InvariantCulture);
            layout.ConsoleContentLimit?.Ended.Add(OnConsoleContentLimitEndEdit);
        }
        DestroyAllTextUI();
        for (int i = 0; i < ConsoleEvents.Count; i++)
            CreateNewTextEntry(TextPrefabUri);
        if (!s_isConsoleListening)
            ActivateConsoleListening();
    }

    public override void UnloadElements()
    {
        base.UnloadElements();
        ConsoleLayout = null;
        foreach (var handle in s_handles)
            handle.Release();
        s_handles.Clear();
    }

    // ---- lines ----

    protected static void CreateNewTextEntry(string key)
    {
        if (ConsoleLayout is not { IsDestroyed: false, TextParent: { } parent })
            return;
        AssetHandle? handle = null;
        handle = Template.Copy(key, parent, made => OnTextInstantiated(handle!, made));
        s_handles.Add(handle);
    }

    /// <summary>Lines come in the order of their entries; one whose entry has gone meanwhile goes too.</summary>
    static void OnTextInstantiated(AssetHandle handle, SceneObject made)
    {
        made.Active = true;
        if (made.GetInChildren<WidgetText>(true) is not { } text)
            return;
        var entry = ConsoleEvents.Find(e => e is { Text: null, IsDestroyed: false });
        if (entry is null)
        {
            Release(handle);
            return;
        }
        entry.Handle = handle;
        entry.Text = text;
    }

    static void Release(AssetHandle? handle)
    {
        if (handle is null)
            return;
        handle.Release();
        s_handles.Remove(handle);
    }

    static void DestroyAllTextUI()
    {
        foreach (var entry in ConsoleEvents)
            ForgetLine(entry);
    }

    static void ForgetLine(TEvent entry)
    {
        Release(entry.Handle);
        entry.Handle = null;
        entry.Text = null;
    }

    protected static void DestroyExtraEvents()
    {
        int surplus = Math.Min(ConsoleEvents.Count, ConsoleEvents.Count - s_currentConsoleLimit);
        if (surplus <= 0)
            return;
        foreach (var entry in ConsoleEvents.Take(surplus))
        {
            entry.IsDestroyed = true;
            ForgetLine(entry);
        }
        ConsoleEvents.RemoveRange(0, surplus);
    }

    // ---- controls ----

    void OnConsoleContentLimitEndEdit(object? text)
    {
        if (!int.TryParse(text as string, NumberStyles.Any, CultureInfo.InvariantCulture, out int limit))
            return;
        s_currentConsoleLimit = limit;
        DestroyExtraEvents();
    }

    void OnClearConsoleButtonFired()
    {
        DestroyAllTextUI();
        ConsoleEvents.Clear();
    }

    void OnReceiveInputOnLaunchToggle(object? isOn)
    {
        _isToggled = isOn is true;
        UpdatePrewarmState(_isToggled);
    }
}
