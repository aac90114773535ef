/*
 * Builds the hub's sections for an ad and tells its listeners when they are ready. Cache clears
 * the old sections, copies a template for each section name, then asks the views for their
 * pictures; CacheSucceeded counts the answers and raises OnAdCacheSucceeded at the last one, while
 * CacheFailed ends the attempt. After success Show may be called with the same ad. IsCached wants
 * a full count and a view that holds a layout of the same name, so with no views 0 == 0 is not
 * enough.
 */
using Corvel.Cameras;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Networking;
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>
/// The hub's screen, over everything else. First it makes its sections and waits until all have their pictures; then it can be shown,
/// and closes in one way only, whoever closes it: `OnClosePressed`.
/// </summary>
public partial class CorvelNetworkHubMoreCorvel : Component
{
    public const string HubCameraName = "HubCamera";
    /// <summary>
    /// Formatting fills in the section and leaves two places open: "Banner" gives
    /// "Prefabs/Layouts/{0}/{1}/Banner", which goes to HubTemplates.Find.
    /// </summary>
    const string SectionPath = "Prefabs/Layouts/{{0}}/{{1}}/{0}";

    [Authored]
    SceneObject? m_LayoutContainer;

    [Authored]
    WidgetEvents? m_EventSystem;

    [Authored]
    WidgetGroup? m_CanvasGroup;

    [Authored]
    SceneObject? m_CloseButton;

    [Authored]
    UIImageAlpha? m_CloseButtonImageAlpha;

    [Authored]
    Camera? m_Camera;

    [Authored]
    UIMoreCorvelHeader? m_UIMoreCorvelHeader;

    [Authored]
    CUIImage? m_BlurbHeader;

    [Authored]
    UILocalizedAdText? m_UILocalizedAdText;

    /// <summary>Lies over it while it takes no touches: a gate is in front.</summary>
    [Authored]
    WidgetGraphic? _veil;

    readonly List<MoreCorvelView> _cacheViews = [];
    CorvelNetworkHubAdService.CachedAd? _cachedAd;
    int _cacheCompleted;
    /// <summary>
    /// True if this instance did the registering; OnDestroyed leaves alone a camera that was there
    /// under the name before.
    /// </summary>
    bool _isCameraRegistered;

    public event Action? OnAdDismissed;
    public event Action? OnAdDisplayed;
    public event Action? OnAdCacheSucceeded;
    public event Action? OnAdCacheFailed;
    public event Action<UIIcon.IconMetadata?>? OnDownloadTapped;

    public Camera? HubCamera => m_Camera.Live;

    protected override void OnWake()
    {
        Owner.Keep();
        Owner.Active = false;
        CorvelInternetReachability.Instance.ReachabilityChanged += InternetStatusChange;
        if (HubCamera is { } camera && !CameraManager.Instance.RegisteredKeys.Contains(HubCameraName))
        {
            CameraManager.Instance.RegisterCamera(HubCameraName, camera, false);
            _isCameraRegistered = true;
        }
        Display?.AspectRatioChanged += OnAspectRatioChanged;
    }

    static IDisplay? Display => CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>();

    protected override void OnDestroyed()
    {
        // Before the timers are disposed, because it stops them.
        GiveBack();
        _closeButtonTimer.Dispose();
        _skipTimeTracker.Dispose();
        CorvelInternetReachability.Present?.ReachabilityChanged -= InternetStatusChange;
        Display?.AspectRatioChanged -= OnAspectRatioChanged;
        if (_isCameraRegistered)
            CameraManager.Present?.UnregisterCamera(HubCameraName);
        ForgetViews();
    }

    // ---- sections ----

    public void Cache(CorvelNetworkHubAdService.CachedAd ad)
    {
        _cachedAd = ad;
        CleanUpViews();
        foreach (string section in ad.Layout?.Sections ?? [])
        {
            if (HubTemplates.Find<MoreCorvelView>(string.Format(SectionPath, section)) is not { } template)
            {
                Log.Error($"The hub has no section '{section}'.", this);
                // One missing section fails the whole ad; the copies made so far go with the next
                // CleanUpViews.
                CacheFailed();
                return;
            }
            Add(Copy(template, m_LayoutContainer.Live?.Transform));
        }
        foreach (var image in GetAllInChildren<WidgetImage>(true))
            image.Texture?.ReadAhead();
        // Asked after the views have been added, since CacheSucceeded compares with their number:
        // asked one by one while adding, the first of three would be 1 of 1 and report success too
        // early. The loop runs over a copy, because a handler may start another Cache and change
        // the list.
        foreach (var view in _cacheViews.ToArray()) // a picture that is there already reports at once
            view.CachedAd(ad);
    }

    void Add(MoreCorvelView view)
    {
        view.ButtonTapped += DownloadTapped;
        view.OnCachedAdSuccess += CacheSucceeded;
        view.OnCachedAdFailed += CacheFailed;
        view.ClearCache += OnAppsRanOut;
        _cacheViews.Add(view);
    }

    void ForgetViews()
    {
        foreach (var view in _cacheViews)
        {
            view.ButtonTapped -= DownloadTapped;
            view.OnCachedAdSuccess -= CacheSucceeded;
            view.OnCachedAdFailed -= CacheFailed;
            view.ClearCache -= OnAppsRanOut;
        }
        _cacheViews.Clear();
    }

    void CleanUpViews()
    {
        // The handlers come off first, so that a late answer from an old view cannot count for the
        // next ad.
        ForgetViews();
        _cacheCompleted = 0;
        if (m_LayoutContainer == null)
            return;
        // Whatever lies in the container goes, and the loop takes a copy because destroying may
        // change the list.
        foreach (var section in m_LayoutContainer.Children.ToArray())
            Destroy(section);
    }

    void DownloadTapped(UIIcon.IconMetadata? icon) => OnDownloadTapped?.Invoke(icon);

    void CacheSucceeded()
    {
        if (++_cacheCompleted == _cacheViews.Count)
            OnAdCacheSucceeded?.Invoke();
    }

    void CacheFailed()
    {
        _cachedAd = null;
        OnAdCacheFailed?.Invoke();
    }

    /// <summary>Ends the attempt at once, so that nobody waits for it.</summary>
    void OnAppsRanOut()
    {
        // An open hub is closed, which raises OnAdDismissed; during preparation OnAdCacheFailed
        // goes out instead.
        if (_isShown)
            OnClosePressed();
        else
            CacheFailed();
    }

    /// <summary>All sections have their pictures.</summary>
    public bool IsCached(CorvelNetworkHubAdService.CachedAd ad) =>
        _cacheCompleted == _cacheViews.Count
        && ad.Layout is { } layout
        && _cacheViews.Exists(view => view.CachedAdvertisement?.Layout?.Name == layout.Name);
}
