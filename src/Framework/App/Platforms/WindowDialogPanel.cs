/*
 * Builds the message window from a prefab: `Open` copies it, calls `Keep` on its owner, fills in
 * the texts and lets `Add` make the buttons. Presses and touches beside the message go straight to
 * the caller's delegates, and the panel does not close itself.
 */
using Corvel.UI;

namespace Corvel.Platforms;

/// <summary>What a `WindowDialog` shows.</summary>
public sealed class WindowDialogPanel : Component
{
    const string Template = "Prefabs/UI/SystemMessage";

    [Authored]
    CUIText? _title;

    [Authored]
    CUIText? _message;

    /// <summary>Copied for each button.</summary>
    [Authored]
    CUIButton? _button;

    [Authored]
    WidgetButton? _outside;

    /// <param name="cancelled">Called for a touch beside the message; without buttons only the game takes it away.</param>
    public static WindowDialogPanel Open(
        string title,
        string message,
        IReadOnlyCollection<NativeDialogButton> buttons,
        Action<int> pressed,
        Action? cancelled
    )
    {
        var panel = Copy(Assets.ByPath<SceneObject>(Template)!).Get<WindowDialogPanel>()!;
        panel.Owner.Keep();
        panel._title!.SetValue(title);
        panel._message!.SetValue(message);
        // The loop variable is a new one in each pass, so each press reports the index of its own
        // button and not that of the last.
        foreach (var button in buttons)
            panel.Add(button.Text!, () => pressed(button.Index));
        if (cancelled is not null && buttons.Count > 0)
            panel._outside!.Clicked.Add(cancelled);
        return panel;
    }

    void Add(string text, Action pressed)
    {
        var button = Copy(_button!, _button!.Transform.Parent);
        button.Text!.SetValue(text);
        button.Clicked.Add(pressed);
        // Comes last, when text and action are in place, and makes the copy visible even if the
        // button it came from is inactive.
        button.Owner.Active = true;
    }
}
