namespace Corvel.CorvelNetwork;

/// <summary>Leads to a game's page in a store.</summary>
public interface IAppDistributor
{
    void OpenProductPage(string appIdentifier, Dictionary<string, object> parameters);
    void OpenPreloadedProductPage(string appIdentifier, Dictionary<string, object> parameters);
    void PreloadProductPage(string appIdentifier, Dictionary<string, object> parameters);

    /// <summary>A page lies over the game.</summary>
    bool StoreViewActive { get; }
    event Action<bool>? StoreViewOpened;
}
