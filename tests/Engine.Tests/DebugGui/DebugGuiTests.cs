using System.Runtime.CompilerServices;

namespace Corvel.Engine.Tests.Developers;

public sealed class DebugGuiTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static string Here([CallerFilePath] string path = "") => path;

    sealed class Panel : Component
    {
        public Area Place = new(100, 100, 300, 200);
        public int Clicks;
        public float Position;
        public string Text = "";

        protected internal override void OnDebugGui()
        {
            Place = DebugGui.Window(1, "Tools", Place, room =>
            {
                var column = new DebugGui.Line(room);
                if (DebugGui.Button(column.Next(40), "Press"))
                    Clicks++;
                Text = DebugGui.TextField(column.Next(30), Text, "text");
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
    public void WindowsMoveAndTakeTheFinger()
    {
        var panel = new SceneObject("Panel").Add<Panel>();
        host.Frame();
        Drag(new Vector2(200, 240), default);
        Assert.Equal(1, panel.Clicks);
        Drag(new Vector2(200, 200), default);
        Inputs.ReportText("ab\bc");
        host.Frame();
        Assert.Equal("ac", panel.Text);
        Drag(new Vector2(200, 120), new Vector2(0, 50));
        Assert.Equal(50, panel.Position);
        Drag(new Vector2(200, 290), new Vector2(100, 60));
        Assert.Equal(new Area(200, 160, 300, 200), panel.Place);
        panel.Enabled = false;
        host.Frames(3);
        Inputs.ReportDown(0, new Vector2(300, 200));
        host.Frame();
        Assert.Equal(1, Inputs.FingerCount);
    }

    sealed class Laid : Component
    {
        public readonly List<Area> Places = [];
        public int Clicks;

        protected internal override void OnDebugGui()
        {
            Places.Clear();
            DebugGui.Lay(
                new Area(0, 0, 300, 200),
                false,
                column =>
                {
                    Show(column.Next(40));
                    column.Within(
                        true,
                        row =>
                        {
                            Show(row.Grow(1, 20));
                            Show(row.Next(80));
                            Show(row.Grow(3));
                        },
                        share: 1
                    );
                    column.Within(true, row => Show(row.Fit("Wide")));
                    Show(column.Grow());
                },
                spacing: 0
            );

            void Show(Area area)
            {
                if (DebugGui.Button(area, "Press"))
                    Clicks++;
                if (area.Width > 0)
                    Places.Add(area);
            }
        }
    }

    [Fact]
    public void GroupsShareTheirRoom()
    {
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        var laid = new SceneObject("Laid").Add<Laid>();
        host.Frame();
        var places = laid.Places;
        Assert.Equal((6, 6), (places.Count, DebugGui.Items.Count));
        Assert.Equal(new Area(0, 160, 300, 40), places[0]);
        Assert.Equal(
            (0f, 70f, 70f, 80f, 150f, 150f),
            (places[1].X, places[1].Width, places[2].X, places[2].Width, places[3].X, places[3].Width)
        );
        Assert.InRange(places[4].Width, 30, 90);
        Assert.InRange(places[4].Height, 18, 40);
        Assert.Equal(places[1].Height, places[5].Height, 2);
        Assert.Equal(0, places[5].Y, 2);
        Inputs.ReportDown(0, new Vector2(100, 140));
        host.Frame();
        Inputs.ReportUp(0, new Vector2(100, 140));
        host.Frame();
        Assert.Equal(1, laid.Clicks);
    }
}
