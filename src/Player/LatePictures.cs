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
    long mostTextures;
    int covered;
    double worst;
    double worked = Costs.Worked;
    TimeSpan collecting = GC.GetTotalPauseDuration();
    TimeSpan compiling = JitInfo.GetCompilationTime(true);

    public LatePictures(double limit)
    {
        this.limit = limit;
        Costs.AreNoted = true;
    }

    /// <summary>Those that nothing covered.</summary>
    public int Count { get; private set; }

    public void Look()
    {
        mostTextures = Math.Max(mostTextures, Graphics.TextureBytes);
        double time = Costs.Worked - worked;
        foreach (var cost in Costs.Noted)
            if (cost.IsWait)
                time += cost.Milliseconds;
        if (pictures++ > 0 && time > limit)
            Tell(time);
        Costs.Clear();
        collecting = GC.GetTotalPauseDuration();
        compiling = JitInfo.GetCompilationTime(true);
        worked = Costs.Worked;
    }

    void Tell(double time)
    {
        bool isCovered = FlowManager.IsInstanceNull || FlowManager.Instance is { CurrentView: null } or { LoadingScreen.IsClosed: true };
        if (isCovered)
            covered++;
        else
        {
            Count++;
            worst = Math.Max(worst, time);
        }
        List<Costs.Cost> causes = [.. Costs.Noted];
        Add("collecting memory", GC.GetTotalPauseDuration() - collecting);
        Add("compiling", JitInfo.GetCompilationTime(true) - compiling);
        causes.Sort((a, b) => b.Milliseconds.CompareTo(a.Milliseconds));
        string where = FlowManager.IsInstanceNull ? "" : FlowManager.Instance.CurrentView?.Key ?? "";
        Console.WriteLine(
            $"{Time.ExactNow, 6:0.0} s {where}{(isCovered ? " (curtain)" : "")}: {time:0} ms: "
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
