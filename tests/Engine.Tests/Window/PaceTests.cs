/*
 * Plays Pace against a made-up clock, so that no test really waits. Run asks it how many frames
 * are due, moves the clock by the wait or by the work, and rounds up to the display's next beat;
 * the tests then compare frames, largest batch and lost time.
 */
namespace Corvel.Engine.Tests.Windows;

public sealed class PaceTests
{
    /// <summary>Plays some seconds of a display that shows a picture every so often, and counts frames and waits.</summary>
    static (int Frames, int Most, double Lost) Run(double seconds, double picture, float speed = 1, double work = 0.002, double hang = 0)
    {
        var pace = new Pace(speed);
        double now = 0;
        double lost = 0;
        int frames = 0;
        int most = 0;
        while (now < seconds)
        {
            int due = pace.Due(now, out double wait);
            lost += pace.Lost;
            frames = frames + due;
            most = Math.Max(most, due);
            if (due == 0)
            {
                now += wait;
                continue;
            }
            // Work moves the clock only when frames were due; the single hang strikes after the
            // first second.
            now += work * due;
            if (hang > 0 && now > 1)
            {
                now = now + hang;
                hang = 0;
            }
            if (picture > 0)
                now = Math.Ceiling(now / picture) * picture; // the display takes it at its next beat
        }
        return (frames, most, lost);
    }

    [Theory]
    [InlineData(0, 60)] // no beat at all
    [InlineData(1 / 60.0, 60)]
    [InlineData(1 / 59.94, 59.94)]
    [InlineData(1 / 60.05, 60.05)]
    [InlineData(1 / 144.0, 60)]
    [InlineData(1 / 75.0, 60)]
    [InlineData(1 / 30.0, 60)]
    public void Sixty_frames_a_second_on_every_display(double picture, double expected)
    {
        var (frames, most, lost) = Run(20, picture);
        Assert.InRange(frames / 20.0, expected - 0.15, expected + 0.15);
        // A 30 Hz display needs two frames a picture, faster ones at most one.
        Assert.Equal((picture > 0.02 ? 2 : 1, 0), (most, lost));
    }

    [Fact]
    public void Slow_machines_run_several_frames_a_picture_and_hangs_are_lost()
    {
        // 0.2 seconds are worth 12 frames, but no more than 6 run at once.
        Assert.Equal(6, Run(5, 0.2).Most);
        var (frames, most, lost) = Run(5, 1 / 60.0, hang: 2);
        Assert.Equal(6, most);
        Assert.InRange(lost, 1.85, 2);
        // About 1.9 of 5 seconds are lost, and 3.1 * 60 = 186.
        Assert.InRange(frames, 180, 190);
        Assert.InRange(Run(5, 1 / 60.0, 4, 0.0001).Frames, 1195, 1205);
        Assert.InRange(Run(5, 1 / 60.0, 0.5f).Frames, 148, 152);
    }
}
