using Corvel.QZB.GameEvents;

namespace Corvel.QZB.Cookables;

/// <summary>Food on a hot appliance: its cooked look fades in, and too late it is burnt. It never gets rawer by itself.</summary>
public class Cookable : Component
{
    const float BlackeningTime = 0.4f;

    [Authored]
    List<CorvelSprite> _sprites = [];

    [Authored]
    List<string> _burnedSpriteNames = [];

    [Authored]
    List<CorvelSprite> _cookedSprites = [];

    readonly List<string?> _rawSpriteNames = [];
    float _currentMaxRatioReached;
    float _doneness;
    Tween? _blackening;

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
            ShowCooked(_doneness = MathF.Min(1, update.Ratio / update.OkStateStartThreshold));
    }

    void ShowCooked(float alpha)
    {
        foreach (var sprite in _cookedSprites)
            sprite.Alpha = alpha;
    }

    protected virtual void ResetSprites()
    {
        _currentMaxRatioReached = 0;
        _doneness = 0;
        _blackening?.Kill();
        _blackening = null;
        ShowUnburnt(1);
        SwitchSprites(_sprites, _rawSpriteNames);
    }

    protected virtual void OnItemBurned()
    {
        SwitchSprites(_sprites, _burnedSpriteNames!);
        _blackening ??= Tweens.Value(1f, 0f, BlackeningTime, ShowUnburnt, this).Ease(Ease.Linear);
    }

    /// <summary>What lies over the black food and disappears while it burns.</summary>
    protected virtual void ShowUnburnt(float alpha) => ShowCooked(alpha * _doneness);

    static void SwitchSprites(List<CorvelSprite> sprites, List<string?> names)
    {
        if (sprites.Count != names.Count)
            return;
        for (int i = 0; i < sprites.Count; i++)
            sprites[i].CurrentSprite = names[i];
    }
}
