using System.Collections;
using Corvel.Configurations.Constants;

namespace Corvel.Configurations.Filtering;

public sealed class RegionFilter : ConfigurationFilter
{
    protected override bool AreRequirementsMet(Hashtable entry)
    {
        if (entry["Countries"] is not ArrayList countries)
            return false;
        if (countries.Contains(CountryCodes.Wildcard))
            return true;
        string country = DataServerClient.ClientCountryCode;
        if (country == CountryCodes.Unknown || !countries.Contains(country))
            return false;
        return entry["Regions"] is not ArrayList { Count: > 0 } regions
            || regions.Contains(DataServerClient.ClientRegionCode)
            || regions.Contains(CountryCodes.Wildcard);
    }
}
