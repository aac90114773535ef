using Corvel.Downloads.Requests;

namespace Corvel.CorvelNetwork;

/// <summary>
/// One section of the hub. `CachedAd` has it fetch what it shows, and it reports how that went; `CreateLayout` comes when the hub is
/// shown. Until then it has not woken.
/// </summary>
public abstract class MoreCorvelView : SubjectObserver
{
    public event Action<UIIcon.IconMetadata?>? ButtonTapped;
    public event Action? OnCachedAdSuccess;
    public event Action? OnCachedAdFailed;
    public event Action? ClearCache;

    /// <summary>The last picture that did not come from the device.</summary>
    public static CachedDownloadRequest? LastDownloadRequest { get; set; }
    public CorvelNetworkHubAdService.CachedAd? CachedAdvertisement { get; private set; }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Forget();
    }

    protected override void OnDiscarded() => Forget();

    protected virtual void Forget()
    {
        OnCachedAdSuccess = null;
        OnCachedAdFailed = null;
        ClearCache = null;
    }

    public virtual void CreateLayout(CorvelNetworkHubAdService.CachedAd ad) { }

    public virtual void CachedAd(CorvelNetworkHubAdService.CachedAd ad) => CachedAdvertisement = ad;

    /// <summary>Seconds before the hub may be closed.</summary>
    public virtual int CloseButtonTimer() => 0;

    public virtual bool ShouldTurnOffInGameCameras() => false;

    public virtual bool ShouldTurnOffCorvelBranding() => false;

    /// <summary>There is nothing to see behind it without a page.</summary>
    public virtual void SetDownloadButtonStatus(SceneObject button)
    {
        if (CachedAdvertisement?.App is { } app && string.IsNullOrEmpty(app.StoreKey))
            button.Active = false;
    }

    public virtual void OnButtonClicked(UIIcon.IconMetadata? icon) => ButtonTapped?.Invoke(icon);

    protected void CacheSuccess() => OnCachedAdSuccess?.Invoke();

    protected void CacheFailed() => OnCachedAdFailed?.Invoke();

    protected void NoMoreAppsToCache() => ClearCache?.Invoke();
}
