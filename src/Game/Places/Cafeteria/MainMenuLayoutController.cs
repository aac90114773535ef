/*
 * Puts the recipe cards under their anchors in the configured order and tells the cake card which
 * cake to offer. The configuration is created and loaded on waking, and every update it raises
 * runs through OnUpdated.
 */
using Corvel.Configurations;

namespace Corvel.QZB;

/// <summary>Lays the cards out as configured.</summary>
public class MainMenuLayoutController : Component
{
    [Authored]
    List<Transform> _recipeAnchors = [];

    [Authored]
    SeasonalRecipeCardButton? _cakeCard;

    MainMenuLayoutConfiguration? _mainMenuLayoutConfiguration;

    protected override void OnWake()
    {
        _mainMenuLayoutConfiguration = DataAsset.Create<MainMenuLayoutConfiguration>();
        // Subscribed before Load, so an update raised during loading is not missed.
        _mainMenuLayoutConfiguration.Updated += OnUpdated;
        _mainMenuLayoutConfiguration.Load();
    }

    protected override void OnDestroyed()
    {
        if (_mainMenuLayoutConfiguration == null)
            return;
        _mainMenuLayoutConfiguration.Updated -= OnUpdated;
        Destroy(_mainMenuLayoutConfiguration);
    }

    void OnUpdated(DynamicConfiguration configuration)
    {
        // Set before the counts are compared, so a list of the wrong length does not hold back the
        // cake.
        _cakeCard.Live?.SetSeasonalValues(_mainMenuLayoutConfiguration!.Cake);
        var order = _mainMenuLayoutConfiguration!.RecipeOrder;
        if (order.Count != _recipeAnchors.Count)
        {
            Log.Error("RecipeAnchors count is not the same as RecipeOrder count!");
            return;
        }
        for (int i = 0; i < order.Count; i++)
        {
            // Finds the card by the name of an anchor's first child. A name that none of them
            // bears leaves its place as it is.
            var from = _recipeAnchors.Find(a => a.ChildCount > 0 && a.Child(0).Name == order[i]);
            if (from is null)
                continue;
            var card = from.Child(0);
            card.MoveUnder(_recipeAnchors[i], keepWorld: false);
            card.LocalPosition = default;
        }
    }
}
