/*
 * Keeps the one open page and its address in static state and decides what the page shows. OpenURL
 * picks a text of the game, an offer to use the browser or a notice that the page is missing, and
 * fills a copy of the template with it. CloseView destroys the copy. Both report to
 * NativeWebViewManager through Notify.
 */
using Corvel.AgeGates;

namespace Corvel.WebViews;

/// <summary>
/// Shows a page over the game. A page of the internet is not drawn here: the game offers to open it in the browser, behind the question
/// for grown-ups.
/// </summary>
public static class NativeWebViewWorker
{
    const string Tag = "WebViews";
    const string PagePath = "Prefabs/UI/Page";

    static WebPage? s_page;
    static string s_address = "";
    static string[] s_allowed = [];
    static string[] s_refused = [];
    static bool s_isScrollable = true;

    public static bool IsOpen => s_page != null;

    public static void OpenURL(string url)
    {
        if (IsOpen)
            return;
        s_address = url;
        bool isElsewhere = !GamePages.Has(url) && IsAllowed(url);
        var (title, text) = GamePages.Find(url)
            ?? (isElsewhere ? ("", GamePages.Localized("PAGE_IN_BROWSER")) : ("", GamePages.Localized("PAGE_MISSING")));
        if (Assets.ByPath<SceneObject>(PagePath) is not { } template || EngineObject.Copy(template).Get<WebPage>() is not { } page)
        {
            Log.Error($"There is no template '{PagePath}' with a page.");
            MainThread.Post(CloseView); // who opened it still has to be told
            return;
        }
        s_page = page;
        page.Show(title, text, s_isScrollable, isElsewhere ? OpenInBrowser : null);
        MainThread.Post(() => Notify(NativeWebViewCallbackKey.PageLoad));
    }

    static void OpenInBrowser()
    {
        // Kept aside because CloseView may let the opener's callback open another page, which
        // overwrites s_address.
        string address = s_address;
        CloseView();
        var gate = new AgeGateBuilder();
        gate.Succeeded += () => Browser.Open(address);
        gate.ShowAgeGate();
    }

    static bool IsAllowed(string url)
    {
        // Relative addresses and schemes other than https end here.
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme != Uri.UriSchemeHttps)
            return false;
        // The added dot keeps to whole labels: for "a.b" the hosts "a.b" and "x.a.b" match, "xa.b"
        // does not.
        bool IsIn(string[] domains) =>
            domains.Any(d =>
                address.Host.Equals(d, StringComparison.OrdinalIgnoreCase)
                || address.Host.EndsWith("." + d, StringComparison.OrdinalIgnoreCase)
            );
        // A filled whitelist decides alone; otherwise what is not refused passes, so two empty
        // lists let through each https address.
        return s_allowed.Length > 0 ? IsIn(s_allowed) : !IsIn(s_refused);
    }

    public static void CloseView()
    {
        EngineObject.Destroy(s_page.Live?.Owner);
        // Cleared before Notify, since the close callback may open the next page and OpenURL
        // returns while IsOpen is true.
        s_page = null;
        // Scrolling is a wish for one page, so the next starts with the default; the domain lists
        // stay.
        s_isScrollable = true;
        Notify(NativeWebViewCallbackKey.Close);
    }

    static void Notify(NativeWebViewCallbackKey key) => NativeWebViewManager.Instance.HandleWebViewCallback(key.ToString());

    public static void SetupPageLoadJavascript(string source) => Zizorada.Log(Tag, "Setting Page Load Javascript Source"); // nothing here runs it

    public static void SetupDomainWhitelist(string domains) => s_allowed = domains.Split(',', StringSplitOptions.RemoveEmptyEntries);

    public static void SetupDomainBlacklist(string domains) => s_refused = domains.Split(',', StringSplitOptions.RemoveEmptyEntries);

    public static void SetupAllowScrolling(bool isScrollable) => s_isScrollable = isScrollable;

    public static void SetupAllowZooming(bool isZoomable) => Zizorada.Log(Tag, "Setting Allow Zooming"); // texts fit their page

    public static string GetCurrentURL() => IsOpen ? s_address : "";
}
