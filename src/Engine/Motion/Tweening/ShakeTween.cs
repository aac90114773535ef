/*
 * Divides the run into equal slots of time and holds one random direction around the start value
 * in each.
 */
namespace Corvel.Engine;

/// <summary>Jumps about its place, to roughly the other side each time, and ends where it began.</summary>
sealed class ShakeTween(
    Transform target,
    Func<Transform, Vector3> read,
    Action<Transform, Vector3> write,
    Vector3 strength,
    float vibrato,
    float randomness,
    bool fadesOut
) : ValueTween<Transform, Vector3>(target, read, write, Mixing.Space, default, default)
{
    /// <summary>
    /// -1 means no jump yet; the first one takes its angle from the full circle.
    /// </summary>
    int jump = -1;
    float angle;

    private protected override Vector3 At(float time)
    {
        // Without fadesOut the offset would still have its full size here.
        if (time >= 1)
            return From;
        // Number of the slot: 0.25 of 2 seconds at a vibrato of 10 is slot 5.
        int now = (int)(time * Seconds * MathF.Max(1, vibrato));
        if (now != jump)
            (jump, angle) = (now, jump < 0 ? Random.Range(0f, 360f) : angle + 180 + Random.Range(-randomness, randomness));
        var (sin, cos) = MathF.SinCos(angle * Numbers.ToRadians);
        return From + Vector3.Scale(strength, new Vector3(cos, sin, sin)) * (fadesOut ? 1 - time : 1);
    }
}
