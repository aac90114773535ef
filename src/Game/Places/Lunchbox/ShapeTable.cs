namespace Corvel.QZB;

/// <summary>Something that stands in the template of each lunchbox shape, by the shape's name.</summary>
public sealed class ShapeTable<T>(Func<LunchboxShape, T> read)
    where T : struct
{
    public bool TryGetValue(string shape, out T value)
    {
        var template = shape.Length == 0 ? null : Assets.ByPath<SceneObject>(ShapeLayer.ShapesPath + shape)?.Get<LunchboxShape>();
        value = template is null ? default : read(template);
        return template is not null;
    }

    public T GetValueOrDefault(string shape) => TryGetValue(shape, out var value) ? value : default;
}
