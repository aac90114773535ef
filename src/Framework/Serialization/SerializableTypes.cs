using System.Collections.Concurrent;
using System.Collections.ObjectModel;

namespace Corvel.Serialization;

/// <summary>
/// The types that stored data may name. Data naming another one are refused as if it did not exist. What the caller asks for
/// and what its members declare needs no registration; what stands in members of a base type, an interface or `object` does.
/// </summary>
public static class SerializableTypes
{
    static readonly TypeNames s_registered = new();
    static readonly ConcurrentDictionary<Type, TypeNames> s_declared = [];

    static SerializableTypes()
    {
        Type[] values =
        [
            typeof(object),
            typeof(bool),
            typeof(char),
            typeof(sbyte),
            typeof(byte),
            typeof(short),
            typeof(ushort),
            typeof(int),
            typeof(uint),
            typeof(long),
            typeof(ulong),
            typeof(float),
            typeof(double),
            typeof(decimal),
            typeof(string),
            typeof(DateTime),
            typeof(DateTimeOffset),
            typeof(TimeSpan),
            typeof(Guid),
            typeof(Uri),
            typeof(Version),
            typeof(Nullable<>),
            typeof(KeyValuePair<,>),
        ];
        Type[] collections =
        [
            typeof(List<>),
            typeof(Dictionary<,>),
            typeof(HashSet<>),
            typeof(Queue<>),
            typeof(Stack<>),
            typeof(LinkedList<>),
            typeof(SortedDictionary<,>),
            typeof(SortedList<,>),
            typeof(SortedSet<>),
            typeof(Collection<>),
            typeof(ReadOnlyCollection<>),
            typeof(ConcurrentDictionary<,>),
        ];
        Type[] engineValues =
        [
            typeof(Vector2),
            typeof(Vector3),
            typeof(Vector4),
            typeof(Vector2Int),
            typeof(Vector3Int),
            typeof(Quaternion),
            typeof(Matrix),
            typeof(Color),
            typeof(Color32),
            typeof(Box),
            typeof(BoxInt),
            typeof(Area),
            typeof(AreaInt),
            typeof(RangeInt),
            typeof(LayerMask),
            typeof(Curve),
            typeof(Gradient),
            typeof(AssetKey),
            typeof(SerializableType),
        ];
        foreach (var type in (Type[])[.. values, .. collections, .. engineValues])
            s_registered.Add(type);
    }

    /// <summary>Lets stored data name the type and whatever its members declare.</summary>
    public static void Register<T>() => Register(typeof(T));

    public static void Register(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        s_registered.Add(type);
    }

    /// <summary>The registered type of a name such as "Corvel.Engine.Vector2, Corvel.Engine", or none.</summary>
    public static Type? Find(string name)
    {
        ArgumentNullException.ThrowIfNull(name);
        return s_registered.Find(name);
    }

    /// <summary>Looks also among what the wanted type declares.</summary>
    internal static Type? Find(string name, Type wanted) =>
        s_declared
            .GetOrAdd(wanted, static type =>
            {
                var names = new TypeNames(s_registered);
                names.Add(type);
                return names;
            })
            .Find(name);
}
