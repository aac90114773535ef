using System.Collections;
using System.Collections.Concurrent;
using Newtonsoft.Json.Serialization;

namespace Corvel.Serialization.Json;

/// <summary>
/// Only what is made before its content is read gets an "$id". Nothing can refer to a structure, and with an "$id" the library refuses to
/// read arrays and other collections that are made last.
/// </summary>
sealed class ContractResolver : DefaultContractResolver
{
    protected override JsonContract CreateContract(Type objectType)
    {
        var contract = base.CreateContract(objectType);
        if (objectType.IsValueType || (contract is JsonArrayContract or JsonDictionaryContract && !IsMadeFirst(objectType)))
            contract.IsReference = false;
        return contract;
    }

    protected override JsonArrayContract CreateArrayContract(Type objectType)
    {
        var contract = base.CreateArrayContract(objectType);
        if (IsA(objectType, typeof(Stack<>)) || IsA(objectType, typeof(ConcurrentStack<>)))
        {
            contract.HasParameterizedCreator = true;
            contract.OverrideCreator = read => MakeStack(objectType, (IList)read[0]!);
        }
        return contract;
    }

    static bool IsMadeFirst(Type type) =>
        type.GetConstructor(Type.EmptyTypes) is not null
        && Array.Exists(type.GetInterfaces(), i => i == typeof(IList) || i == typeof(IDictionary) || IsA(i, typeof(ICollection<>)));

    static bool IsA(Type type, Type generic) => type.IsGenericType && type.GetGenericTypeDefinition() == generic;

    /// <summary>It was written from the top, and is built from the bottom.</summary>
    static object MakeStack(Type type, IList items)
    {
        for (int top = 0, bottom = items.Count - 1; top < bottom; top++, bottom--)
            (items[top], items[bottom]) = (items[bottom], items[top]);
        return Activator.CreateInstance(type, items)!;
    }
}
