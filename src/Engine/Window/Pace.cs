namespace Corvel.Engine;

/// <summary>
/// Says how many frames are due. 60 a second, whatever the display shows: a slow machine runs up to six before a picture, a fast
/// display shows one twice. A display of about 60 pictures gives the beat itself, else one frame in a few seconds would stutter.
/// </summary>
public sealed class Pace(float speed = 1)
{
    const int Most = 6;
    const double Jitter = 0.0008;

    double next = double.NaN;
    double rest;
    bool waited;

    /// <summary>Seconds that no frame will make up for.</summary>
    public double Lost { get; private set; }

    /// <summary>Frames to run now; 0 means to wait, and to ask again.</summary>
    public int Due(double now, out double wait)
    {
        wait = 0;
        Lost = 0;
        if (double.IsNaN(next))
            next = now;
        double late = now - next;
        if (late < -Jitter)
        {
            waited = true;
            wait = -late;
            return 0;
        }
        if (!waited && late < Jitter)
            next = now;
        waited = false;
        int ticks = (int)((now - next + Jitter) / Time.Step) + 1;
        if (ticks > Most)
        {
            Lost = (ticks - Most) * Time.Step;
            next += Lost;
            ticks = Most;
        }
        next += ticks * Time.Step;
        rest += ticks * (double)speed;
        int frames = (int)rest;
        rest -= frames;
        return frames;
    }
}
