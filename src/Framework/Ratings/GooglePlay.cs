namespace Corvel.Ratings;

/// <summary>A desktop has no rating of its own: the game asks itself.</summary>
public sealed class GooglePlay : AppDistributionPlatform
{
    public override void OpenProductPage(string appIdentifier, Dictionary<string, string>? parameters) =>
        OpenProductPage("id", appIdentifier, parameters);

    public override void TriggerRating()
    {
        RateThisAppManager.SendRateThisAppEvent();
        ShowPrompt();
    }
}
