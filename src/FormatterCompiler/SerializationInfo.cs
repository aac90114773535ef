using System.Reflection;
using MessagePack;

namespace Corvel.FormatterCompiler;

/// <summary>How the library describes a data type. It keeps that description to itself, so its class is reached by name.</summary>
sealed class SerializationInfo
{
    const BindingFlags Any = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;
    static readonly MethodInfo analysis = typeof(MessagePackSerializer)
        .Assembly.GetType("MessagePack.Internal.ObjectSerializationInfo", true)!
        .GetMethod("CreateOrNull", Any)!;

    SerializationInfo(object info)
    {
        IsClass = Get<bool>(info, "IsClass");
        HasIntegerKeys = Get<bool>(info, "IsIntKey");
        NeedsResolver = Get<bool>(info, "ShouldUseFormatterResolver");
        Constructor = Get<ConstructorInfo?>(info, "BestmatchConstructor");
        object[] members = Get<object[]>(info, "Members");
        Members = Array.ConvertAll(members, m => new SerializedMember(m, Get<MemberInfo>(m, "MemberInfo")));
        ConstructorMembers = Array.ConvertAll(Get<object[]>(info, "ConstructorParameters"), p =>
            Members[Array.IndexOf(members, Get<object>(p, "MemberInfo"))]
        );
    }

    public bool IsClass { get; }
    public bool HasIntegerKeys { get; }
    public bool NeedsResolver { get; }
    public ConstructorInfo? Constructor { get; }
    public SerializedMember[] Members { get; }

    /// <summary>The member that each parameter of the constructor takes its value from.</summary>
    public SerializedMember[] ConstructorMembers { get; }

    /// <summary>None for a type that is not marked as data.</summary>
    public static SerializationInfo? Of(Type type)
    {
        const bool forceStringKey = false;
        const bool contractless = false;
        const bool allowPrivate = true;
        const bool dynamicMethod = false;
        object? info = analysis.Invoke(
            null,
            BindingFlags.DoNotWrapExceptions,
            null,
            [type, forceStringKey, contractless, allowPrivate, dynamicMethod],
            null
        );
        return info is null ? null : new SerializationInfo(info);
    }

    internal static T Get<T>(object from, string name) => (T)from.GetType().GetProperty(name, Any)!.GetValue(from)!;
}
