/*
 * Opens one page at a time inside the game and gives its events to whoever opened it.
 * OpenNativeWebView takes the options, suspends the enabled event systems and hands the address to
 * NativeWebViewWorker. The worker reports back by name through HandleWebViewCallback, which
 * invokes the handlers that Initialize put in CallbackHandler.Native; these call the opener's
 * callbacks in CallbackHandler.User. OnClose undoes what opening did, so the next page can be
 * opened after it.
 */
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.WebViews;

/// <summary>
/// The names serve as messages: the worker sends key.ToString() and HandleWebViewCallback parses it
/// back.
/// </summary>
public enum NativeWebViewCallbackKey
{
    Close,
    Timeout,
    PageLoad,
}

/// <summary>The way to a page inside the game. While one is open the canvases below it take no fingers.</summary>
public sealed class NativeWebViewManager : SingletonComponent<NativeWebViewManager>
{
    NativeWebViewConfiguration? _configuration;
    /// <summary>
    /// Holds just the event systems that were enabled at opening, so those disabled before stay
    /// disabled after closing.
    /// </summary>
    CUIEventSystem[] _suspended = [];
    bool _isOpen;

    public static string CallbackMethodName => nameof(HandleWebViewCallback);

    public override void Initialize()
    {
        base.Initialize();
        if (_configuration == null)
        {
            _configuration = DataAsset.Create<NativeWebViewConfiguration>();
            _configuration.Load();
        }
        var native = CallbackHandler.Native;
        // Register throws on a key that is already there, so a second Initialize needs an empty
        // table.
        native.Clear();
        native.Register(NativeWebViewCallbackKey.Close, OnClose);
        native.Register(NativeWebViewCallbackKey.Timeout, OnTimeout);
        native.Register(NativeWebViewCallbackKey.PageLoad, OnPageLoad);
    }

    /// <summary>False while another page is open: its callbacks and what it suspended are still needed.</summary>
    public bool OpenNativeWebView(string address, params NativeWebViewOption?[]? options)
    {
        // Both are asked: OpenUrlInNativeWebView opens a page without setting _isOpen, and _isOpen
        // covers the time when the worker found no template, has no page, and its Close is still
        // to come.
        if (_isOpen || NativeWebViewWorker.IsOpen)
        {
            Log.Warning("A page was not opened: there is one already.");
            return false;
        }
        var wishes = (options ?? []).Where(o => o is not null).Select(o => o!).ToArray();
        foreach (var wish in wishes)
            Apply(wish);
        Register(wishes); // last: what cannot be read leaves nothing behind
        NativeWebViewTelemetry.LogOpenURLTelemetry(address);
        // The whitelist wins when both are filled; the blacklist is then not passed on. With
        // neither, the worker keeps the lists it has.
        if (_configuration is { HasWhitelist: true })
            NativeWebViewWorker.SetupDomainWhitelist(_configuration.Whitelist);
        else if (_configuration is { HasBlacklist: true })
            NativeWebViewWorker.SetupDomainBlacklist(_configuration.Blacklist);
        _isOpen = true;
        // Collected before OpenURL, or the page's own event system would be found and disabled
        // too.
        _suspended = [.. SceneObject.FindAll<CUIEventSystem>().Where(events => events.Enabled)];
        foreach (var events in _suspended)
            events.Enabled = false;
        WidgetEvents.Selected = null; // or keys would reach it under the page
        NativeWebViewWorker.OpenURL(address); // it brings an event system of its own
        return true;
    }

    /// <summary>All callbacks or none.</summary>
    static void Register(NativeWebViewOption[] options)
    {
        // Relies on the order of NativeWebViewOptionType, where the three callbacks come first:
        // Javascript is 3, above PageLoadedCallback at 2, and is left out. Options with a null
        // callback are left out too.
        var callbacks = options
            .Where(o => o.OptionType <= NativeWebViewOptionType.PageLoadedCallback)
            .Select(o => (o.OptionType, Callback: o.OptionAs<Action>()))
            .Where(o => o.Callback is not null)
            .ToArray();
        // Checked before the loop, since adding a used key would throw with part of the callbacks
        // registered: two CloseCallback options give 1 distinct type for 2 entries.
        if (callbacks.DistinctBy(c => c.OptionType).Count() < callbacks.Length)
            throw new ArgumentException("a page tells each thing to one callback", nameof(options));
        foreach (var (type, callback) in callbacks)
            CallbackHandler.User.Register(type, callback);
    }

    static void Apply(NativeWebViewOption option)
    {
        if (option.OptionType == NativeWebViewOptionType.Javascript && option.OptionAs<string>() is { Length: > 0 } script)
            NativeWebViewWorker.SetupPageLoadJavascript(script);
        else if (option.OptionType == NativeWebViewOptionType.IsScrollable)
            NativeWebViewWorker.SetupAllowScrolling(option.OptionAs<bool>());
        else if (option.OptionType == NativeWebViewOptionType.IsZoomable)
            NativeWebViewWorker.SetupAllowZooming(option.OptionAs<bool>());
    }

    public static void NativeWebViewShowView(string address) => Instance.OpenNativeWebView(address);

    public static void OpenUrlInNativeWebView(string address) => NativeWebViewWorker.OpenURL(address);

    public static void CloseNativeWebView() => NativeWebViewWorker.CloseView();

    [Callable]
    public void CloseCurrentWebView(string message) => NativeWebViewWorker.CloseView();

    public static void SetupPageLoadJavascript(string source) => NativeWebViewWorker.SetupPageLoadJavascript(source);

    public static void SetupDomainWhitelist(string domains) => NativeWebViewWorker.SetupDomainWhitelist(domains);

    public static void SetupDomainBlacklist(string domains) => NativeWebViewWorker.SetupDomainBlacklist(domains);

    public static void SetupAllowScrolling(bool isScrollable) => NativeWebViewWorker.SetupAllowScrolling(isScrollable);

    public static void SetupAllowZooming(bool isZoomable) => NativeWebViewWorker.SetupAllowZooming(isZoomable);

    public static string GetCurrentURL() => NativeWebViewWorker.GetCurrentURL();

    // ---- what the page tells ----

    [Callable]
    public void HandleWebViewCallback(string name)
    {
        if (Enum.TryParse<NativeWebViewCallbackKey>(name, out var key))
            CallbackHandler.Native.Invoke(key);
    }

    void OnClose()
    {
        _isOpen = false;
        foreach (var events in _suspended)
            events.Live?.Enabled = true;
        _suspended = [];
        // Taken out before the clearing and called last, when the state is already that of a
        // closed page.
        var told = CallbackHandler.User.Take(NativeWebViewOptionType.CloseCallback);
        CallbackHandler.User.Clear();
        told?.Invoke(); // it may open the next page
    }

    /// <summary>
    /// The page stays open; the dialog is shown first, then the opener is told.
    /// </summary>
    static void OnTimeout()
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            MessageText = "NO_INTERNET_POPUP_MSG",
            ConfirmButtonText = DialogBuilder.ConfirmText,
            IsCloseButtonActive = false,
        };
        dialog.Confirmed += DialogBuilder.Close;
        dialog.ShowDialog();
        CallbackHandler.User.Invoke(NativeWebViewOptionType.TimeoutCallback);
    }

    static void OnPageLoad() => CallbackHandler.User.Invoke(NativeWebViewOptionType.PageLoadedCallback);
}
