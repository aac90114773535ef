using Corvel.AgeGates;
using Corvel.WebViews;

namespace Corvel.Legal;

static class LegalPage
{
    /// <summary>Opens it, where it is asked for only once a grown-up has agreed.</summary>
    public static void Open(string url, bool useAgeGate, Action agreed, bool useWebView = true)
    {
        void Open()
        {
            agreed();
            if (useWebView)
                NativeWebViewManager.NativeWebViewShowView(url);
            else
                Browser.Open(url);
        }
        if (!useAgeGate)
        {
            Open();
            return;
        }
        var gate = new AgeGateBuilder { ShowLeavingAgeGate = !GamePages.Has(url) };
        gate.Succeeded += Open;
        gate.ShowAgeGate();
    }
}
