/*
 * Keeps the registry of running recorders and the one overlay that shows them. UpdateProfilerList
 * brings the registry in line with a choice of ids, and SetupVisualOverlay then lets the overlay
 * ask for labels. At each frame the overlay fetches its texts through GetUpdatedDataForId. All
 * state is static and shared by the tab, the overlay and the launch values.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Corvel.Debugging.Dashboard.Statistics.Profilers;

namespace Corvel.Debugging.Dashboard.Statistics;

/// <summary>The counters that are watched, by the full names of their classes, and the overlay that shows them.</summary>
public static class Statistics
{
    const string OverlayKey = "7d181f6430a124479bd24bc10bd825f7";
    const int UsualSamplingSize = 500;

    /// <summary>What a counter last showed: most stay the same from picture to picture.</summary>
    sealed class Shown
    {
        /// <summary>
        /// NaN equals no number, so the first value is always formatted, even a 0.
        /// </summary>
        public double Value = double.NaN;
        public string Text = "";
    }

    static readonly List<string> s_defaultProfilersList =
    [
        IdOf(typeof(VerticesCountRecorder)),
        IdOf(typeof(TrianglesCountRecorder)),
        IdOf(typeof(TotalUsedMemoryRecorder)),
    ];
    static readonly Dictionary<string, CorvelProfilerRecorder> s_profilers = [];
    /// <summary>
    /// Holds its keys weakly: a cached text can go with its recorder, and a counter chosen anew
    /// starts without one.
    /// </summary>
    static readonly ConditionalWeakTable<CorvelProfilerRecorder, Shown> s_shown = [];
    static StatisticsOverlay? s_overlay;
    static AssetHandle? s_overlayHandle;

    /// <summary>How many pictures an average covers, for counters that are watched from now on.</summary>
    public static int SamplingSize { get; set; } = UsualSamplingSize;

    public static IReadOnlyCollection<string> GetProfilerIds() => s_profilers.Keys;

    public static bool IsRecorderCurrentlyActive(string id) => s_profilers.ContainsKey(id);

    /// <summary>
    /// Throws for an id that is not watched, unlike GetUpdatedDataForId, which gives an empty text.
    /// </summary>
    public static string GetLabelNameForId(string id) => s_profilers[id].Key;

    internal static string IdOf(Type kind) => kind.FullName!;

    public static string GetUpdatedDataForId(string id)
    {
        if (!s_profilers.TryGetValue(id, out var recorder))
            return "";
        // Rounding first makes the cache hit more often: 12.3456 and then 12.3461 are both 12.35,
        // and the second gets the same string without formatting.
        double value = Math.Round(recorder.GetAsAverage(), 2);
        var shown = s_shown.GetOrCreateValue(recorder);
        if (shown.Value == value)
            return shown.Text;
        shown.Value = value;
        return shown.Text = value.ToString(CultureInfo.InvariantCulture);
    }

    // ---- choosing ----

    public static void EnableDefaultOptions() => UpdateProfilerList(s_defaultProfilersList);

    /// <summary>Exactly these are watched. Names that no counter has are passed over.</summary>
    public static void UpdateProfilerList(IReadOnlyCollection<string> ids)
    {
        // Copied to an array because the loop removes from the dictionary it reads.
        foreach (string id in s_profilers.Keys.Except(ids).ToArray())
        {
            s_profilers[id].Stop();
            s_profilers.Remove(id);
            s_overlay.Live?.StopDisplayingProfiler(id);
        }
        // A counter that is already watched keeps its recorder, and with it the samples so far.
        foreach (string id in ids)
            if (!s_profilers.ContainsKey(id) && Array.Find(StatisticsTabLayout.RecorderKinds, kind => IdOf(kind) == id) is { } found)
                CreateAndRegisterProfiler(found);
    }

    public static void CreateAndRegisterProfiler(Type kind)
    {
        var recorder = (CorvelProfilerRecorder)Activator.CreateInstance(kind)!;
        // For zero or less the recorder keeps its own range of 500.
        if (SamplingSize > 0)
            recorder.SetSamplingSize = SamplingSize;
        recorder.Initialize();
        recorder.Start();
        s_profilers[IdOf(kind)] = recorder;
    }

    public static void StopAllProfilers()
    {
        // The recorders stay registered: they still count as active, and their average reads 0
        // while they are stopped.
        foreach (var recorder in s_profilers.Values)
            recorder.Stop();
    }

    // ---- overlay ----

    public static void SetupVisualOverlay()
    {
        if (s_overlay != null)
            s_overlay.UpdateVisuals();
        else if (s_overlayHandle is not { IsValid: true, IsDone: false })
            s_overlayHandle = Template.Copy(OverlayKey, null, OnOverlayInstantiated);
    }

    /// <summary>It outlives the screens that come and go below it.</summary>
    static void OnOverlayInstantiated(SceneObject made)
    {
        made.Keep();
        s_overlay = made.Get<StatisticsOverlay>();
    }

    public static void DestroyVisuals() => s_overlayHandle?.Release();
}
