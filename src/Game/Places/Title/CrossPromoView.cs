using Corvel.AgeGates;
using Corvel.Analytics;
using BuildInfo = Corvel.Configurations.BuildInfo;

namespace Corvel.CorvelNetwork;

/// <summary>
/// The title: comes out of white with its music, and the play button works at once. From some start on a drawer with other games stands
/// there too. The page leaves once, whatever leads on.
/// </summary>
public class CrossPromoView : View
{
    /// <summary>A piece of music by its key.</summary>
    [Authored]
    public sealed class AssetReferenceAudioClip : AssetKey
    {
        public AssetReferenceAudioClip() { }

        public AssetReferenceAudioClip(string key)
            : base(key) { }
    }

    public const string TimedEventName = "CrossPromo.CrossPromoScene.TimeSpent";
    const string NextAction = "NEXT_ACTION";
    const string DebugMenu = "Debug/CNWDebug";
    const int SecondLaunch = 2;

    public UIButton? UIPlayButton;
    public CUIButton? CUIPlayButton;

    [Authored]
    AssetReferenceAudioClip _music = new();

    public Renderer? m_WhiteScreenRenderer;

    float _fadeTimer;
    float _fadeDuration;
    bool _isFading;
    bool _isLeaving;
    SceneObject? _debugMenu;

    static CrossPromoDrawer? Drawer => CrossPromoDrawer.Present;

    public static bool ShouldSkipLandingPage() =>
        Drawer is { } drawer
        && (drawer.Configuration is { SkipLandingPage: true } || drawer.ShouldSkipLocation(CrossPromoConfiguration.DefaultLocation));

    public static float GetFadeDuration() => Drawer?.Configuration?.CrossPromoSceneFadeInTime ?? 0;

    protected override void OnWake()
    {
        base.OnWake();
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.EntryPoint, "LandingPage");
        if (SaveManager.Instance.Load(CrossPromoDrawer.LaunchCountKey, 0) == SecondLaunch)
            CorvelTelemetry.LogEvent("LandingPageSession2");
        Drawer?.ReadAhead(CrossPromoConfiguration.DefaultLocation);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        UIPlayButton.Live?.ButtonFiredResponse += OnUIButtonFired;
        CUIPlayButton.Live?.Released += OnCUIButtonFired;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Unwire();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CrossPromoDrawer.ConfigurationUpdated -= OnConfigurationUpdated;
    }

    void Unwire()
    {
        UIPlayButton.Live?.ButtonFiredResponse -= OnUIButtonFired;
        CUIPlayButton.Live?.Released -= OnCUIButtonFired;
    }

    // ---- it comes ----

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        if (ShouldSkipLandingPage())
            return;
        if (BuildInfo.IsDevelopmentBuild && Assets.ByPath<SceneObject>(DebugMenu) is { } menu)
            _debugMenu = Copy(menu, Transform);
        if (_music is { IsValid: true, IsLoaded: false })
            LoadMusic();
        else
            Begin();
    }

    void LoadMusic()
    {
        try
        {
            _music.Load<SoundClip>().Completed += loading => OnMusicLoaded(loading.Error);
        }
        catch (InvalidOperationException e)
        {
            OnMusicLoaded(e.Message); // nothing can be loaded by key yet
        }
    }

    void OnMusicLoaded(string? error)
    {
        if (IsDestroyed || State == ViewStateId.Closed)
            return;
        if (!_music.IsLoaded)
            Log.Warning($"The title stays without music: {error}", this);
        Begin();
    }

    void Begin()
    {
        (_isFading, _fadeDuration) = (true, GetFadeDuration()); // a drawer with nothing to show is gone at once
        CorvelTelemetry.StartTimedEvent(TimedEventName);
        CorvelTelemetry.LogEvent("CrossPromo.CrossPromoScene.Impressions");
        if (CrossPromoDrawer.IsReady)
            EnableDrawer();
        else
            CrossPromoDrawer.ConfigurationUpdated += OnConfigurationUpdated;
        if (_music.Asset is not SoundClip music || AudioManager.Instance is not { } audio)
            return;
        audio.SetMusicAsLooping(true);
        audio.PlayMusic(music, crossFade: true, volume: 1);
    }

    void OnConfigurationUpdated(CrossPromoConfiguration configuration)
    {
        CrossPromoDrawer.ConfigurationUpdated -= OnConfigurationUpdated;
        EnableDrawer();
    }

    void EnableDrawer()
    {
        if (!_isLeaving)
            Drawer?.Enable(CrossPromoConfiguration.DefaultLocation);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        if (ShouldSkipLandingPage())
            LeaveOnce();
    }

    protected override void OnFrame()
    {
        if (!_isFading || m_WhiteScreenRenderer?.OwnMaterial is not { } white)
            return;
        _fadeTimer += Time.Delta;
        _isFading = _fadeTimer < _fadeDuration;
        white.Color = white.Color with { A = _isFading ? 1 - _fadeTimer / _fadeDuration : 0 };
        m_WhiteScreenRenderer.Enabled = _isFading;
    }

    // ---- it goes ----

    protected virtual void OnCUIButtonFired(ICUIButton button)
    {
        CUIPlayButton!.Interactable = false;
        LeaveOnce();
    }

    protected virtual void OnUIButtonFired()
    {
        UIPlayButton!.SetEnabled(false);
        LeaveOnce();
    }

    /// <summary>A question over the page waits for its answer.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (!isPaused || _isLeaving || State != ViewStateId.Opened)
            return;
        bool isInStore = CorvelNetworkService.Distributor is { StoreViewActive: true };
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.CloseReason, isInStore ? "PromptOpen" : "CloseApp");
        UIPlayButton.Live?.SetEnabled(false);
        CUIPlayButton.Live?.Interactable = false;
        LeaveOnce();
    }

    void LeaveOnce()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        Unwire();
        TriggerLandingPageNextAction();
    }

    public virtual void TriggerLandingPageNextAction()
    {
        CrossPromoDrawer.ConfigurationUpdated -= OnConfigurationUpdated;
        Drawer?.Disable();
        TriggerFlowAction();
    }

    public virtual void TriggerFlowAction() => FlowManager.Present?.TriggerAction(NextAction);

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        CorvelTelemetry.EndTimedEvent(TimedEventName);
        DrawerUserActivity.CloseCNLandingPage();
        AgeGateTelemetry.ClearAgeGateTelemetry();
        Drawer?.Disable();
        if (_music.IsLoaded)
        {
            AudioManager.Instance?.StopMusic(fadeOut: true);
            _music.Release();
        }
        Destroy(_debugMenu);
    }
}
