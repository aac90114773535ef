/*
 * Collects the keys of one animated value in order of time and turns them into a Curve, or into
 * text through Written. Curve is made on first demand and cached; each method that changes its own
 * keys drops it, and so must any new one. Slopes left null at Add are worked out only then, since
 * they depend on the neighbouring keys. With no keys the value is rest.
 */
using System.Globalization;
using System.Text;

namespace Corvel.ContentTool.Moves;

/// <summary>The keys of one value. Passages between keys run smoothly through, and rest at turning points and holds.</summary>
sealed class Way(float rest, float length, bool loops)
{
    readonly SortedDictionary<float, (float Value, float? In, float? Out)> keys = [];
    Curve? curve;

    public float Rest => rest;
    public bool IsEmpty => keys.Count == 0;
    public bool IsStill => keys.Values.All(k => MathF.Abs(k.Value - rest) < 1e-4f);

    public void Add(float time, float value, float? slope = null) => Add(time, value, slope, slope);

    public void Add(float time, float value, float? before, float? after)
    {
        // Rounding makes times that differ by a float error one key, and the later Add replaces
        // the earlier.
        keys[MathF.Round(time, 3)] = (value, before, after);
        curve = null;
    }

    public void Clear(float from, float to)
    {
        foreach (float time in keys.Keys.Where(t => t > from - 1e-4f && t < to + 1e-4f).ToArray())
            keys.Remove(time);
        curve = null;
    }

    /// <summary>All keys come later by that much; the ends stay. A loop carries over what leaves it.</summary>
    public void Delay(float by)
    {
        if (by <= 0 || keys.Count < 2)
            return;
        if (loops)
        {
            // The old curve is taken before the keys change, to read the new value at both ends:
            // with length 1 and by 0.2, that is the old value at 0.8.
            var old = Curve;
            float Around(float t) => old.At(Numbers.Repeat(t - by, length));
            // Keys near either end give way to the two end keys set below.
            var moved = keys.Where(k => k.Key + by < length - 0.02f && k.Key + by > 0.02f).ToArray();
            keys.Clear();
            foreach (var (time, key) in moved)
                keys[MathF.Round(time + by, 3)] = key;
            keys[0] = (Around(0), null, null);
            keys[length] = (Around(length), null, null);
        }
        else
        {
            var all = keys.ToArray();
            keys.Clear();
            // With length 1 and by 0.3, keys at 0, 0.5 and 0.9 come to 0, 0.8 and 1; the last
            // value then holds to the end.
            foreach (var (time, key) in all)
                keys[time <= 0 ? 0 : MathF.Min(length, MathF.Round(time + by, 3))] = key;
            keys[length] = all[^1].Value;
        }
        curve = null;
    }

    public float At(float time) => IsEmpty ? rest : Curve.At(time);

    public Curve Curve
    {
        get
        {
            if (curve is not null)
                return curve;
            var all = keys.ToArray();
            var made = new CurveKey[all.Length];
            for (int i = 0; i < all.Length; i++)
            {
                // Turning points, holds and open ends keep slope 0. A loop with keys at exactly 0
                // and length joins its ends: both get the slope between the last passage and the
                // first.
                float slope = 0;
                bool isEnd = i == 0 || i == all.Length - 1;
                if (!isEnd || loops && all.Length > 2 && all[0].Key == 0 && all[^1].Key == length)
                {
                    var (a, b, c, d) = isEnd ? (all[^2], all[^1], all[0], all[1]) : (all[i - 1], all[i], all[i], all[i + 1]);
                    float wayIn = b.Key - a.Key;
                    float wayOut = d.Key - c.Key;
                    float before = (b.Value.Value - a.Value.Value) / wayIn;
                    float after = (d.Value.Value - c.Value.Value) / wayOut;
                    // A weighted harmonic mean: with equally long passages of slopes 1 and 3 it
                    // gives 1.5, nearer the flatter one.
                    if (before * after > 0)
                        slope = 3 * (wayIn + wayOut) / ((2 * wayOut + wayIn) / before + (wayOut + 2 * wayIn) / after); // never beyond either key
                }
                made[i] = new CurveKey(all[i].Key, all[i].Value.Value, all[i].Value.In ?? slope, all[i].Value.Out ?? slope);
            }
            return curve = new Curve(made);
        }
    }

    /// <summary>The same with another zero.</summary>
    public Way Moved(float by)
    {
        var moved = new Way(rest + by, length, loops);
        foreach (var (time, key) in keys)
            moved.keys[time] = (key.Value + by, key.In, key.Out);
        return moved;
    }

    public string Written()
    {
        if (IsEmpty || keys.Values.All(k => MathF.Abs(k.Value - keys.First().Value.Value) < 1e-4f))
            return "0:" + Number(IsEmpty ? rest : keys.First().Value.Value);
        var text = new StringBuilder();
        foreach (var key in Curve.Keys) // slopes are always written: without them the engine finds its own
        {
            if (text.Length > 0)
                text.Append(' ');
            text.Append(Number(key.Time)).Append(':').Append(Number(key.Value));
            text.Append(':').Append(Number(key.In)).Append(':').Append(Number(key.Out));
        }
        return text.ToString();
    }

    /// <summary>
    /// A value such as -0.0002 rounds to negative zero, which would be written as -0.
    /// </summary>
    public static string Number(float value) =>
        MathF.Round(value, 3).ToString("0.###", CultureInfo.InvariantCulture) is var s && s == "-0" ? "0" : s;
}
