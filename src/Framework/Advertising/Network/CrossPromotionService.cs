/*
 * Creates the ContentProvider for promotion pictures on the first Initialize; MediaProvider is
 * null until then, and later calls keep the same provider.
 */
using Corvel.Downloads.Requests;

namespace Corvel.CorvelNetwork;

public interface ICrossPromotionService
{
    ContentProvider? MediaProvider { get; }
    void Initialize();
}

/// <summary>Holds the pictures of all promotions.</summary>
public sealed class CrossPromotionService : ICrossPromotionService
{
    public ContentProvider? MediaProvider { get; private set; }

    public void Initialize() => MediaProvider ??= new ContentProvider();
}
