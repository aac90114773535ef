/*
 * Steps through an ordered row of sprites, one for each tap that the base class reports while
 * touches are enabled. Touches are off until IsEnabled is set, and reaching the last sprite turns
 * them off again, as does Reset; a caller has to enable them for each round.
 */
namespace Corvel;

/// <summary>A picture further with each tap, until the last.</summary>
public class TapToSwitchSprite : TapTarget
{
    [Authored]
    string[] _orderedSprites = [];

    [Authored]
    List<SoundClip> _orderedSFX = [];

    CorvelSprite? _sprite;
    int _currentSpriteIndex;
    bool _touchesEnabled;

    public event Action? FinalSpriteStateReached;

    public bool IsEnabled
    {
        get => _touchesEnabled;
        set
        {
            _touchesEnabled = value;
            if (!value)
                LetGo();
        }
    }
    protected override bool IsListening => _touchesEnabled;

    protected override void OnWake() => _sprite = Get<CorvelSprite>();

    protected override void OnTapped() => UpdateSprite();

    /// <summary>For a child who goes back to before the first tap.</summary>
    public void Reset()
    {
        _currentSpriteIndex = 0;
        if (_orderedSprites.Length > 0)
            _sprite?.SwitchSprite(_orderedSprites[0]);
        IsEnabled = false;
    }

    void UpdateSprite()
    {
        if (_orderedSprites.Length == 0)
            return;
        // With three sprites, the taps give index 1 and 2 with sounds 0 and 1. With a single one,
        // the first tap stays at 0, plays nothing and ends the round.
        int next = _currentSpriteIndex = Math.Min(_currentSpriteIndex + 1, _orderedSprites.Length - 1);
        _sprite?.SwitchSprite(_orderedSprites[next]);
        if (next > 0 && next - 1 < _orderedSFX.Count)
            AudioManager.Instance?.PlaySFXUnlessHeard(_orderedSFX[next - 1]);
        if (next < _orderedSprites.Length - 1)
            return;
        IsEnabled = false;
        var reached = FinalSpriteStateReached;
        // Cleared before the call, so a handler that subscribes again from within is kept for the
        // next round.
        FinalSpriteStateReached = null;
        reached?.Invoke();
    }
}
