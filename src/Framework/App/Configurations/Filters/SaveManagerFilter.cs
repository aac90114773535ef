using System.Collections;
using Corvel.Extensions;
using Corvel.Saving;

namespace Corvel.Configurations.Filtering;

public sealed class SaveManagerFilter : AnyAllFilter
{
    enum EValueTypes
    {
        Int,
        Float,
        Bool,
        String,
    }

    protected override AnyAllKeySet AnyAllFilterKeys { get; } = new("AnyKeyValuePairs", "AllKeyValuePairs");

    protected override bool IsAnyValid(ArrayList list) => list.Cast<object?>().Any(Holds);

    protected override bool IsAllValid(ArrayList list) => list.Cast<object?>().Where(e => e is not null).All(Holds);

    static bool Holds(object? element)
    {
        if (element is not Hashtable expectation || SaveManager.Present is not { } saves)
            return false;
        string key = expectation.GetValue("Key", "");
        if (string.IsNullOrEmpty(key) || !saves.ContainsKey(key) && !saves.ContainsEncryptedKey(key))
            return false;
        return expectation.GetValue("ValueType", EValueTypes.Int) switch
        {
            EValueTypes.Float => saves.Load(key, 0f) == expectation.GetValue("ExpectedValue", 0f),
            EValueTypes.Bool => saves.Load(key, false) == expectation.GetValue("ExpectedValue", false),
            EValueTypes.String => expectation.GetValue<string?>("ExpectedValue") is { } text && saves.Load(key, "") == text,
            _ => saves.Load(key, 0) == expectation.GetValue("ExpectedValue", 0),
        };
    }
}
