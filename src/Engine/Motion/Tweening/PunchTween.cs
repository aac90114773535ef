/*
 * Adds a sine wave to the start value, scaled by the time left, so that the swings shrink to
 * nothing.
 */
namespace Corvel.Engine;

/// <summary>Out by an amount and back, in swings that die away.</summary>
sealed class PunchTween(
    Transform target,
    Func<Transform, Vector3> read,
    Action<Transform, Vector3> write,
    Vector3 amount,
    float vibrato,
    float elasticity
) : ValueTween<Transform, Vector3>(target, read, write, Mixing.Space, default, default)
{
    private protected override Vector3 At(float time)
    {
        if (time >= 1)
            return From;
        // Whole half waves, at least one: a vibrato of 10 over 0.5 seconds makes 5.
        float swings = MathF.Max(1, MathF.Round(vibrato * Seconds));
        float wave = MathF.Sin(time * swings * MathF.PI);
        return From + amount * ((1 - time) * (wave < 0 ? wave * elasticity : wave));
    }
}
