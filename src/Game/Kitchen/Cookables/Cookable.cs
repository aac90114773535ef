using Corvel.QZB.GameEvents;

namespace Corvel.QZB.Cookables;

/// <summary>Food on a hot appliance: its cooked look fades in, and too late it is burnt. It never gets rawer by itself.</summary>
public class Cookable : Component
{
    [Authored]
    List<CorvelSprite> _sprites = [];

    [Authored]
    List<string> _burnedSpriteNames = [];

    [Authored]
    List<CorvelSprite> _cookedSprites = [];

    readonly List<string?> _rawSpriteNames = [];
    float _currentMaxRatioReached;

    public IReadOnlyList<string> BurnedSpriteNames => _burnedSpriteNames;

    protected override void OnWake()
    {
        GameEventDispatcher.AddEventHandler<CookableRatioUpdate>(OnRatioUpdate);
        foreach (var sprite in _sprites)
            _rawSpriteNames.Add(sprite.CurrentSprite);
        ShowCooked(0);
    }

    protected override void OnDestroyed() => GameEventDispatcher.RemoveEventHandler<CookableRatioUpdate>(OnRatioUpdate);

    void OnRatioUpdate(CookableRatioUpdate update)
    {
        if (update.Ratio == 0)
            ResetSprites();
        else if (update.IsBurned)
            OnItemBurned();
        if (update.Ratio <= _currentMaxRatioReached)
            return;
        _currentMaxRatioReached = update.Ratio;
        if (!update.IsBurned)
            ShowCooked(update.Ratio / update.OkStateStartThreshold);
    }

    void ShowCooked(float alpha)
    {
        foreach (var sprite in _cookedSprites)
            sprite.Alpha = alpha;
    }

    protected virtual void ResetSprites()
    {
        _currentMaxRatioReached = 0;
        ShowCooked(0);
        SwitchSprites(_sprites, _rawSpriteNames);
    }

    protected virtual void OnItemBurned()
    {
        SwitchSprites(_sprites, _burnedSpriteNames!);
        ShowCooked(0);
    }

    static void SwitchSprites(List<CorvelSprite> sprites, List<string?> names)
    {
        if (sprites.Count != names.Count)
            return;
        for (int i = 0; i < sprites.Count; i++)
            sprites[i].CurrentSprite = names[i];
    }
}

/// <summary>Both halves of a bun in their own colour, which has a toasted neighbour on the strip.</summary>
public class CookableBun : Cookable
{
    [Authored]
    List<global::QZB.ColorRampSelector> _rawColorRampedSprites = [];

    [Authored]
    List<global::QZB.ColorRampSelector> _cookedColorRampedSprites = [];

    [Authored]
    int _cookedColorRampIndexOffset = 4;

    [Authored]
    int _burnedColorRampIndex = -1;

    [Authored]
    CorvelSprite? _topBunDetails;

    bool _hasTopBunDetails;
    int _rampIndex;

    static void Select(List<global::QZB.ColorRampSelector> sprites, int rampIndex)
    {
        foreach (var sprite in sprites)
            sprite.Select(rampIndex);
    }

    void ShowDetails(bool visible) => _topBunDetails.Live?.Owner.Active = visible;

    public void SetupSprites(int rampIndex, string? bunDetailsSpriteName)
    {
        _rampIndex = rampIndex;
        Select(_cookedColorRampedSprites, rampIndex + _cookedColorRampIndexOffset);
        Select(_rawColorRampedSprites, rampIndex);
        _hasTopBunDetails = bunDetailsSpriteName is not null;
        if (_hasTopBunDetails && _topBunDetails != null)
            _topBunDetails.CurrentSprite = bunDetailsSpriteName;
        ShowDetails(_hasTopBunDetails);
    }

    protected override void ResetSprites()
    {
        base.ResetSprites();
        Select(_rawColorRampedSprites, _rampIndex);
        if (_hasTopBunDetails)
            ShowDetails(true);
    }

    protected override void OnItemBurned()
    {
        base.OnItemBurned();
        if (_burnedColorRampIndex >= 0)
            Select(_rawColorRampedSprites, _burnedColorRampIndex);
        ShowDetails(false);
    }
}
