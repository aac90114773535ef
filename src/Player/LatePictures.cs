/*
 * Measures the time that pictures take and writes a line for those over the limit. Its constructor
 * has Costs note what takes time; Look is for the moment a picture is shown, BeginFrame for the
 * start of a frame. Both judge what has gathered and then let Start set new baselines, so Judge
 * must come before Start. Sum writes the totals.
 */
using System.Diagnostics;
using System.Runtime;
using Corvel.Flow;

namespace Corvel.Player;

/// <summary>Names the pictures that a child saw come late, each with what took the time.</summary>
sealed class LatePictures
{
    const int CausesShown = 8;

    readonly double limit;
    int pictures;
    /// <summary>
    /// Counts as covered until the first Look is done, so a slow start is not added to Count.
    /// </summary>
    bool wasCovered = true;
    long mostTextures;
    int covered;
    double worst;
    double worked = Costs.Worked;
    TimeSpan collecting = GC.GetTotalPauseDuration();
    /// <summary>
    /// True asks for the current thread only, so compiling on other threads is not counted.
    /// </summary>
    TimeSpan compiling = JitInfo.GetCompilationTime(true);

    public LatePictures(double limit)
    {
        this.limit = limit;
        Costs.AreNoted = true;
    }

    /// <summary>Those that nothing covered.</summary>
    public int Count { get; private set; }

    /// <summary>A late machine runs several frames for one picture; each is judged by itself, as if it had had its own.</summary>
    public void BeginFrame()
    {
        // Look leaves the notes empty, so what is here was noted since then and no picture has
        // closed it.
        if (Costs.Noted.Count > 0)
            Judge();
        Start();
    }

    public void Look()
    {
        mostTextures = Math.Max(mostTextures, Graphics.TextureBytes);
        pictures++;
        Judge();
        // Set after judging, since Tell needs to know what covered the picture before.
        wasCovered = IsCovered;
        Start();
    }

    static bool IsCovered => FlowManager.Present is null or { CurrentView: null } or { LoadingScreen.IsClosed: true };

    void Start()
    {
        Costs.Clear();
        collecting = GC.GetTotalPauseDuration();
        compiling = JitInfo.GetCompilationTime(true);
        worked = Costs.Worked;
    }

    void Judge()
    {
        // Waits are added to the work done: with a limit of 20, 12 ms of work and 10 ms of waiting
        // make 22 and are told, while exactly 20 is not late.
        double time = Costs.Worked - worked;
        foreach (var cost in Costs.Noted)
            if (cost.IsWait)
                time += cost.Milliseconds;
        if (time > limit)
            Tell(time);
    }

    /// <summary>What the child looks at meanwhile is the picture before.</summary>
    void Tell(double time)
    {
        if (wasCovered)
            covered++;
        else
        {
            Count++;
            worst = Math.Max(worst, time);
        }
        // A copy, so that memory and compiling can be added and the whole sorted without touching
        // the notes.
        List<Costs.Cost> causes = [.. Costs.Noted];
        Add("collecting memory", GC.GetTotalPauseDuration() - collecting);
        Add("compiling", JitInfo.GetCompilationTime(true) - compiling);
        causes.Sort((a, b) => b.Milliseconds.CompareTo(a.Milliseconds));
        string where = FlowManager.Present?.CurrentView?.Key ?? "";
        Console.WriteLine(
            $"{Time.ExactNow, 6:0.0} s {where}{(wasCovered ? " (curtain)" : "")}: {time:0} ms: "
                + string.Join(
                    ", ",
                    causes.Take(CausesShown).Select(c => $"{c.Milliseconds:0} {NameOf(c.What)}{(c.IsWait ? " (waited)" : "")}")
                )
        );

        void Add(string what, TimeSpan time)
        {
            if (time.TotalMilliseconds >= 1)
                causes.Add(new Costs.Cost(what, time.TotalMilliseconds));
        }
    }

    static string NameOf(object what) =>
        what switch
        {
            FrameSystem system => $"{system.Id.Name}.{system.Update?.Method.Name}",
            Component component => $"{component.GetType().Name} of {component.Name}",
            _ => what.ToString() ?? "",
        };

    public void Sum() =>
        Console.WriteLine(
            $"{Count} of {pictures} pictures came late, the worst after {worst:0} ms; {covered} more behind the curtain; up to {mostTextures >> 20} MB of textures, {Process.GetCurrentProcess().PeakWorkingSet64 >> 20} MB in all"
        );
}
