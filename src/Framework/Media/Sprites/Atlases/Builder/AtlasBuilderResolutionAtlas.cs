/*
 * Records the size and the wasted share of one atlas.
 */
using System.Globalization;

namespace Corvel.Sprites.AtlasBuilder;

[Authored]
public sealed class AtlasBuilderResolutionAtlas
{
    [Authored]
    float _wastage;

    [Authored]
    int _width;

    [Authored]
    int _height;

    public AtlasBuilderResolutionAtlas() { }

    public AtlasBuilderResolutionAtlas(float wastage, int width, int height)
    {
        _wastage = wastage;
        _width = width;
        _height = height;
    }

    public float Wastage => _wastage;
    public int Width => _width;
    public int Height => _height;

    /// <summary>
    /// The wastage is already in percent and is not scaled here: 12.5 with 512 and 256 gives "512 x
    /// 256, 12.50% of wastage" where the culture uses a point.
    /// </summary>
    public override string ToString() =>
        string.Format(CultureInfo.CurrentCulture, "{0} x {1}, {2:F2}% of wastage", _width, _height, _wastage);
}
