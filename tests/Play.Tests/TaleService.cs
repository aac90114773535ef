/*
 * Provides an advertising service that shows nothing and writes down what it is asked.
 * TaleInitializer registers TaleService, which creates TaleTeller as its handler and reports
 * itself ready at once. TaleTeller then records each load and show in a static list, which
 * PromotionTests reads and empties.
 */
using Corvel.Advertising;
using Corvel.Advertising.Services;
using Corvel.Configurations;
using Corvel.CorvelNetwork;
using Corvel.Initialization;

namespace Corvel.Game.Tests.Play;

/// <summary>An invented service in place of the real one: each tale takes a moment, and nothing is seen of it.</summary>
public sealed class TaleService : AdWrapper
{
    public override bool IsAdsSDK() => false;

    protected override DynamicConfiguration GetWrapperConfiguration() => DataAsset.Create<CorvelNetworkHubConfiguration>();

    protected override void CreateInstance() => GetHandlerInstance<TaleTeller>();

    public override void Initialize()
    {
        base.Initialize();
        SetInitComplete();
    }
}

public sealed class TaleTeller : AdHandler
{
    /// <summary>"load" or "show", and the place.</summary>
    public static readonly List<string> Told = [];

    /// <summary>
    /// The list is static and would outlive a game, so it is cleared whenever the statics are
    /// reset.
    /// </summary>
    static TaleTeller() => Statics.OnReset(Told.Clear);

    protected override void LoadInterstitialAd(string? id)
    {
        Told.Add("load " + m_AdBeingProcessed.Location);
        // Success is reported within the call, so a load never keeps the game waiting.
        CacheSuccess("");
    }

    public override void CallService()
    {
        base.CallService();
        Told.Add("show " + m_AdBeingProcessed.Location);
        PauseAudio();
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDisplayed);
        // The half second leaves a time in which the promotion counts as displayed and audio is
        // paused; End undoes the pause before reporting success.
        After(0.5f, End);
    }

    void End()
    {
        UnPauseAudio();
        AdShowSuccess(AdRewardInfo.RewardResult.None);
    }
}

public sealed class TaleInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => AdWrapper.IsInitialized<TaleService>();

    protected override void InitializeModule()
    {
        AdWrapper.RegisterService<TaleService>("CROSSPROMO");
        Succeed();
    }
}
