using Newtonsoft.Json.Serialization;

namespace Corvel.Serialization.Json;

/// <summary>Structures get no "$id": nothing can refer to them.</summary>
sealed class ContractResolver : DefaultContractResolver
{
    protected override JsonObjectContract CreateObjectContract(Type objectType)
    {
        var contract = base.CreateObjectContract(objectType);
        if (objectType.IsValueType)
            contract.IsReference = false;
        return contract;
    }
}
