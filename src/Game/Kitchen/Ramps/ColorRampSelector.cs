/*
 * Picks a colour band by writing its position into the renderer's PropertyBlock. Waking and Select
 * both end in SetColorRampPosition, and the index held on waking becomes the default.
 */
namespace QZB;

/// <summary>For one renderer; the material that it shares stays as it is.</summary>
public class ColorRampSelector : Component, IColorRampSelector
{
    [Authored]
    int _rampCount = 1;

    [Authored]
    Renderer? _renderer;

    [Authored]
    bool _selectOnAwake = true;

    [Authored]
    string _rampPositionProperty = "_RampPosition";

    [Authored]
    int _rampIndex;

    int _defaultRampIndex;

    public virtual int RampIndex => _rampIndex;
    public bool IsDefault => _rampIndex == _defaultRampIndex;

    /// <summary>
    /// The middle of a band: of 4 bands, index 0 gives 0.125 and index 3 gives 0.875.
    /// </summary>
    internal static float PositionOf(int index, int count) => (index + 0.5f) / count;

    protected override void OnWake()
    {
        if (_renderer == null)
            _renderer = Get<Renderer>();
        if (_selectOnAwake)
            SetColorRampPosition(PositionOf(_rampIndex, _rampCount));
        _defaultRampIndex = _rampIndex;
    }

    public virtual void Select(int index)
    {
        // Indexes past the end wrap, so 5 of 4 bands is band 1; the count must not be 0.
        _rampIndex = index % _rampCount;
        SetColorRampPosition(PositionOf(_rampIndex, _rampCount));
    }

    public virtual void SetToDefault() => Select(_defaultRampIndex);

    public void SetColorRampPosition(float position)
    {
        if (_renderer == null || string.IsNullOrWhiteSpace(_rampPositionProperty))
            return;
        // An existing block is reused, so that other values in it survive.
        var own = _renderer.Block ?? new PropertyBlock();
        own.SetFloat(_rampPositionProperty, position);
        _renderer.Block = own;
    }
}
