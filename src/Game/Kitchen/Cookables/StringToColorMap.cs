using System.Globalization;

namespace Corvel.QZB.Utilities;

/// <summary>Colours by name, such as how a dough looks when it is baked.</summary>
public class StringToColorMap : DataAsset
{
    [Authored]
    public class KeyColorPair
    {
        public string Key = "";
        public Color Value;
    }

    /// <summary>Of a dough without food colouring.</summary>
    public const string DefaultBakedColor = "DefaultBakedColor";

    [Authored]
    List<KeyColorPair> _pairs = [];

    readonly Dictionary<string, Color> _lookup = [];

    public IEnumerable<string> Keys => _lookup.Keys;

    protected override void OnEnabled()
    {
        _lookup.Clear();
        foreach (var pair in _pairs)
            if (!string.IsNullOrEmpty(pair.Key))
                _lookup[pair.Key] = pair.Value;
    }

    public static string CreateCompositeKey(string key, int quantity) => key.Trim() + quantity.ToString(CultureInfo.InvariantCulture);

    /// <summary>The key of a dough by its drops of food colouring, such as "Red3". Of several colours the last one counts.</summary>
    public static string KeyOf(Bowl dough)
    {
        string key = DefaultBakedColor;
        foreach (var (colour, drops) in dough.FoodColoringIngredients)
            key = CreateCompositeKey(colour, (int)MathF.Min(drops, Bowl.FOOD_COLORING_NB_MAXIMUM_DROPS));
        return key;
    }

    public Color Get(string? key, Color fallback = default) =>
        string.IsNullOrEmpty(key) ? fallback : _lookup.GetValueOrDefault(key, fallback);

    public bool ContainsKey(string key) => _lookup.ContainsKey(key);
}
