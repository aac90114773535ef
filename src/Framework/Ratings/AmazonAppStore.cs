namespace Corvel.Ratings;

public sealed class AmazonAppStore : AppDistributionPlatform
{
    public override void OpenProductPage(string appIdentifier, Dictionary<string, string>? parameters) =>
        OpenProductPage("p", appIdentifier, parameters);

    public override void TriggerRating() => ShowPrompt();
}
