/*
 * Checks that the opening promotion gives way to the game however it ends, and how soon. Each row
 * sets how loading and showing go, opens an "Intro" scene whose view leads on to "Kitchen", and
 * measures the time until that view is the current one.
 */
using Corvel.Advertising;
using Corvel.Advertising.Views;
using Corvel.Flow;
using static Corvel.Framework.Tests.Promotions.PromotionStage;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>Something before the game, if it comes in time.</summary>
public sealed class IntroTests : IDisposable
{
    readonly PromotionStage stage = new PromotionStage(Entry(place: AdvertisementLocationName.IntroVideo)).Start();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(Ending.Good, Ending.Good, 0.5f, 1, 2)]
    [InlineData(Ending.Good, Ending.Good, 8, 16, 17)]
    [InlineData(Ending.Fails, Ending.Good, 0.5f, 0, 0.5)]
    [InlineData(Ending.Good, Ending.Fails, 0.5f, 0.5, 1.5)]
    [InlineData(Ending.Silent, Ending.Good, 0.5f, 4.9, 5.2)]
    public void The_game_begins_in_any_case(Ending loading, Ending showing, float length, double least, double most)
    {
        stage.Service["AdHandlerWaitTime"] = 20;
        stage.Service["PreloadRequired"] = true;
        stage.Stories.IsLoaded = null;
        // Loading and showing take the given length one after the other: 8 seconds twice make 16,
        // so the limit of 10 must not cut a showing short. A silent loading ends at the limit of
        // 5.
        stage.Front["IntroAdvertisementTimeOutTime"] = length > 1 ? 10 : 5;
        stage.Change();
        Teller.Loading = _ => loading;
        Teller.Showing = _ => showing;
        Teller.Length = length;
        stage.Host.AddScene("Intro", root => TestHost.Author(root.Add<AdvertisementIntroView>(), "_actionKey", "GO_Kitchen"));
        FlowManager.Instance.Views["Intro"] = new ViewNode("Intro", "Intro");
        FlowManager.Instance.FlowActions["GO_Intro"] = new ActionNode("GO_Intro", "Intro");
        stage.GoTo("Intro");
        double begin = Time.ExactNow;
        Assert.True(stage.Host.Until(() => FlowManager.Instance.CurrentView?.Key == "Kitchen", 30));
        Assert.InRange(Time.ExactNow - begin, least, most);
        // AdHandlerWaitTime is 20, so a silent request can outlast the intro; 30 seconds leave it
        // room to end.
        stage.Finish(30);
    }
}
