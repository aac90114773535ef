/*
 * Reads from its document whether store pages may open over the game. A document refused by
 * ContainsContent changes nothing; an accepted one without the key sets the value to false.
 */
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.CorvelNetwork;

public class CorvelNetworkConfiguration : FilterableConfiguration
{
    public override string Key => "CorvelNetwork";

    /// <summary>Pages of the store may open over the game.</summary>
    public bool StoreKitOverlayEnabled { get; private set; }

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (ContainsContent(document))
            StoreKitOverlayEnabled = document.Values.GetValue(nameof(StoreKitOverlayEnabled), false);
    }
}
