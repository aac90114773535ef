namespace Corvel.Engine;

/// <summary>A sprite of four corners: opposite corners, their places in the texture, one premultiplied colour.</summary>
struct Rectangle
{
    public float Left;
    public float Bottom;
    public float Right;
    public float Top;
    public float U0;
    public float V0;
    public float U1;
    public float V1;
    public uint Color;

    public readonly float Area => MathF.Abs((Right - Left) * (Top - Bottom));

    /// <summary>Does not reach beyond the picture's edges.</summary>
    public readonly bool IsOfPicture =>
        U0 is >= 0 and <= 1 && U1 is >= 0 and <= 1 && V0 is >= 0 and <= 1 && V1 is >= 0 and <= 1 && U0 != U1 && V0 != V1;

    /// <summary>Both ends are exact, so that parts meet without a gap.</summary>
    public readonly Rectangle Cut(in Coverage.Part part) =>
        this with
        {
            Left = Between(Left, Right, part.Left),
            Right = Between(Left, Right, part.Right),
            Bottom = Between(Bottom, Top, part.Bottom),
            Top = Between(Bottom, Top, part.Top),
            U0 = Between(U0, U1, part.Left),
            U1 = Between(U0, U1, part.Right),
            V0 = Between(V0, V1, part.Bottom),
            V1 = Between(V0, V1, part.Top),
        };

    static float Between(float from, float to, float share) => from * (1 - share) + to * share;

    public readonly unsafe void Write(Vertex* to, in Affine world) => new Corners(in this, in world).Write(to, world.X, world.Y, Color);
}
