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

    public Color Get(string? key, Color fallback = default) =>
        string.IsNullOrEmpty(key) ? fallback : _lookup.GetValueOrDefault(key, fallback);

    public bool ContainsKey(string key) => _lookup.ContainsKey(key);
}
