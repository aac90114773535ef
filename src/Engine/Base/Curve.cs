/*
 * Gives a value for a time by running a cubic through neighbouring keys that meets their values
 * and slopes. At first brings the time into the span of the keys by Before or After, then looks
 * for the two keys around it, then blends. That search relies on keys in order of time: the
 * constructor and the Keys setter sort into a new array, but the getter hands out the inner array,
 * so times changed there are not sorted again.
 */
namespace Corvel.Engine;

/// <summary>A key of a curve. `In` and `Out` are the slopes before and after it; an infinite one makes a step.</summary>
public record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>Values over time, with smooth passages between keys. Before the first and after the last key it holds their values, or repeats.</summary>
public sealed class Curve
{
    public enum Ends
    {
        Clamp,
        Loop,
        PingPong,
    }

    CurveKey[] keys;

    /// <summary>
    /// The sort is stable, so keys with the same time stay in the given order and form a jump.
    /// </summary>
    public Curve(params CurveKey[] keys) => this.keys = [.. keys.OrderBy(k => k.Time)];

    public static Curve Linear(float time, float value, float endTime, float endValue)
    {
        float slope = endTime == time ? 0 : (endValue - value) / (endTime - time);
        return new Curve(new CurveKey(time, value, slope, slope), new CurveKey(endTime, endValue, slope, slope));
    }

    public Ends Before { get; set; }
    public Ends After { get; set; }
    public CurveKey[] Keys
    {
        get => keys;
        set => keys = [.. value.OrderBy(k => k.Time)];
    }

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (keys.Length == 1)
            return keys[0].Value;
        float first = keys[0].Time;
        float span = keys[^1].Time - first;
        // Times on the first or last key are not wrapped, so a loop still reaches its last value.
        // Clamped, with keys at 1 and 3, time 5 becomes 1 + 2 = 3.
        if (time < first || time > first + span)
            time =
                first
                + (
                    (time < first ? Before : After) switch
                    {
                        Ends.Loop => Numbers.Repeat(time - first, span),
                        Ends.PingPong => Numbers.PingPong(time - first, span),
                        _ => Numbers.Clamp(time - first, 0, span),
                    }
                );
        int i = 1;
        // Stops at the last key at the latest, so i - 1 and i are both valid; a time right on an
        // inner key makes it the end of the passage.
        while (i < keys.Length - 1 && keys[i].Time < time)
            i++;
        ref readonly CurveKey a = ref keys[i - 1];
        ref readonly CurveKey b = ref keys[i];
        float length = b.Time - a.Time;
        // Handled before the formula, where an infinite slope times 0 would give NaN and a length
        // of 0 would divide by zero.
        if (length <= 0 || float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return time < b.Time ? a.Value : b.Value;
        float t = (time - a.Time) / length;
        float t2 = t * t;
        float t3 = t2 * t;
        // Slopes are per unit of time, so they are multiplied by length to fit t. Halfway, each
        // value weighs 0.5 and the slopes 0.125 and -0.125 times length.
        return (2 * t3 - 3 * t2 + 1) * a.Value
            + (t3 - 2 * t2 + t) * length * a.Out
            + (3 * t2 - 2 * t3) * b.Value
            + (t3 - t2) * length * b.In;
    }
}

public record struct ColorKey(Color Color, float Time);

public record struct AlphaKey(float Alpha, float Time);
