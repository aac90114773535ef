/*
 * Draws a sprite or a plain colour as one quad, or as up to nine when borders must keep their
 * size. WidgetGraphic.Draw calls Write, which gets a material from Prepare and then chooses
 * between Sliced and a single quad cut by Part. Prepare keeps a material of this image's own and
 * builds it anew only when the assigned one is replaced or has another version. A new sprite marks
 * the rectangle for layout, since the sprite's size is the preferred size given through ISized.
 */
namespace Corvel.Engine;

public enum FillDirection
{
    None,
    FromLeft,
    FromRight,
    FromBelow,
    FromAbove,
}

/// <summary>A sprite in its rectangle; without one a plain colour.</summary>
public unsafe class WidgetImage : WidgetGraphic, ISized
{
    Sprite? sprite;
    /// <summary>
    /// Made from the assigned material, so that the sprite's texture is set here and not on the
    /// assigned one.
    /// </summary>
    Material? drawn;
    Material? model;
    /// <summary>
    /// The texture last put on the drawn material; it is compared first, so that an unchanged
    /// texture isn't set again.
    /// </summary>
    Texture? shown;
    uint modelVersion;

    [Authored]
    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (ReferenceEquals(sprite, value))
                return;
            sprite = value;
            // Without an owner there is no rectangle to mark yet.
            if (owner is not null)
                Layout.Mark(Rect);
            // When not running, OnEnabled asks for the texture later.
            if (IsRunning)
                sprite?.Texture.ReadAhead();
        }
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        sprite?.Texture.ReadAhead();
    }

    /// <summary>A whole texture as the sprite.</summary>
    [Authored]
    public Texture? Texture
    {
        get => sprite?.Texture;
        set
        {
            // Setting the texture that already shows keeps the present sprite, along with its area
            // and borders.
            if (!ReferenceEquals(value, sprite?.Texture))
                Sprite = value is null ? null : new Sprite(value);
        }
    }

    /// <summary>Edges that stay when the picture is stretched: left, bottom, right, top. None: those of the sprite.</summary>
    public Vector4 Border;
    public bool KeepsAspect;

    /// <summary>From where `Fill` counts: the share of the picture that shows.</summary>
    public FillDirection FillDirection;
    /// <summary>
    /// Clamped to 0 to 1 when drawn, and without effect while FillDirection is None.
    /// </summary>
    public float Fill = 1;

    float ISized.Smallest(int axis) => 0;

    /// <summary>
    /// Pixels turned into canvas units: 64 pixels at 32 per unit ask for 2.
    /// </summary>
    float ISized.Preferred(int axis) => sprite is null ? 0 : (axis == 0 ? sprite.Rect.Width : sprite.Rect.Height) / sprite.PixelsPerUnit;

    float ISized.Flexible(int axis) => -1;

    /// <summary>The material of its own, or a plain one, with the sprite's texture.</summary>
    Material Prepare()
    {
        var texture = sprite?.Texture;
        // A destroyed material counts as none, so a plain one takes its place.
        var wanted = Material is { IsDestroyed: false } ? Material : null;
        if (drawn is null || !ReferenceEquals(wanted, model) || wanted is not null && wanted.Version != modelVersion)
        {
            drawn = wanted is null ? new Material() : new Material(wanted);
            model = wanted;
            modelVersion = wanted?.Version ?? 0;
            shown = drawn.MainTexture;
        }
        if (texture is not null && !ReferenceEquals(shown, texture))
            drawn.MainTexture = shown = texture;
        else if (texture is null && wanted is null && shown is not null)
            drawn.MainTexture = shown = null;
        drawn.IsTinted |= sprite is { IsTinted: true };
        return drawn;
    }

    private protected override void Write(Batch batch, Color color)
    {
        var room = Rect.Rect;
        if (room.Width <= 0 || room.Height <= 0)
            return;
        // Must run before the next line, which reads the model that Prepare sets.
        var material = Prepare();
        uint packed = Vertex.Pack(model is null ? color : color * model.Color);
        ref readonly var world = ref Rect.World;
        // Part cuts the plain quad as well, so Fill works without a sprite.
        if (sprite is not { } s)
        {
            Quad(batch, material, in world, Part(room, new Area(0, 0, 1, 1), out var all), all, packed);
            return;
        }
        float wide = s.Texture.Width;
        float tall = s.Texture.Height;
        // From pixels to shares of the texture: a sprite 64 wide at 128 in a texture 256 wide gets
        // X 0.5 and width 0.25.
        var source = new Area(s.Rect.X / wide, s.Rect.Y / tall, s.Rect.Width / wide, s.Rect.Height / tall);
        var border = Border.Equals(default) ? s.Border : Border;
        // A fill direction turns slicing off: the picture is then drawn as one stretched quad and
        // cut.
        if (border.X + border.Y + border.Z + border.W > 0 && FillDirection == FillDirection.None)
        {
            Sliced(batch, material, in world, room, source, s, border, packed);
            return;
        }
        if (KeepsAspect && s.Rect.Width > 0 && s.Rect.Height > 0)
        {
            // The smaller of both scales fits the picture inside. A 200 by 100 sprite in a 100 by
            // 100 room gets 0.5 and becomes 100 by 50; the 50 left over in height are shared by
            // the pivot, so 0.5 puts 25 below it.
            float f = MathF.Min(room.Width / s.Rect.Width, room.Height / s.Rect.Height);
            var size = s.Rect.Size * f;
            room = new Area(room.Position + (room.Size - size) * Rect.Pivot, size);
        }
        // The cut comes after the aspect fit, so Fill counts along the picture and not along the
        // whole room.
        Quad(batch, material, in world, Part(room, source, out var part), part, packed);
    }

    Area Part(Area room, Area source, out Area part)
    {
        float f = Numbers.Clamp01(Fill);
        // Room and source are cut by the same share, so the picture is hidden in part and not
        // squeezed. At 0.25 FromRight, a room from 0 to 200 becomes 150 to 200 and a source from 0
        // to 1 becomes 0.75 to 1.
        Area Cut(Area a) =>
            FillDirection switch
            {
                FillDirection.FromLeft => new Area(a.X, a.Y, a.Width * f, a.Height),
                FillDirection.FromRight => new Area(a.X + a.Width * (1 - f), a.Y, a.Width * f, a.Height),
                FillDirection.FromBelow => new Area(a.X, a.Y, a.Width, a.Height * f),
                FillDirection.FromAbove => new Area(a.X, a.Y + a.Height * (1 - f), a.Width, a.Height * f),
                _ => a,
            };
        part = Cut(source);
        return Cut(room);
    }

    /// <summary>The borders keep their size unless there is no room for them.</summary>
    static void Sliced(Batch batch, Material material, in Affine world, Area room, Area source, Sprite s, Vector4 border, uint color)
    {
        // Four lines on each axis bound three columns and three rows; x and y are places in the
        // rectangle, u and v the matching places in the texture.
        Span<float> x = stackalloc float[4];
        Span<float> y = stackalloc float[4];
        Span<float> u = stackalloc float[4];
        Span<float> v = stackalloc float[4];
        // X and Z of the border are left and right, Y and W are bottom and top.
        Cuts(x, u, room.X, room.Width, source.X, source.Width, s.Rect.Width, border.X, border.Z, s.PixelsPerUnit);
        Cuts(y, v, room.Y, room.Height, source.Y, source.Height, s.Rect.Height, border.Y, border.W, s.PixelsPerUnit);
        for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
        {
            // A border of 0 gives two equal lines, and so does the middle when the borders fill
            // the room; such stripes get no quad.
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row])
                continue;
            Quad(
                batch,
                material,
                in world,
                Area.FromMinMax(x[column], y[row], x[column + 1], y[row + 1]),
                Area.FromMinMax(u[column], v[row], u[column + 1], v[row + 1]),
                color
            );
        }
    }

    /// <summary>
    /// Finds the four lines of one axis. With length 100, borders of 10 and 10 pixels, 1 pixel per
    /// unit and a sprite 40 pixels wide that fills its texture, the places are 0, 10, 90, 100 and
    /// the sources 0, 0.25, 0.75, 1.
    /// </summary>
    static void Cuts(
        Span<float> at,
        Span<float> source,
        float start,
        float length,
        float from,
        float share,
        float pixels,
        float first,
        float last,
        float perUnit
    )
    {
        // Units per border pixel, shrunk when both borders don't fit: borders of 10 and 10 in a
        // length of 10 get 0.5, so they meet at 5. The check avoids a division by 0 on an axis
        // without borders.
        float f = first + last > 0 ? MathF.Min(1 / perUnit, length / (first + last)) : 0;
        at[0] = start;
        at[1] = start + first * f;
        at[2] = start + length - last * f;
        at[3] = start + length;
        source[0] = from;
        source[1] = from + share * first / pixels;
        source[2] = from + share * (1 - last / pixels);
        source[3] = from + share;
    }

    static void Quad(Batch batch, Material material, in Affine world, Area room, Area source, uint color)
    {
        var rectangle = new Rectangle
        {
            Left = room.X,
            Bottom = room.Y,
            Right = room.MaxX,
            Top = room.MaxY,
            U0 = source.X,
            V0 = source.Y,
            U1 = source.MaxX,
            V1 = source.MaxY,
            Color = color,
        };
        rectangle.Write(batch.Take(1, material), in world);
    }
}
