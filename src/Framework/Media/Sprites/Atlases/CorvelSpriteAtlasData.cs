using Corvel.Sprites.Legacy;

namespace Corvel.Sprites;

/// <summary>The sprites of an atlas by name, in several densities: the highest first, the last is the default.</summary>
public class CorvelSpriteAtlasData : Component, IChecked
{
    public const int InvalidResolutionIndex = -1;

    [Authored]
    List<AtlasDataResolution> _resolutions = [];

    [Authored]
    List<string> _sprites = [];

    [Authored]
    string? _atlasName;

    [Authored]
    string? _createdVersion;

    [Authored]
    string? _generatedVersion;

    [Authored]
    List<LegacySpriteData>? _spriteDataList;

    int _currentResolutionIndex = InvalidResolutionIndex;
    Dictionary<string, int>? _ids;

    public string? AtlasName
    {
        get => _atlasName;
        set => _atlasName = value;
    }
    public List<string> Sprites
    {
        get => _sprites;
        set
        {
            _sprites = value;
            _ids = null;
        }
    }
    public List<AtlasDataResolution> Resolutions
    {
        get => _resolutions;
        set => _resolutions = value;
    }
    public List<LegacySpriteData>? LegacySpriteDataList
    {
        get => _spriteDataList;
        set => _spriteDataList = value;
    }
    public Bundle? SourceBundle { get; set; }
    public int SpriteCount => _sprites.Count;
    public string? CreatedVersion => _createdVersion;
    public string? GeneratedVersion => _generatedVersion;
    public IReadOnlyList<SpriteData> SpriteDataList => GetCurrentResolutionSpriteDatas();

    /// <summary>The sprite's place in the list; -1 when the atlas has no such sprite.</summary>
    public int IdOf(string? name)
    {
        if (name is null)
            return -1;
        if (_ids is null || _ids.Count != _sprites.Count)
        {
            _ids = new Dictionary<string, int>(_sprites.Count);
            for (int i = 0; i < _sprites.Count; i++)
                _ids.TryAdd(_sprites[i], i);
        }
        return _ids.GetValueOrDefault(name, -1);
    }

    /// <summary>Unknown names show the first sprite without a word, so that only the content check finds them.</summary>
    public IEnumerable<string> FindFaults(IEnumerable<string?> names) =>
        names.Where(n => IdOf(n) < 0).Select(n => $"the atlas '{_atlasName}' has no sprite '{n}'");

    /// <summary>Every sprite in every density, with a material that is there.</summary>
    IEnumerable<string> IChecked.FindFaults()
    {
        foreach (var resolution in _resolutions)
        {
            foreach (string name in _sprites)
                if (!resolution.SpriteDataList.ContainsKey(name))
                    yield return $"'{name}' is missing at {resolution}";
            foreach (string material in resolution.SpriteDataList.Values.Select(s => s.Material).Distinct())
                if (Assets.ByPath<Material>(material) is null)
                    yield return $"there is no material '{material}'";
        }
    }

    public virtual SpriteData GetCurrentResolutionSpriteDataByIndex(int index)
    {
        if (_resolutions.Count == 0)
            return new SpriteData();
        if (_currentResolutionIndex == InvalidResolutionIndex)
            _currentResolutionIndex = GetCurrentResolutionIndex();
        return GetSpriteDataByIndex(_currentResolutionIndex, index);
    }

    public virtual IReadOnlyList<SpriteData> GetCurrentResolutionSpriteDatas() =>
        _resolutions.Count == 0 ? [] : _resolutions[GetCurrentResolutionIndex()].SpriteDataList.Values;

    /// <summary>The highest density that the screen needs; the last one when even that is too fine.</summary>
    public virtual int GetCurrentResolutionIndex()
    {
        int index = _resolutions.Count - 1;
        for (int i = index; i >= 0 && CorvelSprite.ScreenScale >= _resolutions[i].Scale; i--)
            index = i;
        return index;
    }

    public SpriteData GetSpriteDataByIndex(int index) => GetSpriteDataByIndex(_resolutions.Count - 1, index);

    public SpriteData GetSpriteDataByIndex(int resolution, int index) =>
        _resolutions.Count == 0 ? new SpriteData() : _resolutions[resolution].SpriteDataList[_sprites[index]];
}
