using Corvel.AgeGates;
using Corvel.Platforms;

namespace Corvel.Legal;

static class LegalPage
{
    /// <summary>Calls back once a grown-up has agreed, at once where nobody is asked.</summary>
    public static void AskFirst(bool useAgeGate, Action open)
    {
        if (!useAgeGate)
        {
            open();
            return;
        }
        var gate = new AgeGateBuilder();
        gate.Succeeded += open;
        gate.ShowAgeGate();
    }

    public static void Open(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address))
            CoreServices.Get<IPlatformService>()?.UriHandler.Open(address);
    }
}
