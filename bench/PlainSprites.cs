/*
 * Draws a fixed number of bouncing sprites with as little machinery as possible. The constructor
 * takes places and speeds and sets aside one vertex buffer of matching size. Each Frame first
 * moves all sprites, then makes each matrix and writes its four corners, and at last clears the
 * screen and draws the buffer in one call.
 */
using System.Runtime.InteropServices;
using Corvel.Engine;
using Matrix3x2 = System.Numerics.Matrix3x2;

/// <summary>
/// What a small library does for sprites that move: an object each with place, turn and size, a matrix made of them in every frame,
/// four corners into one batch. No tree, no order, no layers.
/// </summary>
sealed unsafe class PlainSprites
{
    sealed class Sprite
    {
        public System.Numerics.Vector2 Position;
        public System.Numerics.Vector2 Speed;
        public System.Numerics.Vector2 Scale = System.Numerics.Vector2.One;
        public float Rotation;
        public float Width = 8;
        public float Height = 8;
        public uint Color = uint.MaxValue;
        public Matrix3x2 Matrix;

        public void Move()
        {
            // Moves first and turns afterwards: from 499 with a speed of 3 a sprite reaches 502,
            // turns, and is back at 499. Sprites must start within 500 and 380, or their speed
            // could change sign in each frame.
            Position += Speed;
            if (MathF.Abs(Position.X) > 500)
                Speed.X = -Speed.X;
            if (MathF.Abs(Position.Y) > 380)
                Speed.Y = -Speed.Y;
        }

        public void Place()
        {
            var (sin, cos) = MathF.SinCos(Rotation);
            // Size, then turn, then place. Without a turn and at size 1, the corner (4, 4) of a
            // sprite at (10, 20) lands on (14, 24).
            Matrix = new Matrix3x2(cos * Scale.X, sin * Scale.X, -sin * Scale.Y, cos * Scale.Y, Position.X, Position.Y);
        }

        /// <summary>
        /// Needs room for four vertices at the pointer, and Place must have run since the last
        /// move, or the corners lag behind.
        /// </summary>
        public void Write(Vertex* to)
        {
            float x = Width / 2;
            float y = Height / 2;
            to[0] = Corner(-x, -y, 0, 0);
            to[1] = Corner(x, -y, 1, 0);
            to[2] = Corner(-x, y, 0, 1);
            to[3] = Corner(x, y, 1, 1);
        }

        Vertex Corner(float x, float y, float u, float v) =>
            new(x * Matrix.M11 + y * Matrix.M21 + Matrix.M31, x * Matrix.M12 + y * Matrix.M22 + Matrix.M32, u, v, Color);
    }

    readonly Sprite[] sprites;
    readonly Vertex* vertices;
    readonly Run[] runs;
    readonly Lens lens = new(1 / 512f, 0, 0, 1 / 384f, 0, 0, Window.Pixels);

    public PlainSprites(IEnumerable<(float X, float Y, float SpeedX, float SpeedY)> places)
    {
        sprites = [.. places.Select(p => new Sprite { Position = new(p.X, p.Y), Speed = new(p.SpeedX, p.SpeedY) })];
        // Memory outside the collector's heap does not move, so the pointer stays valid between
        // frames without pinning.
        vertices = (Vertex*)NativeMemory.AlignedAlloc((nuint)(sprites.Length * 4 * sizeof(Vertex)), 64);
        runs = [new(new Material { MainTexture = Texture.White }, 0, sprites.Length, false)];
    }

    public void Frame()
    {
        foreach (var sprite in sprites)
            sprite.Move();
        var to = vertices;
        foreach (var sprite in sprites)
        {
            sprite.Place();
            sprite.Write(to);
            to += 4;
        }
        Graphics.Device.Clear(0, default, Color.Black);
        Graphics.Device.Draw(vertices, sprites.Length, runs, in lens);
    }
}
