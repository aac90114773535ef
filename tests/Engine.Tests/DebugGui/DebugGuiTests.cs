/*
 * Plays a finger through the host's frames against a debug window: Panel draws a button and a
 * scroll list in OnDebugGui, and Drag presses, moves and lifts the finger. The test is one running
 * story, so every drag starts from the place, clicks and scroll position that the earlier ones
 * left.
 */
namespace Corvel.Engine.Tests.Developers;

public sealed class DebugGuiTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    sealed class Panel : Component
    {
        public Area Place = new(100, 100, 300, 200);
        public int Clicks;
        public float Position;

        protected internal override void OnDebugGui()
        {
            // The call returns where the window now stands; without storing it, a drag would be
            // lost at the next call.
            Place = DebugGui.Window(1, "Tools", Place, room =>
            {
                var column = new DebugGui.Line(room);
                if (DebugGui.Button(column.Next(40), "Press"))
                    Clicks++;
                column.Next(30);
                Position = DebugGui.Scroll(column.Rest, Position, 300, all => DebugGui.Label(all, "Long"));
            });
        }
    }

    void Drag(Vector2 from, Vector2 by)
    {
        Inputs.ReportDown(0, from);
        host.Frame();
        Assert.Equal(0, Inputs.FingerCount); // the game does not see it
        Inputs.ReportMove(0, from + by);
        host.Frame();
        Inputs.ReportUp(0, from + by);
        host.Frame();
    }

    [Fact]
    public void Windows_move_and_take_the_finger()
    {
        var panel = new SceneObject("Panel").Add<Panel>();
        host.Frame();
        Drag(new Vector2(200, 240), default);
        Assert.Equal(1, panel.Clicks);
        Drag(new Vector2(200, 120), new Vector2(0, 50));
        Assert.Equal(50, panel.Position);
        Drag(new Vector2(200, 290), new Vector2(100, 60));
        Assert.Equal(new Area(200, 160, 300, 200), panel.Place);
        // The window has moved by (100, 60), so this point was (200, 215) in its first place.
        Drag(new Vector2(300, 275), new Vector2(-50, -40)); // between the button and the list
        Assert.Equal(new Area(150, 120, 300, 200), panel.Place);
        Assert.Equal((1, 50), (panel.Clicks, panel.Position));
        panel.Enabled = false;
        host.Frames(3);
        // This lies within the window's last place, 150 to 450 by 120 to 320, so only its absence
        // lets the game have the finger.
        Inputs.ReportDown(0, new Vector2(300, 200));
        host.Frame();
        Assert.Equal(1, Inputs.FingerCount);
    }
}
