/*
 * Collects title, message and buttons and shows them in a `WindowDialogPanel`. `Show` hands the
 * present state to a new panel, so later changes are seen only after another `Show`. A press comes
 * back through `OnButtonPressed` with the button's index.
 */
using Corvel.Localization.Services;

namespace Corvel.Platforms;

/// <summary>A message above everything, for the time when the game's own dialogs are not there yet.</summary>
public sealed class WindowDialog : INativeDialog
{
    /// <summary>
    /// Sorted by index, so buttons added as 2, 0, 1 are shown as 0, 1, 2; a second button with the
    /// same index replaces the first.
    /// </summary>
    readonly SortedDictionary<int, NativeDialogButton> _buttons = [];
    WindowDialogPanel? _panel;

    public bool IsCancellable { get; set; } = true;
    public bool IsLocalized { get; set; }
    public string Message { get; set; } = "";
    public string Title { get; set; } = "";
    public bool IsShown => _panel != null;

    public void AddButton(NativeDialogButton button) =>
        _buttons[(button ?? throw new ArgumentNullException(nameof(button))).Index] = button;

    public void OnButtonPressed(int index)
    {
        if (_buttons.TryGetValue(index, out var button))
            button.Action?.Invoke();
    }

    public void Show()
    {
        // Without this an earlier panel would stay on the screen with nothing left here to destroy
        // it.
        Hide();
        var texts = IsLocalized ? CoreServices.Get<ILocalizationService>() : null;
        // A text is its own key and its own default, so one without a translation is shown as
        // written.
        _panel = WindowDialogPanel.Open(
            texts?.GetText(Title, Title) ?? Title,
            texts?.GetText(Message, Message) ?? Message,
            [.. _buttons.Values.Where(b => b.Text is not null)],
            OnButtonPressed,
            IsCancellable ? Hide : null
        );
    }

    public void Hide()
    {
        EngineObject.Destroy(_panel.Live?.Owner);
        _panel = null;
    }
}
