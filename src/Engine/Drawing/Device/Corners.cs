using System.Runtime.Intrinsics;

namespace Corvel.Engine;

/// <summary>
/// A rectangle turned and sized, but not yet placed. Each corner is the sum of a side and an end: two for the place, two for the
/// place in the texture, added at once.
/// </summary>
readonly struct Corners(in Rectangle r, in Affine world)
{
    readonly Vector128<float> left = Vector128.Create(r.Left * world.XX, r.Left * world.XY, r.U0, 0);
    readonly Vector128<float> right = Vector128.Create(r.Right * world.XX, r.Right * world.XY, r.U1, 0);
    readonly Vector128<float> low = Vector128.Create(r.Bottom * world.YX, r.Bottom * world.YY, 0, r.V0);
    readonly Vector128<float> high = Vector128.Create(r.Top * world.YX, r.Top * world.YY, 0, r.V1);

    public unsafe void Write(Vertex* to, float x, float y, uint color)
    {
        var origin = Vector128.Create(x, y, 0, 0);
        var fromLeft = left + origin;
        var fromRight = right + origin;
        Write(to, fromLeft + low, color);
        Write(to + 1, fromRight + low, color);
        Write(to + 2, fromLeft + high, color);
        Write(to + 3, fromRight + high, color);
    }

    static unsafe void Write(Vertex* to, Vector128<float> places, uint color)
    {
        places.Store(&to->X);
        to->Color = color;
    }
}
