using System.Collections;

namespace Corvel.Advertising;

public class AdvertisementAdConfig
{
    /// <summary>What stands between the child and the first promotion.</summary>
    public enum eWarningViewAction
    {
        NONE,
        AGE_GATE,
        MESSAGE_BOX,
        MESSAGE_BOX_AGE_GATE,
        AGE_GATE_MESSAGE_BOX,
    }

    /// <summary>Once something was shown at one of the first places, only white-listed entries are shown at the second ones.</summary>
    public record struct ConditionalRule
    {
        public static readonly ConditionalRule Empty = new()
        {
            LocationsCheckedForCondition = ["LocationName1"],
            SkipDisplayForTheseLocations = ["LocationName2"],
            ServicesToCheck = ["DefaultService1", "DefaultService2"],
        };

        public string[] LocationsCheckedForCondition;
        public string[] SkipDisplayForTheseLocations;

        /// <summary>None means all.</summary>
        public string[] ServicesToCheck;

        public static ConditionalRule FromHashtable(Hashtable table)
        {
            var rule = Empty;
            if (table.ContainsKey(nameof(LocationsCheckedForCondition)))
                rule.LocationsCheckedForCondition = [.. table.Texts(nameof(LocationsCheckedForCondition))];
            if (table.ContainsKey(nameof(SkipDisplayForTheseLocations)))
                rule.SkipDisplayForTheseLocations = [.. table.Texts(nameof(SkipDisplayForTheseLocations))];
            if (table.ContainsKey(nameof(ServicesToCheck)))
                rule.ServicesToCheck = [.. table.UpperCaseTexts(nameof(ServicesToCheck))];
            return rule;
        }
    }
}
