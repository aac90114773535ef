using System.Collections;
using Corvel.Configurations.Extensions;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Configurations.Filtering;

/// <summary>A configuration whose document may hold values that count only on devices that meet a condition.</summary>
public abstract class FilterableConfiguration : DynamicConfiguration
{
    const string Tag = "FilterableConfiguration";
    const string FiltersKey = "Filters";
    const string PriorityKey = "Priority";
    const string ContentKey = "Content";
    const string FilterNamespace = "Corvel.Configurations.Filtering";

    readonly Hashtable _overrides = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        FilterStatusHandler.RegisterCallback(ReloadOverrides);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        FilterStatusHandler.DeregisterCallback(ReloadOverrides);
    }

    protected override void Preprocess(JsonFile document)
    {
        if (document == null)
            return;
        _overrides.Clear();
        document.Unfiltered ??= JsonFileExtensions.Clone(document.Values);
        ProcessFilters(document, this);
        ApplyOverrides(document, _overrides);
    }

    /// <summary>Begins from the document as it came, so that values of a filter that no longer holds are gone.</summary>
    public virtual void ReloadOverrides()
    {
        if (Configuration is not { } document)
            return;
        var again = document.Clone();
        if (document.Unfiltered is { } own)
            again.Values = JsonFileExtensions.Clone(own)!;
        Apply(again);
    }

    protected virtual void ApplyOverrides(JsonFile? document, Hashtable overrides)
    {
        if (document == null)
            return;
        foreach (DictionaryEntry e in overrides)
            document.Values[e.Key] = e.Value;
        LoadFromJsonFile(document);
    }

    public void SetOverrides(Hashtable overrides)
    {
        foreach (DictionaryEntry e in overrides)
            _overrides[e.Key] = e.Value;
    }

    public static T? GetRootObject<T>(JsonFile? document, string key) =>
        document == null || string.IsNullOrEmpty(key) ? default : document.Values.GetValue<T?>(key);

    public static void ProcessFilters(JsonFile? document, FilterableConfiguration configuration)
    {
        if (GetRootObject<Hashtable>(document, FiltersKey) is not { } filters)
            return;
        SortedList<int, (string Kind, object Content)> sorted = [];
        foreach (DictionaryEntry e in filters)
        {
            if (e.Key is not string { Length: > 0 } kind || e.Value is null)
                continue;
            if (e.Value is Hashtable table)
            {
                int priority = table.GetValue(PriorityKey, 0);
                while (sorted.ContainsKey(priority))
                    priority--;
                sorted[priority] = (kind, table);
            }
            else
                PrioritizeOldFilterFormat(sorted, document!.FileKey, kind, e.Value);
        }
        foreach (var (kind, raw) in sorted.Values)
        {
            var filter = CreateInstance<IFilter>(kind, FilterNamespace);
            object? content = raw is Hashtable table ? table[ContentKey] as ArrayList : raw;
            if (content is null)
                continue;
            if (filter is null)
                Zizorada.LogErrorFormat(
                    Tag,
                    "The Filter Type '{0}' could not be found. This filter was requested by the json file '{1}'. You might have a spelling mistake in the filter name or an out of date module.",
                    kind,
                    document!.FileKey
                );
            else
                filter.Process(configuration, content);
        }
    }

    public static void PrioritizeOldFilterFormat(
        SortedList<int, (string Kind, object Content)> sorted,
        string fileKey,
        string kind,
        object content
    )
    {
        Zizorada.LogWarningFormat(
            Tag,
            "Old format of filter detected for JSON: {0}. This may still work but filter priorities or content could be wrong when dealing with multiple filters.",
            fileKey
        );
        int priority = 0;
        while (sorted.ContainsKey(priority))
            priority--;
        sorted[priority] = (kind, content);
    }

    public static T? CreateInstance<T>(string typeName, string typeNamespace)
        where T : class
    {
        if (string.IsNullOrEmpty(typeName))
            return null;
        string name = string.IsNullOrEmpty(typeNamespace) ? typeName : $"{typeNamespace}.{typeName}";
        if (typeof(FilterableConfiguration).Assembly.GetType(name) is { IsAbstract: false } type && typeof(T).IsAssignableFrom(type))
            return (T?)Activator.CreateInstance(type);
        Zizorada.LogExceptionFormat(Tag, "Invalid filter type: \"{0}\".", name);
        return null;
    }
}
