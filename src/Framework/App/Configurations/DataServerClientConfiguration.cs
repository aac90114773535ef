using System.Collections;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Configurations;

/// <summary>The client's own addresses.</summary>
public sealed class DataServerClientConfiguration : Filtering.FilterableConfiguration
{
    Hashtable _shipped = [];

    public override string Key => "DataServerClient";
    protected internal override bool IsCacheEnabled => false;
    public string ProductionURL { get; private set; } = "";
    public string DevelopmentURL { get; private set; } = "";

    /// <summary>The shipped addresses count until the server tells others: where else would it be asked?</summary>
    protected override void OnWake()
    {
        base.OnWake();
        var document = Create<JsonFile>();
        document.Initialize(DataServerClient.GetResourcesFilePath(Key));
        _shipped = document.Values;
        LoadFromJsonFile(document);
    }

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (!ContainsContent(document))
            return;
        DevelopmentURL = Address(document, nameof(DevelopmentURL));
        ProductionURL = Address(document, nameof(ProductionURL));
    }

    string Address(JsonFile document, string key) => document.Values.GetValue(key, _shipped.GetValue(key, "")) ?? "";
}
