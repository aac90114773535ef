/*
 * Gathers the items chosen in a step and reports them in one event with the duration, recipe and
 * step name. AddItemToTelemetry and RemoveItemFromTelemetry keep the list; LogTelemetryEvents
 * reads it and does nothing without a current context.
 */
using System.Globalization;
using Corvel.Analytics;

namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    public const string EventNameKey = "CompleteRecipeStep";
    public const string DurationKey = "duration";
    public const string RecipeNameKey = "recipe_name";
    public const string StepNameKey = "step_name";
    public const string SelectionAppliedKey = "selections_applied";

    protected readonly List<string> m_ItemsForTelemetry = [];
    float _telemetryStepStartTimeStamp;

    public void AddItemToTelemetry(string item)
    {
        // Each item is listed once, so a single removal takes it out even if it was added twice.
        if (!string.IsNullOrEmpty(item) && !m_ItemsForTelemetry.Contains(item))
            m_ItemsForTelemetry.Add(item);
    }

    public void RemoveItemFromTelemetry(string item) => m_ItemsForTelemetry.Remove(item);

    protected void LogTelemetryEvents()
    {
        if (CorvelTelemetry.GetCurrentContext() is not { } context)
            return;
        var done = new TelemetryEvent(EventNameKey);
        // The fraction is cut off, not rounded: 12.9 becomes "12". The invariant culture keeps the
        // text the same on every device.
        done.AddParameter(DurationKey, ((int)(Time.Now - _telemetryStepStartTimeStamp)).ToString(CultureInfo.InvariantCulture));
        done.AddParameter(RecipeNameKey, Recipes.Recipe?.RecipeName ?? "");
        done.AddParameter(StepNameKey, context.ContextName);
        // Items are joined in the order they were added, as in "a,b".
        done.AddParameter(SelectionAppliedKey, m_ItemsForTelemetry.Count == 0 ? "no_selection" : string.Join(",", m_ItemsForTelemetry));
        context.AddEvent(done);
    }
}
