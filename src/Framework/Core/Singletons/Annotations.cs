/*
 * Carries constructor values for tools to read by reflection. The two conditional marks share a
 * base that holds a field name, and differ in the flag they pass: hide gives true, show gives
 * false.
 */
namespace Corvel.Attributes;

/// <summary>Marks for tools that edit documents; they have no effect on the running game.</summary>
public sealed class BitmaskAttribute(Type propertyType) : Attribute
{
    public Type PropertyType { get; } = propertyType;
}

public sealed class CorvelHideInInspectorAttribute : Attribute;

public sealed class CorvelInitializeOnLoadAttribute : Attribute;

public sealed class DisplayNameAttribute(string displayName) : Attribute
{
    public string DisplayName { get; } = displayName;
}

public sealed class NonNegativeAttribute : Attribute;

public sealed class ReadOnlyAttribute : Attribute;

public abstract class ConditionalAttribute(string conditionalFieldName, bool isInverted) : Attribute
{
    /// <summary>
    /// An attribute is constructed when reflection reads it, so a null name throws then and not
    /// where the mark is written.
    /// </summary>
    public string ConditionalFieldName { get; } = conditionalFieldName ?? throw new ArgumentNullException(nameof(conditionalFieldName));
    public bool IsInverted { get; } = isInverted;
}

public sealed class ConditionalHideAttribute(string conditionalFieldName) : ConditionalAttribute(conditionalFieldName, true);

public sealed class ConditionalShowAttribute(string conditionalFieldName) : ConditionalAttribute(conditionalFieldName, false);
