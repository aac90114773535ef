using Corvel.Sprites;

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

    IngredientObject? _jug;

    protected override void OnWake() => _jug = GetInParents<IngredientObject>(true);

    protected override void OnLateFrame()
    {
        if (_inside == null || _surface?.SpriteMesh is not { } ellipse || Get<Renderer>()?.OwnMaterial is not { } liquid)
            return;
        var outline = _inside.GetPath(0).Select(point => (Vector2)_inside.Transform.ToWorld((Vector3)point)).ToArray();
        float lowest = outline.Min(point => point.Y);
        float layer = (outline.Max(point => point.Y) - lowest) / Layers;
        var widths = new float[Layers];
        for (int i = 0; i < Layers; i++)
            widths[i] = Across(outline, lowest + (i + 0.5f) * layer) is var (from, to) ? to - from : 0;
        float left = _jug?.RecipeIngredient is { InitialQuantity: > 0 } held ? held.Quantity / held.InitialQuantity : 1;
        float rest = widths.Sum() * _full * left;
        int full = 0;
        while (full < Layers - 1 && rest > widths[full])
            rest -= widths[full++];
        float top = lowest + (full + rest / widths[full]) * layer;
        liquid.SetFloat(s_top, top);
        var (start, end) = Across(outline, top);
        var surface = _surface.Transform;
        surface.Position = new Vector3((start + end) / 2, top, surface.Position.Z);
        surface.Rotation = Quaternion.Identity;
        float width = (end - start) / 2 / ellipse.Bounds.Extents.X / Transform.WorldScale.X;
        surface.LocalScale = new Vector3(width, MathF.Min(1, left / Shallow), 1);
    }

    /// <summary>From the left wall to the right one.</summary>
    static (float From, float To) Across(Vector2[] outline, float y)
    {
        var (from, to) = (float.MaxValue, float.MinValue);
        for (int i = 0; i < outline.Length; i++)
        {
            var wall = new DynamicMixture.Segment(outline[i], outline[(i + 1) % outline.Length]);
            if (!wall.HoldsHeight(y))
                continue;
            (from, to) = (MathF.Min(from, wall.GetX(y)), MathF.Max(to, wall.GetX(y)));
        }
        return (from, to);
    }
}
