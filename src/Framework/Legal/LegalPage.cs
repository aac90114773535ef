using Corvel.AgeGates;
using Corvel.WebViews;

namespace Corvel.Legal;

static class LegalPage
{
    /// <summary>Opens it once a grown-up has agreed. For a page of the game nobody is asked: nobody leaves for it.</summary>
    public static void Open(string url, bool useAgeGate, Action agreed)
    {
        void Open()
        {
            agreed();
            NativeWebViewManager.NativeWebViewShowView(url);
        }
        if (!useAgeGate || GamePages.Has(url))
        {
            Open();
            return;
        }
        var gate = new AgeGateBuilder();
        gate.Succeeded += Open;
        gate.ShowAgeGate();
    }
}
