
/*
 * Maps points and directions between a local space and the space around it. XX, XY, XZ say where
 * the local X axis lands, and the Y and Z axes follow the same pattern. Point adds the origin,
 * Direction leaves it out, and Compose and Inverse build on both. A default value has axes of
 * length 0 and sends all points to the origin, so start from Identity when nothing should change.
 */
namespace Corvel.Engine;

/// <summary>A place in space: three axes and an origin, without the last row that is always the same.</summary>
public struct Affine
{
    public float X, Y, Z, XX, XY, XZ, YX, YY, YZ, ZX, ZY, ZZ;

    public static readonly Affine Identity = new() { XX = 1, YY = 1, ZZ = 1 };

    public Vector3 Position
    {
        readonly get => new(X, Y, Z);
        set => (X, Y, Z) = (value.X, value.Y, value.Z);
    }

    public readonly Vector3 Point(Vector3 p) => new(
        XX * p.X + YX * p.Y + ZX * p.Z + X, XY * p.X + YY * p.Y + ZY * p.Z + Y, XZ * p.X + YZ * p.Y + ZZ * p.Z + Z);
    public readonly Vector3 Direction(Vector3 p) => new(
        XX * p.X + YX * p.Y + ZX * p.Z, XY * p.X + YY * p.Y + ZY * p.Z, XZ * p.X + YZ * p.Y + ZZ * p.Z);

    /// <summary>The way back, from the world to what stands there; an axis of length 0 stays 0.</summary>
    public readonly Affine Inverse
    {
        get
        {
            // These cofactors serve twice: for the determinant and for the first column of results
            // below.
            float c0 = YY * ZZ - YZ * ZY, c1 = YZ * ZX - YX * ZZ, c2 = YX * ZY - YY * ZX;
            float determinant = XX * c0 + XY * c1 + XZ * c2;
            // With one flattened axis the determinant is 0 and all three axes of the result become
            // 0, which avoids infinities and NaN.
            float f = determinant == 0 ? 0 : 1 / determinant;
            Affine r = default;
            (r.XX, r.YX, r.ZX) = (c0 * f, c1 * f, c2 * f);
            (r.XY, r.YY, r.ZY) = ((XZ * ZY - XY * ZZ) * f, (XX * ZZ - XZ * ZX) * f, (XY * ZX - XX * ZY) * f);
            (r.XZ, r.YZ, r.ZZ) = ((XY * YZ - XZ * YY) * f, (XZ * YX - XX * YZ) * f, (XX * YY - XY * YX) * f);
            // Needs the inverted axes set above. The way back is axes * (p - Position), so the new
            // origin is the turned position, negated: scale 2 at X = 6 gives XX = 0.5 and X = -3.
            var origin = r.Direction(Position);
            (r.X, r.Y, r.Z) = (-origin.X, -origin.Y, -origin.Z);
            return r;
        }
    }

    /// <summary>The place of something that stands in `parent` at a local position, rotation and scale.</summary>
    public static void Compose(in Affine parent, Vector3 position, Quaternion q, Vector3 scale, out Affine result)
    {
        // Shortcut for flat scenes: with a turn about Z only and a parent that does not mix Z with
        // X and Y, the terms left out below are all 0.
        if (q.X == 0 && q.Y == 0 && parent.XZ == 0 && parent.YZ == 0 && parent.ZX == 0 && parent.ZY == 0)
        {
            // For a unit quaternion Z and W are the sine and cosine of half the angle, so this
            // yields those of the whole one: at 90 degrees both are about 0.7071, giving cos 0 and
            // sin 1.
            float cos = 1 - 2 * q.Z * q.Z, sin = 2 * q.Z * q.W;
            float xx = cos * scale.X, xy = sin * scale.X, yx = -sin * scale.Y, yy = cos * scale.Y;
            // `result` must not be the same variable as `parent`: XX is written here while
            // parent.XX is still read below.
            result.XX = parent.XX * xx + parent.YX * xy;
            result.XY = parent.XY * xx + parent.YY * xy;
            result.YX = parent.XX * yx + parent.YX * yy;
            result.YY = parent.XY * yx + parent.YY * yy;
            result.XZ = result.YZ = result.ZX = result.ZY = 0;
            result.ZZ = parent.ZZ * scale.Z;
            result.X = parent.XX * position.X + parent.YX * position.Y + parent.X;
            result.Y = parent.XY * position.X + parent.YY * position.Y + parent.Y;
            result.Z = parent.ZZ * position.Z + parent.Z;
            return;
        }
        // Each local axis is scaled, then turned, then carried through the parent as a direction,
        // so the parent's origin enters only through Point.
        Vector3 x = parent.Direction(q * new Vector3(scale.X, 0, 0)), y = parent.Direction(q * new Vector3(0, scale.Y, 0)), z = parent.Direction(q * new Vector3(0, 0, scale.Z));
        var origin = parent.Point(position);
        result = new Affine { XX = x.X, XY = x.Y, XZ = x.Z, YX = y.X, YY = y.Y, YZ = y.Z, ZX = z.X, ZY = z.Y, ZZ = z.Z, X = origin.X, Y = origin.Y, Z = origin.Z };
    }
}
