namespace Corvel.Engine;

/// <summary>Copies of a document would share the object in a field whose class nobody knows how to copy.</summary>
public sealed class AuthoredFieldsCheck : IContentCheck
{
    public void Check(Action<string> fault)
    {
        foreach (var type in Classes.All)
        foreach (var field in Fields.Of(type))
            if (!Fields.IsStorable(field.Type))
                fault($"{type.Name}.{field.Name} cannot be copied: its class {field.Type.Name} has to be marked [Authored]");
    }
}
