/*
 * Describes one frame of a clip: a sprite in an atlas, and the event data that goes with it. The
 * sprite is stored by name, and SpriteId translates between that name and its place in the atlas.
 */
namespace Corvel.Sprites.Animations;

[Authored]
public sealed class CorvelSpriteAnimationFrame
{
    [Authored]
    CorvelSpriteAtlasData? _spriteAtlas;

    [Authored]
    string? _spriteName;

    [Authored]
    bool _triggerEvent;

    [Authored]
    string _eventInfo = "";

    [Authored]
    int _eventInt;

    [Authored]
    float _eventFloat;

    CorvelSpriteAnimationFrame() { }

    public CorvelSpriteAnimationFrame(CorvelSpriteAtlasData? atlas, int spriteId)
    {
        _spriteAtlas = atlas;
        // Needs the atlas set above; without one the setter ignores the id and the name stays
        // null.
        SpriteId = spriteId;
    }

    public CorvelSpriteAnimationFrame(CorvelSpriteAnimationFrame source) => CopyFrom(source);

    public CorvelSpriteAtlasData? SpriteAtlas
    {
        get => _spriteAtlas;
        // Keeps the sprite name, which from then on is looked up in the new atlas.
        set => _spriteAtlas = value;
    }
    public string? SpriteName => _spriteName;
    public bool TriggerEvent
    {
        get => _triggerEvent;
        set => _triggerEvent = value;
    }
    public string EventInfo
    {
        get => _eventInfo;
        set => _eventInfo = value;
    }
    public int EventInt
    {
        get => _eventInt;
        set => _eventInt = value;
    }
    public float EventFloat
    {
        get => _eventFloat;
        set => _eventFloat = value;
    }
    public int SpriteId
    {
        // IdOf gives -1 for an unknown name, which becomes 0, the first sprite.
        get => _spriteAtlas == null ? 0 : Math.Max(0, _spriteAtlas.IdOf(_spriteName));
        set
        {
            // An id outside the atlas leaves the old name in place.
            if (_spriteAtlas != null && (uint)value < (uint)_spriteAtlas.SpriteCount)
                _spriteName = _spriteAtlas.Sprites[value];
        }
    }

    /// <summary>
    /// The atlas is shared with the source, not cloned. A new field has to be added here, or copied
    /// frames lose it.
    /// </summary>
    public void CopyFrom(CorvelSpriteAnimationFrame source)
    {
        _spriteAtlas = source._spriteAtlas;
        _spriteName = source._spriteName;
        _triggerEvent = source._triggerEvent;
        _eventInfo = source._eventInfo;
        _eventInt = source._eventInt;
        _eventFloat = source._eventFloat;
    }
}
