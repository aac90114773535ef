/*
 * Describes what may be shown at one place, and carries it between a service's document and the
 * code. FromHashtable starts from a copy of Empty and replaces what the table holds; ToList and
 * ToHashtable write the same keys back. CheckRequiredKeys compares the entry's conditions with the
 * saved values and changes nothing. As a struct an entry is copied on assignment, but the table in
 * RequiredKeys is shared between the copies.
 */
using System.Collections;
using System.Globalization;
using Corvel.Extensions;
using Corvel.Saving;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

public static partial class AdConfig
{
    /// <summary>One place and what may be shown there. Two entries are equal when all their fields are.</summary>
    public record struct AdEntry
    {
        /// <summary>
        /// Fields not named here are 0 or false, so an entry is off until its table enables it.
        /// Entries without required keys share this one empty table, so it must not be filled.
        /// </summary>
        public static readonly AdEntry Empty = new()
        {
            LocationPrefix = "",
            Location = "Default",
            Id = "",
            Type = nameof(AdConfig.AdType.Video),
            ShowRewardGate = true,
            ShowExitGate = true,
            ShowCloseButton = true,
            CloseAutomatically = true,
            ConfigLocation = 1,
            CanSmallClick = true,
            EntryPoint = "Default",
            RequiredKeys = [],
            CurrencyType = nameof(eCurrencyType.None),
        };

        public string? LocationPrefix;
        public string? Location;

        /// <summary>What the service loads.</summary>
        public string? Id;
        /// <summary>
        /// The name of an AdType as text, not the enum value.
        /// </summary>
        public string? Type;
        public int Orientation;
        public int CloseButtonTimer;

        /// <summary>The lowest is shown first.</summary>
        public int Priority;
        public bool UseAgeGate;
        public bool ShowRewardGate;
        public bool ShowExitGate;
        public bool ShowCloseButton;
        public bool CloseAutomatically;
        public bool UseBumperPage;
        public int ConfigLocation;
        public bool CanSmallClick;
        public bool IsWhiteListed;

        /// <summary>Every how many attempts; 0 is never.</summary>
        public int PaidFrequency;
        public int UnpaidFrequency;
        public int SecondsBetweenInterstitials;
        public bool Enabled;
        public string? EntryPoint;

        /// <summary>Saved values that must be as they stand here.</summary>
        public Hashtable? RequiredKeys;
        /// <summary>
        /// GetRewardCurrencyValue takes it from the loaded entry only when it is above 0, and
        /// otherwise looks in the documents.
        /// </summary>
        public int CurrencyValue;
        public string? CurrencyType;

        /// <summary>Counts for rewards only; 0 is no limit.</summary>
        public int MaxAdsPerDay;

        /// <summary>
        /// An example list with one entry, built anew at each read, so changing it does not touch
        /// Empty.
        /// </summary>
        public static List<Hashtable> JsonData =>
            [
                new()
                {
                    [Keys.ENABLED] = Empty.Enabled,
                    [Keys.ID] = Empty.Id,
                    [Keys.LOCATION] = Empty.Location,
                    [Keys.PAID_FREQUENCY] = Empty.PaidFrequency,
                },
            ];

        /// <summary>What the table lacks stays as in `Empty`.</summary>
        public static AdEntry FromHashtable(Hashtable? table)
        {
            // A copy: the assignments below leave Empty as it is.
            var entry = Empty;
            // Without a table the caller still gets a usable entry, though one that is not
            // enabled.
            if (table is null)
            {
                LogMessage(eLevel.WARNING, "Hashtable expected for parameter 'table'. Different type was received.");
                return entry;
            }
            entry.LocationPrefix = Text(table, Keys.LOCATION_PREFIX, entry.LocationPrefix);
            entry.Location = Text(table, Keys.LOCATION, entry.Location);
            entry.Id = Text(table, Keys.ID, entry.Id);
            entry.Type = Text(table, Keys.TYPE, entry.Type);
            entry.Orientation = table.GetValue(Keys.ORIENTATION, entry.Orientation);
            entry.CloseButtonTimer = table.GetValue(Keys.CLOSE_BUTTON_TIMER, entry.CloseButtonTimer);
            entry.Priority = table.GetValue(Keys.PRIORITY, entry.Priority);
            entry.ShowRewardGate = Flag(table, Keys.SHOW_REWARD_GATE, entry.ShowRewardGate);
            entry.ShowCloseButton = Flag(table, Keys.SHOW_CLOSE_BUTTON, entry.ShowCloseButton);
            entry.CloseAutomatically = Flag(table, Keys.CLOSE_AUTOMATICALLY, entry.CloseAutomatically);
            entry.UseBumperPage = Flag(table, Keys.USE_BUMPER_PAGE, entry.UseBumperPage);
            entry.ConfigLocation = table.GetValue(Keys.CONFIG_LOCATION, entry.ConfigLocation);
            entry.CanSmallClick = Flag(table, Keys.CAN_SMALL_CLICK, entry.CanSmallClick);
            entry.IsWhiteListed = Flag(table, Keys.IS_WHITE_LISTED, entry.IsWhiteListed);
            entry.PaidFrequency = table.GetValue(Keys.PAID_FREQUENCY, entry.PaidFrequency);
            entry.UnpaidFrequency = table.GetValue(Keys.UNPAID_FREQUENCY, entry.UnpaidFrequency);
            entry.SecondsBetweenInterstitials = table.GetValue(Keys.SECONDS_BETWEEN_INTERSTITIALS, entry.SecondsBetweenInterstitials);
            entry.Enabled = Flag(table, Keys.ENABLED, entry.Enabled);
            // A value that is no table becomes null here, and CheckRequiredKeys reads null as no
            // condition.
            if (table.ContainsKey(Keys.REQUIRED_KEYS))
                entry.RequiredKeys = table[Keys.REQUIRED_KEYS] as Hashtable;
            entry.CurrencyValue = table.GetValue(Keys.CURRENCY_VALUE, entry.CurrencyValue);
            entry.CurrencyType = Text(table, Keys.CURRENCY_TYPE, entry.CurrencyType);
            entry.MaxAdsPerDay = table.GetValue(Keys.MAX_ADS_PER_DAY, entry.MaxAdsPerDay);
            return entry;
        }

        /// <summary>
        /// Only a missing key gives the default. A key whose value is not text gives null: an Id
        /// written as the number 5 is null, not an empty text.
        /// </summary>
        static string? Text(Hashtable table, string key, string? otherwise) => table.ContainsKey(key) ? table[key] as string : otherwise;

        /// <summary>
        /// Unlike Text, this gives the default for a value of the wrong kind too. The text "true"
        /// is not a bool and changes nothing.
        /// </summary>
        static bool Flag(Hashtable table, string key, bool otherwise) => table[key] is bool flag ? flag : otherwise;

        /// <summary>
        /// Holds the keys that FromHashtable reads. A field added there needs its pair here, or it
        /// is lost when an entry is written and read again.
        /// </summary>
        public readonly List<KeyValuePair<string, object?>> ToList() =>
            [
                new(Keys.LOCATION_PREFIX, LocationPrefix),
                new(Keys.LOCATION, Location),
                new(Keys.ID, Id),
                new(Keys.TYPE, Type),
                new(Keys.ORIENTATION, Orientation),
                new(Keys.CLOSE_BUTTON_TIMER, CloseButtonTimer),
                new(Keys.PRIORITY, Priority),
                new(Keys.SHOW_REWARD_GATE, ShowRewardGate),
                new(Keys.SHOW_CLOSE_BUTTON, ShowCloseButton),
                new(Keys.CLOSE_AUTOMATICALLY, CloseAutomatically),
                new(Keys.USE_BUMPER_PAGE, UseBumperPage),
                new(Keys.CONFIG_LOCATION, ConfigLocation),
                new(Keys.CAN_SMALL_CLICK, CanSmallClick),
                new(Keys.IS_WHITE_LISTED, IsWhiteListed),
                new(Keys.PAID_FREQUENCY, PaidFrequency),
                new(Keys.UNPAID_FREQUENCY, UnpaidFrequency),
                new(Keys.SECONDS_BETWEEN_INTERSTITIALS, SecondsBetweenInterstitials),
                new(Keys.ENABLED, Enabled),
                new(Keys.REQUIRED_KEYS, RequiredKeys),
                new(Keys.CURRENCY_VALUE, CurrencyValue),
                new(Keys.CURRENCY_TYPE, CurrencyType),
                new(Keys.MAX_ADS_PER_DAY, MaxAdsPerDay),
            ];

        public readonly Hashtable ToHashtable()
        {
            Hashtable table = [];
            // A null is stored under its key. Reading it back finds the key and gives null again,
            // not the default.
            foreach (var (key, value) in ToList())
                table[key] = value;
            return table;
        }

        public readonly bool CheckRequiredKeys()
        {
            if (RequiredKeys is null)
                return true;
            // All conditions must hold, and the first that fails ends the check; an empty table
            // passes. A key must be saved at all before its value is compared, so a default is not
            // taken for a saved value.
            foreach (DictionaryEntry required in RequiredKeys)
                if (required.Key is not string key || !SaveManager.Instance.ContainsKey(key) || !IsSavedAs(key, required.Value))
                    return false;
            return true;
        }

        /// <summary>Defaults that differ from what is asked: a value of another kind is no match.</summary>
        static bool IsSavedAs(string key, object? value)
        {
            var saves = SaveManager.Instance;
            // Text that does not match goes on to the number checks, so a required "5" also
            // matches a saved whole number 5.
            if (value is string { Length: > 0 } text && saves.Load(key, "") == text)
                return true;
            // The default is the opposite flag: when true is asked for, a missing value loads as
            // false and does not match.
            if (value is bool flag && saves.Load(key, !flag) == flag)
                return true;
            // Numbers of any type go through text in the invariant culture, so a decimal point is
            // read alike on every device. A double 5 becomes "5" and is compared as a whole
            // number.
            string written = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
            if (
                int.TryParse(written, NumberStyles.Any, CultureInfo.InvariantCulture, out int whole)
                && saves.Load(key, int.MinValue) == whole
            )
                return true;
            // Reached when the whole number did not match or could not be read, as with 1.5. The
            // comparison is exact, without tolerance.
            return float.TryParse(written, NumberStyles.Any, CultureInfo.InvariantCulture, out float number)
                && saves.Load(key, float.MinValue) == number;
        }
    }
}
