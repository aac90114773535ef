/*
 * Finds the methods that read or write simple types directly. For a type outside the set the
 * answer is null, which sends the caller on to a formatter.
 */
using System.Reflection;
using MessagePack;

namespace Corvel.FormatterCompiler;

/// <summary>Values that the writer and the reader take without a formatter.</summary>
static class Primitives
{
    static readonly HashSet<Type> direct =
    [
        typeof(short),
        typeof(int),
        typeof(long),
        typeof(ushort),
        typeof(uint),
        typeof(ulong),
        typeof(float),
        typeof(double),
        typeof(bool),
        typeof(byte),
        typeof(sbyte),
        typeof(char),
    ];

    public static MethodInfo? Writer(Type type) => direct.Contains(type) ? typeof(MessagePackWriter).GetMethod("Write", [type]) : null;

    /// <summary>
    /// The reader's methods are named after the runtime's type names: float gives ReadSingle, short
    /// ReadInt16.
    /// </summary>
    public static MethodInfo? Reader(Type type) => direct.Contains(type) ? typeof(MessagePackReader).GetMethod("Read" + type.Name) : null;
}
