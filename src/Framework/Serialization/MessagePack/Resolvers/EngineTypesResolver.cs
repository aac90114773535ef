/*
 * Supplies formatters for the engine's value types from a dictionary that the static constructor
 * fills before GetFormatter can run. FormatterCache then looks each type up once and keeps the
 * result, null included, so entries added later could be missed.
 */
using Corvel.Serialization.MessagePack.Formatters;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Resolvers;

/// <summary>The engine's values as arrays of their numbers, the optional forms of these, curves and gradients.</summary>
sealed class EngineTypesResolver : IFormatterResolver
{
    public static readonly EngineTypesResolver Instance = new();
    static readonly Dictionary<Type, object> s_formatters = new()
    {
        { typeof(Curve), new CurveFormatter() },
        { typeof(Gradient), new GradientFormatter() },
    };

    static EngineTypesResolver()
    {
        // The second type argument is the type of the numbers that a value consists of, so Color32
        // is handled as bytes and Color as floats.
        Add<Vector2, float>();
        Add<Vector3, float>();
        Add<Vector4, float>();
        Add<Vector2Int, int>();
        Add<Vector3Int, int>();
        Add<Quaternion, float>();
        Add<Matrix, float>();
        Add<Color, float>();
        Add<Color32, byte>();
        Add<Box, float>();
        Add<BoxInt, int>();
        Add<Area, float>();
        Add<AreaInt, int>();
        Add<RangeInt, int>();
        Add<CurveKey, float>();
        Add<LayerMask, int>();
        Add<ColorKey, float>();
        Add<AlphaKey, float>();
    }

    public IMessagePackFormatter<T>? GetFormatter<T>() => FormatterCache<T>.Formatter;

    /// <summary>
    /// Listing a type twice makes Dictionary.Add throw, and the resolver then cannot be used at
    /// all.
    /// </summary>
    static void Add<T, TNumber>()
        where T : unmanaged
        where TNumber : unmanaged
    {
        var formatter = new NumbersFormatter<T, TNumber>();
        s_formatters.Add(typeof(T), formatter);
        // Vector3? is a type of its own to the lookup and needs its own entry. The wrapper handles
        // null and leaves the rest to the same formatter.
        s_formatters.Add(typeof(T?), new StaticNullableFormatter<T>(formatter));
    }

    static class FormatterCache<T>
    {
        public static readonly IMessagePackFormatter<T>? Formatter = (IMessagePackFormatter<T>?)s_formatters.GetValueOrDefault(typeof(T));
    }
}
