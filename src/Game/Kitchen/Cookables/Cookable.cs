/*
 * Lays cooked sprites over the food and raises their alpha with the highest ratio reached so far.
 * A burnt update swaps the food's own sprites for the burnt ones and hides the cooked ones. A
 * ratio of exactly 0 brings back the raw names noted on waking.
 */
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
        // With a threshold of 0.5, a ratio of 0.25 gives an alpha of 0.5, and 0.8 is held at 1.
        if (!update.IsBurned)
            ShowCooked(MathF.Min(1, update.Ratio / update.OkStateStartThreshold));
    }

    void ShowCooked(float alpha)
    {
        foreach (var sprite in _cookedSprites)
            sprite.Alpha = alpha;
    }

    protected virtual void ResetSprites()
    {
        // Forgotten here, or the low ratios of the next round would be ignored.
        _currentMaxRatioReached = 0;
        ShowCooked(0);
        SwitchSprites(_sprites, _rawSpriteNames);
    }

    protected virtual void OnItemBurned()
    {
        SwitchSprites(_sprites, _burnedSpriteNames!);
        // Else the cooked sprites would stay visible together with the burnt ones.
        ShowCooked(0);
    }

    static void SwitchSprites(List<CorvelSprite> sprites, List<string?> names)
    {
        // Names belong to sprites by position, so lists of unequal length change nothing.
        if (sprites.Count != names.Count)
            return;
        for (int i = 0; i < sprites.Count; i++)
            sprites[i].CurrentSprite = names[i];
    }
}
