using System.Collections;

namespace Corvel.Configurations.Filtering;

public abstract class AnyAllFilter : ConfigurationFilter
{
    public class AnyAllKeySet(string any, string all)
    {
        public string AnyKey => any;
        public string AllKey => all;
    }

    protected abstract AnyAllKeySet AnyAllFilterKeys { get; }

    protected override bool AreRequirementsMet(Hashtable entry)
    {
        var any = entry[AnyAllFilterKeys.AnyKey] as ArrayList ?? [];
        var all = entry[AnyAllFilterKeys.AllKey] as ArrayList ?? [];
        return any.Count + all.Count > 0 && (any.Count == 0 || IsAnyValid(any)) && (all.Count == 0 || IsAllValid(all));
    }

    protected abstract bool IsAnyValid(ArrayList list);
    protected abstract bool IsAllValid(ArrayList list);
}
