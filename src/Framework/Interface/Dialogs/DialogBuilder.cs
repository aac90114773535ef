/*
 * Collects the texts, switches and callbacks of one message box and hands them to the flow as a
 * dictionary of named parameters. A caller sets the properties, adds listeners, buttons and
 * content, then calls ShowDialog, which builds the dictionary and triggers FlowAction with it. The
 * view that receives it reads the values by key and calls back through the stored delegates, so
 * the keys are a contract between both sides. Confirming or cancelling closes nothing here: a
 * listener has to call Close.
 */
using Corvel.Flow;

namespace Corvel.UI.Dialogs;

/// <summary>What a message box says and offers. It is shown by the flow, over the present screen, and may be dropped after that.</summary>
public class DialogBuilder
{
    public const string DialogPromptAction = "GO_TO_DIALOG_PROMPT";
    public const string CloseAction = "CLOSE";
    public const string ConfirmText = "CONFIRM_BUTTON_MSG";
    public const string CancelText = "CANCEL_BUTTON_MSG";

    readonly Dictionary<string, Action> _dynamicButtons = [];
    readonly List<Transform> _dynamicContent = [];

    public event Action? Cancelled;
    public event Action? Closed;
    public event Action? Confirmed;
    public event Action? Opened;
    public event Action? CloseButtonReleased;

    public DataAsset? Style { get; set; }
    public bool IsBackgroundButtonEnabled { get; set; } = true;
    public bool IsOverlayEnabled { get; set; } = true;

    /// <summary>All texts are keys of the language document.</summary>
    public bool IsLocalized { get; set; }
    public string? CancelButtonText { get; set; }
    public string? ConfirmButtonText { get; set; }
    public string? FlowAction { get; set; } = DialogPromptAction;
    public string? MessageText { get; set; }
    public string? ScrollMessageText { get; set; }
    public string? TitleText { get; set; }
    /// <summary>
    /// A negative size means no override; the view takes 0 and above as given.
    /// </summary>
    public int TextSizeOverride { get; set; } = -1;

    /// <summary>Written last: they replace what the builder says.</summary>
    public Dictionary<string, object?> FlowParameters { get; } = new(StringComparer.OrdinalIgnoreCase);
    public string ContentFontStyle { get; set; } = "";
    /// <summary>
    /// Has effect only above 0, so the default leaves the size alone.
    /// </summary>
    public int MaxTextSize { get; set; }
    public bool IsCloseButtonActive { get; set; } = true;

    /// <summary>Tells when the internet goes, and keeps from confirming without it.</summary>
    public bool IsInternetEnabled { get; set; }

    public void AddButton(string? text, Action? action)
    {
        // The text serves as the key, so of two buttons with one text the first stays and the
        // second is dropped without notice.
        if (!string.IsNullOrEmpty(text) && action is not null)
            _dynamicButtons.TryAdd(text, action);
    }

    public void AddContent(Transform? content)
    {
        if (content != null)
            _dynamicContent.Add(content);
    }

    /// <summary>The callbacks also reach who listens only after the dialog was shown.</summary>
    public Dictionary<string, object?> CreateFlowParameters()
    {
        // Values are read now, but the lambdas read the events when called. A listener added to
        // Confirmed after this is therefore still called, yet it can't bring up a confirm button:
        // with no text either, IS_CONFIRM_BUTTON_ENABLED was already false. The buttons and
        // content go in as the builder's own collections, not as copies.
        Dictionary<string, object?> all = new()
        {
            ["STYLE"] = Style,
            ["DYNAMIC_BUTTONS"] = _dynamicButtons,
            ["DYNAMIC_CONTENT"] = _dynamicContent,
            ["IS_BACKGROUND_BUTTON_ENABLED"] = IsBackgroundButtonEnabled,
            ["IS_OVERLAY_ENABLED"] = IsOverlayEnabled,
            ["IS_LOCALIZED"] = IsLocalized,
            ["IS_CLOSE_BUTTON_ACTIVE"] = IsCloseButtonActive,
            ["IS_INTERNET_ENABLED"] = IsInternetEnabled,
            ["IS_CONFIRM_BUTTON_ENABLED"] = Confirmed is not null || !string.IsNullOrEmpty(ConfirmButtonText),
            ["IS_CANCEL_BUTTON_ENABLED"] = Cancelled is not null || !string.IsNullOrEmpty(CancelButtonText),
            ["CANCELLED_ACTION"] = () => Cancelled?.Invoke(),
            ["CLOSED_ACTION"] = () => Closed?.Invoke(),
            ["CONFIRMED_ACTION"] = () => Confirmed?.Invoke(),
            ["OPENED_ACTION"] = () => Opened?.Invoke(),
            ["CLOSE_BUTTON_RELEASED_ACTION"] = () => CloseButtonReleased?.Invoke(),
            ["NO_BUTTON"] = CancelButtonText,
            ["YES_BUTTON"] = ConfirmButtonText,
            ["MESSAGE"] = MessageText,
            ["SCROLLABLE_MESSAGE"] = ScrollMessageText,
            ["TITLE"] = TitleText,
            ["TEXT_SIZE_OVERRIDE"] = TextSizeOverride,
            ["MaxFontSize"] = MaxTextSize,
            ["FontStyle"] = ContentFontStyle,
        };
        foreach (var (key, value) in FlowParameters)
            all[key] = value;
        return all;
    }

    public void ShowDialog()
    {
        // An empty FlowAction shows nothing and reports nothing.
        if (!string.IsNullOrEmpty(FlowAction))
            Trigger(FlowAction, CreateFlowParameters());
    }

    /// <summary>
    /// Names no box: the present flow decides what CLOSE ends.
    /// </summary>
    public static void Close() => Trigger(CloseAction);

    static void Trigger(string action, Dictionary<string, object?>? parameters = null) =>
        FlowManager.Present?.TriggerAction(action, parameters);
}
