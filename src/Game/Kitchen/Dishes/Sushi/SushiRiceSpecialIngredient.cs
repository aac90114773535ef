/*
 * Shows one of several rice pictures and fades from one to the next. SetNextSprite merely notes
 * the old and new index; the alphas change when Show is called with a ratio from 0 to 1. The
 * colour goes to the selectors among its children, which Initialize gathers.
 */
using QZB;

namespace Corvel;

/// <summary>Rice on the mat: with each spoonful its next look, faded over the one before.</summary>
public class SushiRiceSpecialIngredient : SpecialIngredient
{
    [Authored]
    List<CorvelSprite> _layerSprites = [];

    IColorRampSelector[] _selectors = [];
    bool _isInitialized;
    int _currentlyShownIndex;
    /// <summary>
    /// -1 means that no older look is fading out, as with the first spoonful.
    /// </summary>
    int _lastShownIndex = -1;

    public override void Initialize()
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        base.Initialize();
        Reset();
        _selectors = [.. GetAllInChildren<IColorRampSelector>(true)];
    }

    public override void Reset()
    {
        base.Reset();
        foreach (var sprite in _layerSprites)
            sprite.Alpha = 0;
    }

    public void ApplyColor(int index)
    {
        // The selectors are empty until Initialize has run; a repeated call returns at once.
        Initialize();
        foreach (var selector in _selectors)
            selector.Select(index);
    }

    /// <summary>
    /// Three sprites give 0, 1, 2 and then 0 again. The 1 in Math.Max keeps an empty list from
    /// dividing by zero.
    /// </summary>
    public void SetNextSprite() => SetNextSprite((_currentlyShownIndex + 1) % Math.Max(1, _layerSprites.Count));

    public void SetNextSprite(int index)
    {
        _lastShownIndex = _currentlyShownIndex;
        _currentlyShownIndex = index;
    }

    public void Show(float ratio)
    {
        // At a ratio of 0.25 the old look has alpha 0.75 and the new one 0.25. At 1 the old look
        // gets 0 and is forgotten just after.
        if (_lastShownIndex >= 0)
            _layerSprites[_lastShownIndex].Alpha = 1 - ratio;
        if (ratio >= 1)
            _lastShownIndex = -1;
        // Written last, so that with a single sprite, where old and new are the same, the new
        // look's alpha holds.
        if (_currentlyShownIndex < _layerSprites.Count)
            _layerSprites[_currentlyShownIndex].Alpha = ratio;
    }

    public static Color GetColorWithAlpha(Color color, float alpha) => color.WithAlpha(alpha);
}
