/*
 * Holds the settings for age gates, with working defaults from the start, and fills them from JSON
 * in LoadFromJsonFile. Kinds arrive as names and go through AgeGate.GetChallengeType, so an
 * unknown name becomes Default instead of an error. GetLocationOverride then answers which kind a
 * place should use. AgeGate takes its age limits, exit gate pictures and logo setting from here
 * when it creates a challenge.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.AgeGates;

/// <summary>What gates ask, all of them or those at certain places, and how old people can be.</summary>
public class AgeGateConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string MaximumAge = "MaximumAge";
        public const string MinimumAge = "MinimumAge";
        public const string ShowCloseButton = "ShowCloseButton";
        public const string AgeEnteredDelay = "AgeEnteredDelay";
        public const string FullScreenCloseButtonEnabled = "FullScreenCloseButtonEnabled";
        public const string DefaultAgeGateChallengeType = "DefaultAgeGateChallengeType";
        public const string ShowESRBLogoInExitGate = "ShowESRBLogoInExitGate";
        public const string ExitGateImages = "ExitGateImages";
        public const string AgeGateOverrides = "AgeGateOverrides";
    }

    public static class Defaults
    {
        /// <summary>
        /// Tied to the challenge's own constants, so a gate without settings and one with untouched
        /// settings agree.
        /// </summary>
        public const int MaximumAge = AgeGateChallenge.DefaultMaxAge;
        public const int MinimumAge = AgeGateChallenge.DefaultMinAge;
        public static readonly IReadOnlyList<string> ExitGateImages =
        [
            "APPLE",
            "CLOUD",
            "FLOWER",
            "HEART",
            "HOUSE",
            "LEAF",
            "AIRPLANE",
            "STAR",
            "SUN",
        ];
    }

    /// <summary>
    /// Kinds by place, for places that differ from the general kind. The comparison is exact,
    /// including upper and lower case.
    /// </summary>
    readonly Dictionary<string, AgeGateChallengeType> _overridenChallengeLocations = [];

    public override string Key => "AgeGate";
    public int MaximumAge { get; private set; } = Defaults.MaximumAge;
    public int MinimumAge { get; private set; } = Defaults.MinimumAge;
    public bool ShowCloseButton { get; private set; } = true;
    public float AgeEnteredDelay { get; private set; }
    public bool FullScreenCloseButtonEnabled { get; private set; } = true;
    /// <summary>
    /// The general kind, used for places without an override. It is Default until a file names
    /// another.
    /// </summary>
    public AgeGateChallengeType AgeGateChallengeType { get; private set; }
    public bool ShowESRBLogoInExitGate { get; private set; } = true;
    public IReadOnlyList<string> ExitGateImages { get; private set; } = Defaults.ExitGateImages;

    protected override void LoadFromJsonFile(JsonFile? jsonFile)
    {
        // Without a file or values, what was loaded before stays in force.
        if (jsonFile == null || jsonFile.Values is not { } values)
            return;
        // The fallback is the fixed default and not the present value, so a setting that
        // disappears from a later file does not keep its old value.
        MaximumAge = values.GetValue(Keys.MaximumAge, Defaults.MaximumAge);
        MinimumAge = values.GetValue(Keys.MinimumAge, Defaults.MinimumAge);
        ShowCloseButton = values.GetValue(Keys.ShowCloseButton, true);
        AgeEnteredDelay = values.GetValue(Keys.AgeEnteredDelay, 0f);
        FullScreenCloseButtonEnabled = values.GetValue(Keys.FullScreenCloseButtonEnabled, true);
        AgeGateChallengeType = AgeGate.GetChallengeType(
            values.GetValue(Keys.DefaultAgeGateChallengeType, AgeGateChallengeType.Default).ToString()
        );
        ShowESRBLogoInExitGate = values.GetValue(Keys.ShowESRBLogoInExitGate, true);
        // Entries that are not strings are dropped: "SUN", 3, "STAR" gives SUN and STAR. A list
        // that is present but empty stays empty; the default pictures come in only when there is
        // no list.
        ExitGateImages = values[Keys.ExitGateImages] is IList images ? [.. images.OfType<string>()] : Defaults.ExitGateImages;
        if (values[Keys.AgeGateOverrides] is not Hashtable overrides)
            return;
        // A new table replaces the old one whole, so places it no longer names go back to the
        // general kind.
        _overridenChallengeLocations.Clear();
        // Keys must be strings, or the cast throws. A value that is not a string turns into null
        // and so into Default.
        foreach (DictionaryEntry entry in overrides)
            _overridenChallengeLocations[(string)entry.Key] = AgeGate.GetChallengeType(entry.Value as string);
    }

    /// <summary>
    /// A place that is listed with an unknown name returns Default, not the general kind; only a
    /// place that is not listed falls back to that.
    /// </summary>
    public AgeGateChallengeType GetLocationOverride(string location) =>
        _overridenChallengeLocations.GetValueOrDefault(location, AgeGateChallengeType);
}
