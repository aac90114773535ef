using Corvel.Json;

namespace Corvel.QZB;

/// <summary>A cake without a card would leave its place on the board empty.</summary>
public class CakeOfferCheck : IContentCheck
{
    const string Document = "Configs/MainMenuLayout";

    public void Check(Action<string> fault)
    {
        if (Assets.ByPath<TextAsset>(Document)?.Text.HashtableFromJson()["Cake"] is not string cake)
            return;
        if (!SeasonalRecipeCardButton.Cakes.Contains(cake))
            fault($"{Document}.json: there is no cake '{cake}', only {string.Join(", ", SeasonalRecipeCardButton.Cakes)}");
    }
}
