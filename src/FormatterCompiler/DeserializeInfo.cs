using System.Reflection.Emit;

namespace Corvel.FormatterCompiler;

/// <summary>Where the value of a member goes while an object is read: straight into the object, unless it has a temporary.</summary>
sealed class DeserializeInfo(SerializedMember member)
{
    public SerializedMember Member { get; } = member;
    public LocalBuilder? Temporary { get; init; }
    public LocalBuilder? WasRead { get; init; }
}
