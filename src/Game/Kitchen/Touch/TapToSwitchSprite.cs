namespace Corvel;

/// <summary>A picture further with each tap, or as far as a finger rubs over it, until the last.</summary>
public class TapToSwitchSprite : TapTarget
{
    const float Stretch = 220;

    [Authored]
    string[] _orderedSprites = [];

    [Authored]
    List<SoundClip> _orderedSFX = [];

    CorvelSprite? _sprite;
    int _currentSpriteIndex;
    bool _touchesEnabled;
    Collider? _shape;
    Vector3 _finger;
    float _rubbed;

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

    protected override void OnWake() => (_sprite, _shape) = (Get<CorvelSprite>(), Get<Collider>());

    protected override void OnTapped() => UpdateSprite();

    bool IsUnderFinger => _shape is not { IsDestroyed: false } || DropZones.Distance(_shape.Bounds, _finger) <= TouchableComponent.Reach;

    /// <summary>A finger that comes from another one has not tapped this.</summary>
    public override bool OnTouchBegan(TouchEvent evt)
    {
        (_finger, _rubbed) = (TouchPoints.Of(evt), 0);
        return IsListening && (!IsUnderFinger || base.OnTouchBegan(evt));
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        var before = _finger;
        _finger = TouchPoints.Of(evt);
        if (!IsListening || !IsUnderFinger || (_rubbed += Vector2.Distance(before, _finger)) < Stretch)
            return;
        _rubbed = 0;
        UpdateSprite();
    }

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
        int next = _currentSpriteIndex = Math.Min(_currentSpriteIndex + 1, _orderedSprites.Length - 1);
        _sprite?.SwitchSprite(_orderedSprites[next]);
        if (next > 0 && next - 1 < _orderedSFX.Count && AudioManager.Instance is { } audio && !audio.IsSFXPlaying(_orderedSFX[next - 1]))
            audio.PlaySFX(_orderedSFX[next - 1]);
        if (next < _orderedSprites.Length - 1)
            return;
        IsEnabled = false;
        var reached = FinalSpriteStateReached;
        FinalSpriteStateReached = null;
        reached?.Invoke();
    }
}
