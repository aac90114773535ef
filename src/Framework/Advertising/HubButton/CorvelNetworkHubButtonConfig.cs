/*
 * Turns the settings of one place from a loose table into a typed value, and part of them back
 * into named pairs. FromHashtable starts with Empty and overwrites a field only when its key is
 * there, so Empty holds the defaults. ToList leaves out the offset and the kinds of button.
 */
using System.Collections;
using System.Globalization;
using Corvel.Advertising;

namespace Corvel.CorvelNetwork;

public static class CorvelNetworkHubButtonConfig
{
    /// <summary>How the button behaves at one place.</summary>
    public record struct LocationEntry
    {
        public const string AppCycleTimeInSecondsKey = "AppCycleTimeInSecs";
        public const string CycleStartDelayInSecondsKey = "CycleStartDelayInSecs";
        public const string EnabledForFreeUserKey = "EnabledForFreeUser";
        public const string EnabledForPaidUserKey = "EnabledForPaidUser";
        public const string ButtonOffsetPercentageKey = "ButtonOffsetPercentage";
        const string ButtonTypesKey = "ButtonTypes";

        /// <summary>
        /// Both switches are left unset and so are false: a place whose table names neither never
        /// passes ShouldShow.
        /// </summary>
        public static readonly LocationEntry Empty = new()
        {
            AppCycleTimeInSecs = 5,
            CycleStartDelayInSecs = 10,
            ButtonOffsetPercentage = "0,0",
            ButtonTypes = ["Complex"],
        };

        public int AppCycleTimeInSecs;
        public int CycleStartDelayInSecs;
        public bool EnabledForFreeUser;

        /// <summary>This one decides.</summary>
        public bool EnabledForPaidUser;

        /// <summary>Towards the parent's origin, across and up.</summary>
        public string ButtonOffsetPercentage;
        public List<string> ButtonTypes;

        /// <summary>What the table lacks stays as in `Empty`; a value of a wrong kind is an error.</summary>
        public static LocationEntry FromHashtable(Hashtable table)
        {
            // The struct is copied but its list is shared: until a ButtonTypes key comes, the
            // entry holds the very list of Empty, which must not be changed in place. An empty
            // table thus gives a value equal to Empty.
            var entry = Empty;
            // Convert takes other number types and text too: 7.0 and "7" both give 7. A key that
            // holds null gives 0, not the default.
            if (table.ContainsKey(AppCycleTimeInSecondsKey))
                entry.AppCycleTimeInSecs = Convert.ToInt32(table[AppCycleTimeInSecondsKey], CultureInfo.InvariantCulture);
            if (table.ContainsKey(CycleStartDelayInSecondsKey))
                entry.CycleStartDelayInSecs = Convert.ToInt32(table[CycleStartDelayInSecondsKey], CultureInfo.InvariantCulture);
            // Unlike the numbers, this is a plain unboxing: the text "true" or a null throws.
            if (table.ContainsKey(EnabledForFreeUserKey))
                entry.EnabledForFreeUser = (bool)table[EnabledForFreeUserKey]!;
            if (table.ContainsKey(EnabledForPaidUserKey))
                entry.EnabledForPaidUser = (bool)table[EnabledForPaidUserKey]!;
            if (table.ContainsKey(ButtonOffsetPercentageKey))
                entry.ButtonOffsetPercentage = (string)table[ButtonOffsetPercentageKey]!;
            if (table.ContainsKey(ButtonTypesKey))
                entry.ButtonTypes = table.Texts(ButtonTypesKey, [.. Empty.ButtonTypes]);
            return entry;
        }

        /// <summary>When the button shows and how fast it goes on, under the names of the document.</summary>
        public readonly List<KeyValuePair<string, object>> ToList() =>
            [
                new(AppCycleTimeInSecondsKey, AppCycleTimeInSecs),
                new(CycleStartDelayInSecondsKey, CycleStartDelayInSecs),
                new(EnabledForFreeUserKey, EnabledForFreeUser),
                new(EnabledForPaidUserKey, EnabledForPaidUser),
            ];
    }
}
