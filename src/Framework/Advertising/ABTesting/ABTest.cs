/*
 * Holds the single A/B test configuration and turns it into the parameter sent to the data server.
 * Initialize creates and loads it, then registers the provider, whose value comes back through
 * ParameterUriContent. The first server response is noted and the handler removed. Before
 * Initialize there is no configuration, so the parameter text is empty and eligibility cannot be
 * set.
 */
using Corvel.ABTesting.Configurations;
using Corvel.Analytics;
using Corvel.Configurations;
using Corvel.Json;

namespace Corvel.ABTesting;

/// <summary>
/// Tells the configuration server who asks, and hears from it to which test group the player belongs. What a group sees is the server's
/// business: its documents differ.
/// </summary>
public static class ABTest
{
    static ABTestConfiguration? s_configuration;
    static bool s_initialized;

    public static bool IsInitialized => s_initialized;
    public static ABTestConfiguration? Configuration => s_configuration;

    /// <summary>All that is known of the player is settled.</summary>
    public static bool IsAbInformationAvailable =>
        s_configuration is { IsLocalValuesSet: true, IsInternalSet: true } && (App.IsEditor || s_configuration.IsStoreLocationSet);

    public static void Initialize()
    {
        if (s_initialized)
            return;
        s_configuration = DataAsset.Create<ABTestConfiguration>();
        s_configuration.Name = nameof(ABTestConfiguration);
        // Subscribing before Load means that a response cannot arrive unheard.
        s_configuration.ServerResponseReceived += ServerResponseReceived;
        s_configuration.SetLocalValues();
        s_configuration.Load();
        s_initialized = true;
        // The provider is added before the flag is raised, so that requests released by the flag
        // already find the parameter.
        DataServerClient.Present?.Add(new ABTestParameterProvider());
        DataServerClient.ABTestingInitialized = true; // requests waited for the parameter
    }

    public static void ServerResponseReceived(DynamicConfiguration configuration)
    {
        if (s_configuration is null)
            return;
        // From here on a failed request no longer withdraws the player's eligibility.
        s_configuration.InitialDataServerRequestReceived = true;
        s_configuration.ServerResponseReceived -= ServerResponseReceived;
    }

    public static void SetIsUserEligible(bool isEligible) => s_configuration?.IsUserEligible = isEligible;

    public static string ParameterJsonContent(bool humanReadable = false, bool keysAlphabetical = false)
    {
        if (s_configuration is null)
            return "";
        // Only the first group is sent. An empty stand-by group is incomplete, so it yields an
        // empty list of groups.
        var group = s_configuration.UserGroups.FirstOrDefault() ?? new ABTestUserGroup();
        // Each call logs this event, including those made by reading the provider's value.
        CorvelTelemetry.LogEvent("ABTest_DetailsSent", s_configuration.Describe(group), true);
        return CorvelJson.JSONEncode(s_configuration.ToHashtable(group), humanReadable, keysAlphabetical) ?? "";
    }

    public static string ParameterUriContent(bool humanReadable = false, bool keysAlphabetical = false) =>
        Uri.EscapeDataString(ParameterJsonContent(humanReadable, keysAlphabetical));
}
