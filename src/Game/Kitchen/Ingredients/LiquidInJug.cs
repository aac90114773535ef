namespace Corvel.QZB;

/// <summary>What is seen through the wall of a jug: its surface stays level as the jug tips, and sinks as it is poured.</summary>
public class LiquidInJug : Component
{
    const int Layers = 32;
    const float Shallow = 0.3f; // from here on the surface would stick out below
    static readonly int s_top = Shaders.Property(DynamicLiquidMixture.POSITION_MAX_PROPERTY);

    [Authored]
    FlatPolygon? _inside;

    [Authored]
    CorvelSprite? _surface;

    /// <summary>The share of its inside that a full one holds.</summary>
    [Authored]
    float _full = 0.55f;

    readonly float[] _widths = new float[Layers]; // from below
    Vector2[] _walls = [];
    IngredientObject? _jug;

    protected override void OnWake()
    {
        _jug = GetInParents<IngredientObject>(true);
        _walls = new Vector2[_inside?.GetPath(0).Length ?? 0];
    }

    protected override void OnLateFrame()
    {
        if (_inside == null || _surface?.SpriteMesh is not { } ellipse || Get<Renderer>()?.OwnMaterial is not { } liquid)
            return;
        float left = _jug?.RecipeIngredient is { InitialQuantity: > 0 } held ? held.Quantity / held.InitialQuantity : 1;
        float top = FindTop(_inside, _full * left);
        liquid.SetFloat(s_top, top);
        var (start, end) = Across(top);
        var surface = _surface.Transform;
        surface.Position = new Vector3((start + end) / 2, top, surface.Position.Z);
        surface.Rotation = Quaternion.Identity;
        float width = (end - start) / 2 / ellipse.Bounds.Extents.X / Transform.WorldScale.X;
        surface.LocalScale = new Vector3(width, MathF.Min(1, left / Shallow), 1);
    }

    /// <summary>How high a share of the inside reaches, as the jug is held now.</summary>
    float FindTop(FlatPolygon inside, float share)
    {
        var corners = inside.GetPath(0);
        var (lowest, highest) = (float.MaxValue, float.MinValue);
        for (int i = 0; i < _walls.Length; i++)
        {
            _walls[i] = (Vector2)inside.Transform.ToWorld((Vector3)corners[i]);
            (lowest, highest) = (MathF.Min(lowest, _walls[i].Y), MathF.Max(highest, _walls[i].Y));
        }
        float layer = (highest - lowest) / Layers;
        float rest = 0;
        for (int i = 0; i < Layers; i++)
        {
            var (from, to) = Across(lowest + (i + 0.5f) * layer);
            _widths[i] = to - from;
            rest += _widths[i] * share;
        }
        int full = 0;
        while (full < Layers - 1 && rest > _widths[full])
            rest -= _widths[full++];
        return lowest + (full + rest / _widths[full]) * layer;
    }

    /// <summary>From the left wall to the right one.</summary>
    (float From, float To) Across(float y)
    {
        var (from, to) = (float.MaxValue, float.MinValue);
        for (int i = 0; i < _walls.Length; i++)
        {
            var wall = new DynamicMixture.Segment(_walls[i], _walls[(i + 1) % _walls.Length]);
            if (!wall.HoldsHeight(y))
                continue;
            (from, to) = (MathF.Min(from, wall.GetX(y)), MathF.Max(to, wall.GetX(y)));
        }
        return (from, to);
    }
}
