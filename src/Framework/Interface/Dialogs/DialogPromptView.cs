/*
 * Fills a message box from the flow's parameters and passes the player's choices back through the
 * delegates in them. OnViewLoaded takes the callbacks, then sets up buttons, content and
 * navigation in that order, and may start to watch the internet; OnViewOpened, the button handlers
 * and OnViewClosed call the delegates later. Parameters are read by key through Is, Number and
 * TextOf, which turn a missing value into false, 0 or an empty text. Cancel and confirm only call
 * back, so their listeners must close the box; the close button closes it itself.
 */
using Corvel.Flow;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Networking;
using Corvel.UI.Navigation;

namespace Corvel.UI.Dialogs;

/// <summary>The message box. It does what the parameters say that a `DialogBuilder` made; closing it is left to their callbacks.</summary>
public class DialogPromptView : CUIView
{
    const int PhoneTextSize = 50;
    const float TabletSize = 6;
    const float UnreachableScale = 1.25f;

    [Authored]
    CUIButton? _backgroundButton;

    [Authored]
    CUIButton? _cancelButton;

    [Authored]
    CUIButton? _closeButton;

    [Authored]
    CUIButton? _confirmButton;

    [Authored]
    CUIText? _message;

    [Authored]
    CUIText? _title;

    [Authored]
    CUITextContent? _scrollableMessage;

    [Authored]
    WidgetRect? _buttonsContainer;

    [Authored]
    WidgetRect? _messageContainer;

    [Authored]
    WidgetRect? _scrollableMessageContainer;

    [Authored]
    WidgetRect? _titleContainer;

    [Authored]
    SceneObject? _overlay;

    [Authored]
    bool _shouldCloseOnFocusGain = true;

    Action? _cancelled;
    Action? _closed;
    Action? _confirmed;
    Action? _opened;
    Action? _closeButtonReleased;
    bool _isLocalized;

    public CUIText? MessageText => _message;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var text in (CUIText?[])[LabelOf(_cancelButton), LabelOf(_confirmButton), _message, _title])
            text.Live?.SetValue("");
    }

    static CUIText? LabelOf(CUIButton? button) => button.Live?.Text;

    static void Show(SceneObject? part, bool isShown) => part.Live?.Active = isShown;

    static void Show(Component? part, bool isShown) => part.Live?.Owner.Active = isShown;

    bool Is(string key) => GetParameter(key) is true;

    int Number(string key) => GetParameter(key) as int? ?? 0;

    string TextOf(string key) => (GetParameter(key) as string ?? "").Replace("\\n", "\n");

    // ---- what it shows ----

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        _isLocalized = Is("IS_LOCALIZED");
        _cancelled += GetParameter("CANCELLED_ACTION") as Action;
        _closed += GetParameter("CLOSED_ACTION") as Action;
        // A missing key leaves the callback as it was; a key whose value is no Action clears it.
        void Take(string key, ref Action? callback)
        {
            if (parameters?.ContainsKey(key) == true)
                callback = parameters[key] as Action;
        }
        Take("CONFIRMED_ACTION", ref _confirmed);
        Take("OPENED_ACTION", ref _opened);
        Take("CLOSE_BUTTON_RELEASED_ACTION", ref _closeButtonReleased);
        SetUpButtons();
        SetUpContent();
        // Comes after the buttons, so that added copies are there to be linked.
        NavigationLayout.InitializeIn(this);
        if (Is("IS_INTERNET_ENABLED"))
            CorvelInternetReachability.Instance.ReachabilityChanged += OnNetworkReachabilityChanged;
    }

    void SetUpButtons()
    {
        _backgroundButton.Live?.Enabled = Is("IS_BACKGROUND_BUTTON_ENABLED");
        var more = GetParameter("DYNAMIC_BUTTONS") as Dictionary<string, Action> ?? [];
        if (Is("IS_CANCEL_BUTTON_ENABLED") || Is("IS_CONFIRM_BUTTON_ENABLED") || more.Count > 0)
        {
            // Must precede the rest: AddButton copies whatever _confirmButton holds, and SetUp
            // wires label and handler by field.
            if (Is("IS_CANCEL_BUTTON_ENABLED") && Is("IS_CONFIRM_BUTTON_ENABLED"))
                ExchangeButtons();
            foreach (var (text, action) in more)
                AddButton(text, action);
            SetUp(_cancelButton, "IS_CANCEL_BUTTON_ENABLED", "NO_BUTTON", OnCancelButtonReleased);
            SetUp(_confirmButton, "IS_CONFIRM_BUTTON_ENABLED", "YES_BUTTON", OnConfirmButtonReleased);
        }
        else
            Show(_buttonsContainer, false);
        Show(_closeButton, Is("IS_CLOSE_BUTTON_ACTIVE"));
        if (_closeButton == null)
            return;
        // Removing first keeps a second load from attaching the handler twice.
        _closeButton.Released -= OnCloseButtonReleased;
        _closeButton.Released += OnCloseButtonReleased;
    }

    /// <summary>Where there is a choice, the button that invites is the one that changes nothing. Each stays on its side.</summary>
    void ExchangeButtons()
    {
        if (_cancelButton == null || _confirmButton == null)
            return;
        var (plain, inviting) = (_cancelButton, _confirmButton);
        (_cancelButton, _confirmButton) = (inviting, plain);
        (plain.Name, inviting.Name) = (inviting.Name, plain.Name);
        // With cancel at 0 and confirm at 1, the inviting button, now the cancel one, moves to 0
        // and pushes the plain one to 1, so cancel still stands first.
        inviting.Transform.SiblingIndex = plain.Transform.SiblingIndex;
    }

    void SetUp(CUIButton? button, string enabledKey, string textKey, Action<ICUIButton> onReleased)
    {
        if (button == null)
            return;
        Show(button, Is(enabledKey));
        if (!Is(enabledKey))
            return;
        if (TextOf(textKey) is { Length: > 0 } text)
            SetText(button.Text, text);
        button.Released -= onReleased;
        button.Released += onReleased;
    }

    void AddButton(string text, Action? action)
    {
        if (text.Length == 0 || action is null || _confirmButton == null)
            return;
        var made = Copy(_confirmButton!.Owner, _confirmButton.Owner.Parent?.Transform);
        made.Name = text + "Button";
        // The confirm button may be inactive, and its copy with it.
        made.Active = true;
        var button = made.Get<CUIButton>()!;
        // Only calls the action; a box that should go away needs an action that closes it.
        button.Released += _ => action();
        SetText(button.Text, text);
    }

    void SetUpContent()
    {
        string message = TextOf("MESSAGE");
        string scrolled = TextOf("SCROLLABLE_MESSAGE");
        string title = TextOf("TITLE");
        // The container follows the length, the text below follows its content: "Hi" shows both, a
        // single space shows the container without the text, and an empty message hides the
        // container.
        Show(_messageContainer, message.Length > 0);
        if (message.Length > 0)
            SetText(_message, message);
        else if (_message != null)
            _message.SetValue("");
        Show(_message, !string.IsNullOrWhiteSpace(message) || message.Length == 0); // a blank only makes room for other content
        Show(_scrollableMessageContainer, scrolled.Length > 0);
        _scrollableMessage.Live?.SetContent(_isLocalized && scrolled.Length > 0 ? CUIText.GetLocalizedText(scrolled, null) : scrolled);
        if (title.Length > 0)
            SetText(_title, title);
        else
            Show(_titleContainer, false);
        if (_messageContainer != null)
            foreach (var content in GetParameter("DYNAMIC_CONTENT") as List<Transform> ?? [])
            {
                if (content == null)
                    continue;
                // Content is visible only while the container is, so a box without a message needs
                // a blank one to show it.
                content.Owner.MoveUnder(_messageContainer.Owner, false);
                if (_style != null)
                    foreach (var part in content.GetAllInChildren<ICUIStylable<CUIStyleResource?>>())
                        part.Style = _style;
            }
        Show(_overlay, Is("IS_OVERLAY_ENABLED"));
        // A missing or unknown style name fails to parse and leaves the authored style.
        bool hasStyle = Enum.TryParse<FontStyle>(TextOf("FontStyle"), out var style);
        foreach (var text in (CUIText?[])[_message, LabelOf(_confirmButton)])
        {
            if (text == null)
                continue;
            // Runs after SetText and so wins over the phone size: with 40 here, a message first
            // set to 50 ends at 40. The title is left out.
            if (Number("MaxFontSize") is > 0 and var size)
                SetLargest(text, size);
            if (hasStyle)
                text.SetStyle(style);
        }
    }

    void SetText(CUIText? text, string value)
    {
        if (text == null)
            return;
        if (_isLocalized)
            text.SetLocalizationKey(value);
        else
            text.SetValue(value);
        // On phones a negative override, the builder's default, gives 50 and an override of 30
        // gives 30. On larger screens the override isn't read.
        if (IsPhone)
            SetLargest(text, Number("TEXT_SIZE_OVERRIDE") is >= 0 and var size ? size : PhoneTextSize);
    }

    /// <summary>
    /// A size of exactly 6 is still a phone. So is a missing service or display, since the pattern
    /// then fails to match.
    /// </summary>
    static bool IsPhone => CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { ContentPhysicalSize: > TabletSize };

    static void SetLargest(CUIText text, int size)
    {
        // Changes a copy and assigns it, so that the settings object held before keeps its size.
        var settings = text.Settings.Copy();
        settings.LargestSize = size;
        text.Settings = settings;
    }

    // ---- what happens to it ----

    void OnCancelButtonReleased(ICUIButton button) => _cancelled?.Invoke();

    void OnConfirmButtonReleased(ICUIButton button) => _confirmed?.Invoke();

    public virtual void OnCloseButtonReleased(ICUIButton button)
    {
        _closeButtonReleased?.Invoke();
        DialogBuilder.Close();
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        _opened?.Invoke();
    }

    /// <summary>Back from another screen it has had its time.</summary>
    public override void OnFocusGain()
    {
        base.OnFocusGain();
        // The box stays when the last active view is the one in FromViewKey.
        if (_shouldCloseOnFocusGain && FlowManager.Present is { } flow && flow.LastActiveViewKey != FromViewKey)
            DialogBuilder.Close();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        _closed?.Invoke();
        // Tests the same parameter as OnViewLoaded, so that the subscription made there is
        // removed; otherwise the shared instance would go on calling a closed view.
        if (Is("IS_INTERNET_ENABLED"))
            CorvelInternetReachability.Instance.ReachabilityChanged -= OnNetworkReachabilityChanged;
    }

    void OnNetworkReachabilityChanged(bool isInternetReachable)
    {
        // Starts from the parameter each time, not from the text on screen, so repeated changes
        // neither pile up the notice nor lose the message.
        string message = TextOf("MESSAGE");
        if (_isLocalized && message.Length > 0)
            message = CUIText.GetLocalizedText(message, null) ?? "";
        if (!isInternetReachable)
            message = $"{CUIText.GetLocalizedText("NO_INTERNET_POPUP_MSG", null)}\n\n{message}";
        // Already translated and joined, so it is set as a value and not as a key.
        _message.Live?.SetValue(message);
        if (_confirmButton != null && TextOf("YES_BUTTON").Length > 0)
            _confirmButton.SetInteractable(isInternetReachable);
        // The button's target is scaled if it has one, else the button itself, and it returns to 1
        // once the internet is back.
        if (_closeButton != null && Is("IS_CLOSE_BUTTON_ACTIVE"))
            (_closeButton.Target != null ? _closeButton.Target.Transform : _closeButton.Transform).LocalScale = isInternetReachable
                ? Vector3.One
                : new Vector3(UnreachableScale, UnreachableScale, 1);
    }
}
