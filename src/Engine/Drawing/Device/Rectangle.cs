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

    public readonly unsafe void Write(Vertex* to, in Place p)
    {
        float leftX = Left * p.XX + p.X;
        float leftY = Left * p.XY + p.Y;
        float rightX = Right * p.XX + p.X;
        float rightY = Right * p.XY + p.Y;
        float lowX = Bottom * p.YX;
        float lowY = Bottom * p.YY;
        float highX = Top * p.YX;
        float highY = Top * p.YY;
        to[0] = new Vertex(leftX + lowX, leftY + lowY, U0, V0, Color);
        to[1] = new Vertex(rightX + lowX, rightY + lowY, U1, V0, Color);
        to[2] = new Vertex(leftX + highX, leftY + highY, U0, V1, Color);
        to[3] = new Vertex(rightX + highX, rightY + highY, U1, V1, Color);
    }
}
