/*
 * Common base of the stores: they supply the ways to open a page, and it lends them the browser
 * and one shared event.
 */
using Corvel.WebViews;

namespace Corvel.CorvelNetwork;

public abstract class AppDistributor : IAppDistributor
{
    /// <summary>
    /// Static, so a handler added through one store also hears the others, and stays until removed.
    /// </summary>
    static Action<bool>? s_storeViewOpened;

    /// <summary>Shared by all stores.</summary>
    public virtual event Action<bool>? StoreViewOpened
    {
        add => s_storeViewOpened += value;
        remove => s_storeViewOpened -= value;
    }

    /// <summary>
    /// Holds for stores that show no view of their own; others override it.
    /// </summary>
    public virtual bool StoreViewActive => false;

    public abstract void OpenProductPage(string appIdentifier, Dictionary<string, object> parameters);
    public abstract void OpenPreloadedProductPage(string appIdentifier, Dictionary<string, object> parameters);
    public abstract void PreloadProductPage(string appIdentifier, Dictionary<string, object> parameters);

    protected static void OpenUrl(string url) => Browser.Open(url);

    protected static void InvokeStoreViewOpened(bool isOpening) => s_storeViewOpened?.Invoke(isOpening);
}
