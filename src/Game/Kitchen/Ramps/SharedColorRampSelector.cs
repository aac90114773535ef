/*
 * Sets one colour band for a list of renderers through a material copy that they share. The first
 * Select that finds a material on the first renderer makes the copy, and later ones reuse it.
 */
using QZB;

namespace Corvel;

/// <summary>For several renderers that get one material of their own.</summary>
public class SharedColorRampSelector : Component, IColorRampSelector
{
    static readonly int s_rampPosition = Shaders.Property("_RampPosition");

    [Authored]
    int _rampCount = 1;

    [Authored]
    List<Renderer> _renderers = [];

    Material? _material;

    public virtual int RampIndex { get; private set; }

    public virtual void Select(int index)
    {
        // Wraps past the last band: index 4 of 3 bands is band 1.
        RampIndex = index % _rampCount;
        SetupMaterial();
        _material?.SetFloat(s_rampPosition, ColorRampSelector.PositionOf(RampIndex, _rampCount));
    }

    public virtual void SetToDefault() => Select(0);

    void SetupMaterial()
    {
        // Copied, so that the colour does not reach other users of the material.
        if (_material is null && _renderers is [{ SharedMaterial: { } look }, ..])
            _material = new Material(look);
        if (_material is not null)
            foreach (var painter in _renderers)
                painter.SharedMaterial = _material; // one of them may have got its own meanwhile
    }

    protected override void OnDestroyed()
    {
        Destroy(_material);
        _material = null;
    }
}
