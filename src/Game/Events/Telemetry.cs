/*
 * Turns what happens in the game into named analytics events; each method fixes the event name and
 * parameter keys, so callers pass only values. The calls go straight to CorvelTelemetry, and the
 * class keeps no state of its own. Only RecipeCompleted also reads and writes a stored count,
 * through SaveManager, before it logs.
 */
using System.Globalization;
using Corvel.Analytics;

namespace Corvel;

/// <summary>What the game tells its makers of itself, one operation for each event.</summary>
public static class Telemetry
{
    const string Complete = "complete";

    /// <summary>
    /// The invariant culture gives a number the same text whatever language the device is set to.
    /// </summary>
    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    public static void RecipeStarted(string recipe) => CorvelTelemetry.LogEvent("StartRecipe", new() { ["recipe_name"] = recipe });

    public static void RecipeCompleted(int duration, int foodRecipeDuration, string exit_reason, string recipe)
    {
        // Only the exact text "complete" raises the count; an exit for another reason is still
        // logged below.
        if (exit_reason == Complete)
        {
            // One name serves as both save key and user property, so a change to its form would
            // start the counts anew. The first completed "CakeEaster" finds no count, falls back
            // to 0 and stores 1 under total_nb_cakeeaster_completed.
            string counter = $"total_nb_{recipe}_completed".ToLowerInvariant();
            int count = SaveManager.Instance.Load(counter, 0) + 1;
            SaveManager.Instance.Save(counter, count);
            CorvelTelemetry.SetUserProperty(counter, Text(count));
        }
        CorvelTelemetry.LogEvent(
            "ExitRecipe",
            new()
            {
                ["duration"] = Text(duration),
                ["food_recipe_duration"] = Text(foodRecipeDuration),
                ["exit_reason"] = exit_reason,
                ["recipe_name"] = recipe,
            }
        );
    }

    public static void RewardGiven(string names) => CorvelTelemetry.LogEvent("GetReward", new() { ["reward_name"] = names });

    public static void RewardEarned(int rewardsCount) => CorvelTelemetry.SetUserProperty("total_nb_rewards_unlocked", Text(rewardsCount));

    public static void LunchboxStarted(string recipe) => CorvelTelemetry.LogEvent("Lunchbox.Started", new() { ["recipe"] = recipe });

    public static void LunchboxStartTimer(string recipe) =>
        CorvelTelemetry.StartTimedEvent("Lunchbox.Start_Timer", new() { ["recipe"] = recipe });

    public static void LunchboxEndTimer(string recipe) =>
        CorvelTelemetry.EndTimedEvent("Lunchbox.End_Timer", new() { ["recipe"] = recipe });

    public static void LunchboxCompleted() => CorvelTelemetry.LogEvent("Lunchbox.Completed");

    public static void Lunchbox_Eat(string recipe) => CorvelTelemetry.LogEvent("Lunchbox.Eat", new() { ["recipe"] = recipe });

    public static void GalleryLunchboxStarted() => CorvelTelemetry.LogEvent("StartGalleryLunchbox");

    public static void GalleryLunchboxCompleted(int duration, string exitReason) =>
        CorvelTelemetry.LogEvent("ExitGalleryLunchbox", new() { ["duration"] = Text(duration), ["exit_reason"] = exitReason });
}
