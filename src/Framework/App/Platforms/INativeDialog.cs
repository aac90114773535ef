/*
 * Describes a dialog that is filled through setters and AddButton before it is shown, with each
 * button carrying its own action.
 */
namespace Corvel.Platforms;

public sealed class NativeDialogButton(int index, string? text, Action? action)
{
    public int Index { get; set; } = index;
    public string? Text { get; set; } = text;
    public Action? Action { get; set; } = action;
}

public interface INativeDialog
{
    bool IsCancellable { set; }
    bool IsLocalized { set; }
    string Message { set; }
    string Title { set; }
    void AddButton(NativeDialogButton button);
    void Hide();
    void Show();
}
