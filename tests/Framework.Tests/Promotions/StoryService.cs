/*
 * Plays an ad service whose outcomes a test chooses in advance. StoryService plugs into the
 * wrapper's start and rules and names Teller as its handler. Teller asks the static Loading and
 * Showing functions how the current entry ends, then reports through the handler's own callbacks,
 * at once or after Length. These settings are shared by all handlers, and a reset puts them back.
 */
using Corvel.Advertising;
using Corvel.Advertising.Services;
using Corvel.Configurations;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>An invented service that tells stories. The test says how each one goes.</summary>
public class StoryService : AdWrapper
{
    public const string Key = "STORIES";

    public sealed class Document : AdWrapperConfiguration
    {
        public override string Key => "Stories";
    }

    /// <summary>
    /// Joined by OR to what the base rules answer: the default of zero adds nothing, and a set bit
    /// can add a reason but not take one away.
    /// </summary>
    public eShowInterstitialResult OwnReason;
    public bool SellsForOthers;
    public bool? IsLoaded = false;

    public override bool IsAdsSDK() => SellsForOthers;

    public override bool? IsInterstitialLoaded(AdConfig.AdEntry entry) => IsLoaded;

    public override bool? IsRewardAdLoaded(AdConfig.AdEntry entry) => IsLoaded;

    protected override DynamicConfiguration GetWrapperConfiguration() => DataAsset.Create<Document>();

    protected override void CreateInstance() => GetHandlerInstance<Teller>();

    public override void Initialize()
    {
        base.Initialize();
        // Stops if the base start did not succeed, or if this ran before, so an instance reports
        // completion from here at most once.
        if (!Initialized || m_IsAdFeaturesIntialized)
            return;
        m_IsAdFeaturesIntialized = true;
        SetInitComplete();
    }

    protected override eShowInterstitialResult ServiceRules(eShowInterstitialResult previous, string location, bool ignoreTimer) =>
        base.ServiceRules(previous, location, ignoreTimer) | OwnReason;

    /// <summary>A reinstallation, as the service sees it.</summary>
    public void MakeFirstLaunch(bool isFirst) => m_IsFirstLaunch = isFirst;

    public void ForgetTimes() => m_LocationTimer.Clear();
}

/// <summary>
/// Loading and showing read these differently. A load succeeds on Good alone, stays unanswered on
/// Silent and throws on Throws; Fails, FailsOnScreen and AnswersTwice all count there as a failed
/// load.
/// </summary>
public enum Ending
{
    Good,
    Fails,
    FailsOnScreen,
    Silent,
    Throws,
    AnswersTwice,
}

/// <summary>Tells one story: loads it, shows it, and reports as a real service would.</summary>
public sealed class Teller : AdHandler
{
    public static Func<AdConfig.AdEntry, Ending> Loading = _ => Ending.Good;
    public static Func<AdConfig.AdEntry, Ending> Showing = _ => Ending.Good;
    /// <summary>
    /// Used once for the load and once for the show, so by default a good story takes 0.1 and then
    /// another 0.1.
    /// </summary>
    public static float Length = 0.1f;
    /// <summary>
    /// Ids in the order shown. Stories that end in Fails, Silent or Throws do not get this far.
    /// </summary>
    public static readonly List<string> Told = [];

    static Teller() => Statics.OnReset(Forget);

    /// <summary>
    /// Repeats the field initialisers, so a changed default has to be changed in both places.
    /// </summary>
    static void Forget()
    {
        Loading = _ => Ending.Good;
        Showing = _ => Ending.Good;
        Length = 0.1f;
        Told.Clear();
    }

    protected override void LoadInterstitialAd(string? id) => Load();

    protected override void LoadVideoAd(string? id) => Load();

    protected override void LoadRewardedAd(string? id) => Load();

    void Load()
    {
        var ending = Loading(m_AdBeingProcessed);
        if (ending == Ending.Throws)
            throw new InvalidOperationException("a story was lost");
        // Success comes after a delay, but failure is answered inside the call itself.
        if (ending == Ending.Good)
            After(Length, () => CacheSuccess(""));
        else if (ending != Ending.Silent)
            CacheFailed("");
    }

    public override void CallService()
    {
        base.CallService();
        var ending = Showing(m_AdBeingProcessed);
        if (ending == Ending.Throws)
            throw new InvalidOperationException("a story was forgotten");
        // Fails before the audio is paused, so there is nothing to undo.
        if (ending == Ending.Fails)
            AdShowFailed(AdRewardInfo.RewardResult.None);
        if (ending is Ending.Fails or Ending.Silent)
            return;
        PauseAudio();
        Told.Add(m_AdBeingProcessed.Id!);
        m_Listener.SendServiceStatus(AdvertisementServiceStatus.AdDisplayed);
        After(Length, () => End(ending));
    }

    void End(Ending ending)
    {
        // Comes before the endings part, so each story that paused the audio also releases it.
        UnPauseAudio();
        if (ending == Ending.FailsOnScreen)
        {
            AdShowFailed(AdRewardInfo.RewardResult.None);
            return;
        }
        AdShowSuccess(AdRewardInfo.RewardResult.RewardSucces);
        if (ending == Ending.AnswersTwice)
            AdShowSuccess(AdRewardInfo.RewardResult.RewardSucces);
    }
}
