namespace Corvel.Engine;

/// <summary>Where an empty reference field looks for its value when a document is read.</summary>
public enum FindIn
{
    Nowhere,
    Self,
    Parents,
    Children,
}

/// <summary>
/// On a field or property: part of documents and copies although it is not a public field. On a class or structure that is no
/// engine object: a record whose authored fields are stored inside the field that holds it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute(params string[] formerNames) : Attribute
{
    public string[] FormerNames { get; } = formerNames;
    public FindIn Find { get; set; }
}

/// <summary>A public field that documents and copies leave alone.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotAuthoredAttribute : Attribute;

/// <summary>Components that are added first, unless the object has them.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class NeedsAttribute(params Type[] types) : Attribute
{
    public Type[] Types { get; } = types;
}

/// <summary>Documents, clip events and messages may call this operation by name. It has no argument or one.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CallableAttribute : Attribute;

/// <summary>Runs before the authored fields are written or copied.</summary>
public interface IBeforeWrite
{
    void BeforeWrite();
}

/// <summary>Runs after the authored fields were read or copied, before anything wakes.</summary>
public interface IAfterRead
{
    void AfterRead();
}

/// <summary>A static field that goes on into the next game of one process, as work on other threads does (<see cref="Statics"/>).</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LastsAttribute : Attribute;
