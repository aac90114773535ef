/*
 * Describes one density with its packing limits, ordered by scale from high to low. Two notions of
 * equality live side by side: the == operator compares scales, while Equals and the hash code go
 * by object identity.
 */
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Corvel.Sprites;

/// <summary>A density in which art is made; the highest sorts first.</summary>
[Authored]
public class AssetResolution : IComparable
{
    public const int DefaultTextureMaximumSize = 1024;
    public const int DefaultDicingSize = 64;

    [Authored]
    float _scale = 1;

    [Authored]
    int _maxAtlasSize = DefaultTextureMaximumSize;

    [Authored]
    int _dicingSize = DefaultDicingSize;

    [Authored]
    bool _isEnabled = true;

    public float Scale
    {
        get => _scale;
        set
        {
            // Zero, negative values and NaN are ignored, and the old scale stays.
            if (value > 0)
                _scale = value;
        }
    }
    public int MaxAtlasSize
    {
        get => _maxAtlasSize;
        set => _maxAtlasSize = value;
    }
    public int DicingSize
    {
        get => _dicingSize;
        set
        {
            // A size of 1 or less is ignored.
            if (value > 1)
                _dicingSize = value;
        }
    }
    public bool IsEnabled
    {
        get => _isEnabled;
        set => _isEnabled = value;
    }

    public override string ToString() => string.Format(CultureInfo.CurrentCulture, "@{0}x", _scale);

    /// <summary>
    /// The minus turns the order round: 2 against 1 gives -1, so 2 sorts first. The argument must
    /// be a non-null AssetResolution.
    /// </summary>
    public virtual int CompareTo(object? other) => -_scale.CompareTo(((AssetResolution)other!)._scale);

    public static bool operator ==(AssetResolution? a, AssetResolution? b) =>
        a is null || b is null ? a is null && b is null : a._scale == b._scale;

    public static bool operator !=(AssetResolution? a, AssetResolution? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    /// <summary>
    /// Matches Equals and does not depend on the scale, so an object used as a key is still found
    /// after its scale changes.
    /// </summary>
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}
