using Corvel.Networking;

namespace Corvel.UI.Components;

/// <summary>Shows its object only while there is internet.</summary>
public class ToggleInternet : Component
{
    protected override void OnWake()
    {
        if (CorvelInternetReachability.Present is not { } internet)
            return;
        internet.ReachabilityChanged += Show;
        Show(internet.IsInternetReachable);
    }

    protected override void OnDestroyed() => CorvelInternetReachability.Present?.ReachabilityChanged -= Show;

    void Show(bool isReachable) => Owner.Active = isReachable;
}
