namespace Corvel.Sprites.Animations;

/// <summary>The frame-by-frame clips of a sprite.</summary>
public sealed class CorvelSpriteAnimationData : Component, IChecked
{
    [Authored]
    List<CorvelSpriteAnimationClip> _animationClips = [];
    public List<CorvelSpriteAnimationClip> AnimationClips => _animationClips;

    public int GetClipIdByName(string name) => _animationClips.FindIndex(c => c.ClipName == name);

    IEnumerable<string> IChecked.FindFaults() =>
        _animationClips
            .SelectMany(c => c.ClipFrames)
            .Where(f => f.SpriteAtlas != null)
            .SelectMany(f => f.SpriteAtlas!.FindFaults([f.SpriteName]));
}

public enum CorvelSpriteAnimationWrapMode
{
    Loop,
    Once,
    PingPong,
    PingPongOnce,
    Single,
}

[Authored]
public sealed class CorvelSpriteAnimationClip
{
    [Authored]
    List<CorvelSpriteAnimationFrame> _clipFrames = [];

    [Authored]
    string _clipName = "";

    [Authored]
    float _fps = 24;

    [Authored]
    int _loopIndexStart;

    [Authored]
    int _numberOfFrameToIncrementBy = 1;

    [Authored]
    CorvelSpriteAnimationWrapMode _wrapMode;

    public List<CorvelSpriteAnimationFrame> ClipFrames => _clipFrames;
    public string ClipName
    {
        get => _clipName;
        set => _clipName = value;
    }
    public float FPS
    {
        get => _fps;
        set => _fps = value;
    }
    public int LoopIndexStart
    {
        get => _loopIndexStart;
        set => _loopIndexStart = value;
    }
    public int NumberOfFrameToIncrementBy
    {
        get => _numberOfFrameToIncrementBy;
        set => _numberOfFrameToIncrementBy = value;
    }
    public CorvelSpriteAnimationWrapMode CurrentWrapMode
    {
        get => _wrapMode;
        set => _wrapMode = value;
    }

    /// <summary>In seconds.</summary>
    public float ClipLength => _clipFrames.Count / _fps;
}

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
        SpriteId = spriteId;
    }

    public CorvelSpriteAnimationFrame(CorvelSpriteAnimationFrame source) => CopyFrom(source);

    public CorvelSpriteAtlasData? SpriteAtlas
    {
        get => _spriteAtlas;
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
        get => _spriteAtlas == null ? 0 : Math.Max(0, _spriteAtlas.IdOf(_spriteName));
        set
        {
            if (_spriteAtlas != null && (uint)value < (uint)_spriteAtlas.SpriteCount)
                _spriteName = _spriteAtlas.Sprites[value];
        }
    }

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
