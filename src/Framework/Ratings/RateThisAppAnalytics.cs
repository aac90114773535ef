using System.Globalization;
using System.Text.Json;
using Corvel.Analytics;
using Corvel.Saving;

namespace Corvel.Ratings;

public static class RateThisAppAnalytics
{
    public const string RatingsTrackingTelemetryKey = "RatingsTrackingTelemetry";

    public static class EventKeys
    {
        public const string CloseRatingPopup = "CloseRatingPopup";
    }

    public static class EventPropertyKeys
    {
        public const string EntryPoint = "entry_point";
        public const string CloseReason = "close_reason";
    }

    public static class UserPropertyKeys
    {
        public const string CloseButtonPopupCountKey = "nb_rating_popup_xbutton";
        public const string HappyFacePopupCountKey = "nb_rating_popup_happy";
        public const string NeutralFacePopupCountKey = "nb_rating_popup_neutral";
    }

    public static class UserPropertyDefaultValues
    {
        public const string NoRatingsPopup = "NoRatingsPopup";
    }

    public static RateThisAppTracking RatingsTracking { get; private set; } = new();

    public static void Initialize()
    {
        RatingsTracking = Parse(LastingText.Load(RatingsTrackingTelemetryKey));
        InitializeUserProperties();
    }

    static RateThisAppTracking Parse(string stored)
    {
        try
        {
            return stored.Length == 0 ? new() : JsonSerializer.Deserialize<RateThisAppTracking>(stored) ?? new();
        }
        catch (JsonException e)
        {
            Log.Warning($"The answers about the game begin anew: {e.Message}");
            return new();
        }
    }

    static string Text(int count) => count.ToString(CultureInfo.InvariantCulture);

    public static void InitializeUserProperties()
    {
        bool asks = RateThisAppManager.Present?.Config is { ShowRatingsPopup: true };
        void Set(string key, int count) =>
            CorvelTelemetry.SetUserProperty(key, asks ? Text(count) : UserPropertyDefaultValues.NoRatingsPopup);
        Set(UserPropertyKeys.CloseButtonPopupCountKey, RatingsTracking.CloseButtonPopupCount);
        Set(UserPropertyKeys.HappyFacePopupCountKey, RatingsTracking.HappyFacePopupCount);
        Set(UserPropertyKeys.NeutralFacePopupCountKey, RatingsTracking.NeutralFacePopupCount);
    }

    public static void UpdateHappyFaceCount() => Count(UserPropertyKeys.HappyFacePopupCountKey, ++RatingsTracking.HappyFacePopupCount);

    public static void UpdateNeutralFaceCount() =>
        Count(UserPropertyKeys.NeutralFacePopupCountKey, ++RatingsTracking.NeutralFacePopupCount);

    public static void UpdateCloseButtonCount() =>
        Count(UserPropertyKeys.CloseButtonPopupCountKey, ++RatingsTracking.CloseButtonPopupCount);

    static void Count(string key, int count)
    {
        CorvelTelemetry.SetUserProperty(key, Text(count));
        SaveRatingsTrackingTelemetry();
    }

    public static void SaveRatingsTrackingTelemetry() =>
        DeviceStore.Set(RatingsTrackingTelemetryKey, JsonSerializer.Serialize(RatingsTracking));

    /// <summary>As if nobody had ever been asked.</summary>
    public static void Restart()
    {
        RatingsTracking = new();
        SaveRatingsTrackingTelemetry();
    }

    public static void CloseRatingPopupEvent(string entryPoint, string closeReason) =>
        CorvelTelemetry.LogEvent(
            EventKeys.CloseRatingPopup,
            new() { [EventPropertyKeys.EntryPoint] = entryPoint, [EventPropertyKeys.CloseReason] = closeReason }
        );
}
