namespace Corvel.Engine;

/// <summary>A phase or system of the frame: who it is, what it calls, what runs inside it.</summary>
public sealed record FrameSystem(Type Id, Action? Update, params FrameSystem[] Children);

/// <summary>
/// One frame as a record of phases with their systems, read and installed whole. It may be changed while it runs: what is
/// appended to a phase that has not ended still runs, what is inserted before the running place waits for the next frame.
/// </summary>
public static class FrameLoop
{
    public sealed class Clock;

    public sealed class Arrivals;

    public sealed class Input;

    public sealed class PreUpdate;

    public sealed class Starting;

    public sealed class FixedStep;

    public sealed class Update;

    public sealed class Motion;

    public sealed class Late;

    public sealed class Removing;

    public sealed class Layouting;

    public sealed class Drawing;

    public sealed class Gui;

    public sealed class End;

    public static FrameSystem Default { get; } =
        new(
            typeof(FrameLoop),
            null,
            Phase(typeof(Clock), Time.Advance, Sound.Advance),
            Phase(typeof(Arrivals), MainThread.Run, Scenes.FinishLoads, Foresight.Advance),
            Phase(typeof(Input), Inputs.Advance),
            Phase(typeof(PreUpdate)),
            Phase(typeof(Starting), FrameLists.Start),
            Phase(typeof(FixedStep), FrameLists.Fixed),
            Phase(typeof(Update), CanvasInput.Advance, FrameLists.Frame, Routine.RunAll),
            Phase(typeof(Motion), Tweens.Advance, StatePlayer.AdvanceAll, ClipPlayer.AdvanceAll, Particles.AdvanceAll),
            Phase(typeof(Late), FrameLists.Late),
            Phase(typeof(Removing), Removal.Run, Scenes.RemoveUnloaded),
            Phase(typeof(Layouting), Layout.Advance),
            Phase(typeof(Drawing), Window.Draw),
            Phase(typeof(Gui), DebugGui.Draw),
            Phase(typeof(End), Routine.RunEndOfFrame, Removal.Run, Preferences.Advance, Counters.Advance)
        );

    /// <summary>The loop that runs; write a changed one to install it.</summary>
    public static FrameSystem Current { get; set; } = Default;

    static FrameLoop() => Statics.OnReset(() => Current = Default);

    static FrameSystem Phase(Type id, params Action[] systems) =>
        new(id, null, [.. systems.Select(s => new FrameSystem(s.Method.DeclaringType!, s))]);

    /// <summary>Runs one frame. Without `picture` cameras of the window draw nothing, unless somebody asked for the picture.</summary>
    public static void Run(bool picture = true)
    {
        Window.IsWanted = picture;
        for (int phase = 0; phase < Current.Children.Length; phase++)
            RunPhase(phase);
    }

    static void RunPhase(int phase)
    {
        for (int place = 0; place < Current.Children[phase].Children.Length; )
        {
            var system = Current.Children[phase].Children[place];
            double begun = Costs.Begin();
            try
            {
                system.Update?.Invoke();
                foreach (var inner in system.Children)
                    inner.Update?.Invoke();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
            Costs.End(begun, system);
            var now = Current.Children[phase].Children;
            int found = place < now.Length && ReferenceEquals(now[place], system) ? place : Array.IndexOf(now, system);
            if (found >= 0)
                place = found + 1; // gone: the next one stands in its place
        }
    }
}
