using System.Collections;

namespace Corvel.Configurations.Filtering;

/// <summary>A condition on each entry; the overrides of those that meet it are merged, later ones over earlier.</summary>
public abstract class ConfigurationFilter : IFilter
{
    public class FilterKeySet
    {
        public string Overrides => "Overrides";
    }

    protected virtual FilterKeySet FilterKeys { get; } = new();

    public virtual void Process(FilterableConfiguration configuration, object data) =>
        configuration.Live?.SetOverrides(GetOverrides(data as ArrayList));

    protected abstract bool AreRequirementsMet(Hashtable entry);

    protected Hashtable GetOverrides(ArrayList? entries)
    {
        Hashtable result = [];
        foreach (var entry in (entries ?? []).OfType<Hashtable>())
            if (AreRequirementsMet(entry) && entry[FilterKeys.Overrides] is Hashtable overrides)
                foreach (DictionaryEntry e in overrides)
                    if (e.Key is string { Length: > 0 })
                        result[e.Key] = e.Value;
        return result;
    }
}
