using Corvel.Extensions;

namespace Corvel;

/// <summary>The places on a dish for each kind of topping, by the names of the objects: "…Anchor_Tomato_child…".</summary>
public class IngredientAnchors : Component
{
    [Authored]
    Transform? _defaultAnchorContainer;

    readonly Dictionary<string, List<Transform>> _ingredientAnchors = [];

    protected virtual Transform? GetAnchorContainer() => _defaultAnchorContainer;

    public void Initialize()
    {
        _ingredientAnchors.Clear(); // a child who goes back comes here again
        if (GetAnchorContainer() is { } container)
            CacheAnchors(container);
        foreach (var (_, places) in _ingredientAnchors)
            SortAnchors(places);
    }

    void CacheAnchors(Transform container)
    {
        string name = container.Name;
        if (
            name.Contains("Anchor", StringComparison.Ordinal)
            && name.Contains("child", StringComparison.Ordinal)
            && name.Split('_') is [_, var key, ..]
        )
        {
            if (!_ingredientAnchors.TryGetValue(key, out var places))
                _ingredientAnchors[key] = places = [];
            places.Add(places.Count == 0 ? container : container.Parent ?? container);
        }
        for (int i = 0; i < container.ChildCount; i++)
            CacheAnchors(container.Child(i));
    }

    /// <summary>The farthest first; equal ones keep their order.</summary>
    static void SortAnchors(List<Transform> places)
    {
        var sorted = places.OrderByDescending(p => p.Position.Z).ToList();
        places.Clear();
        places.AddRange(sorted);
    }

    public List<Transform> GetIngredientAnchors(string ingredientKey) => _ingredientAnchors.GetValueOrDefault(ingredientKey) ?? [];
}
