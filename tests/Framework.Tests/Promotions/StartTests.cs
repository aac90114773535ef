/*
 * Takes the start of promotions through two launches. One runs the shipped documents and follows
 * the chain from the test group to the network hub and its button; the other puts a service that
 * throws ahead of one that works. The helpers under test are static, so both tests open a
 * disposable host first and then read the outcome through static members.
 */
using Corvel.ABTesting;
using Corvel.Advertisements.Telemetry;
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.CorvelNetwork;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Framework.Tests.Services;

namespace Corvel.Framework.Tests.Promotions;

public sealed class StartTests
{
    [Fact]
    public void The_shipped_documents_start_promotions_without_a_server()
    {
        using var launch = new Launch();
        launch.Run();
        Assert.True(ABTest.IsInitialized && ABTest.Configuration is { IsUserEligible: true, InitialDataServerRequestReceived: true });
        Assert.Equal(6, CorvelNetworkCreativesConfiguration.AppNames.Count);
        Assert.Equal(1, PlayTimeTrackerEvents.PlayTimeTracking!.SessionsCurrentInstall);
        Assert.True(AdvertisementHelper.Initialized);
        Assert.False(AdvertisementHelper.AreAdvertisementsEnabled); // there is nothing to promote yet

        Assert.True(CorvelNetworkService.IsReady && AdWrapper.IsInitialized<CorvelNetworkHubWrapper>());
        // The button may come up after Run has returned, so the host is waited on; a wait that
        // does not succeed fails the assertion.
        Assert.True(launch.Host.Until(() => CorvelNetworkHubButtonManager.Initialized)); // the last in the chain
        // The answer is a set of flags whose text names those that are set, so one reason more or
        // fewer fails the comparison.
        Assert.Equal(
            "FIRST_LAUNCH_CHECK_FAILED, SHOW_MINUTES_BEFORE_FIRST_AD_FAILED, FREQUENCY_CHECK_FAILED, SESSION_PLAY_TIME_BEFORE_FIRST_AD_FAILED",
            AdvertisementHelper.GetAdWrapper<CorvelNetworkHubWrapper>()!.CanShowInterstitial("MainMenu", "", 1, false).ToString()
        );
        Assert.False(AdvertisementHelper.CanShowAdvertisement("Activity", true)); // never while cooking
    }

    /// <summary>Who hears that all are ready may load the document again.</summary>
    [Fact]
    public void A_service_that_cannot_start_holds_up_no_other()
    {
        using var stage = new PromotionStage();
        stage.Host.Expect("no stories today");
        AdvertisementHelper.AdvertisementsReady += AdvertisementHelper.UpdateConfiguration;
        AdvertisementHelper.Initialize();
        // At place 0 the failing name comes before the working one; behind it, the failure could
        // hold up nobody.
        AdvertisementHelper.Configuration.AdServices.Insert(0, "NONE");
        AdWrapper.RegisterService<NoStories>("NONE");
        AdWrapper.RegisterService<StoryService>(StoryService.Key);
        Assert.True(AdvertisementHelper.GetAdServiceFromName(StoryService.Key)!.Advertisement.Initialized);
    }

    sealed class NoStories : StoryService
    {
        /// <summary>
        /// The ordinary start runs through before the exception, whose text is the one announced to
        /// the host.
        /// </summary>
        public override void Initialize()
        {
            base.Initialize();
            throw new InvalidOperationException("no stories today");
        }
    }
}
