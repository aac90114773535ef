namespace Corvel.QZB;

/// <summary>A photograph over that of the food, of something that is not eaten and moves with each bite.</summary>
public abstract class BesideFood : Observer
{
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    [Authored]
    FoodEvaluation? _food;

    Vector2? _end;

    /// <summary>Where it was photographed.</summary>
    protected Vector3 Start { get; private set; }

    protected override void OnStart()
    {
        Start = Transform.LocalPosition;
        _end = FindEnd();
        _food.Live?.RegisterObserver(this);
    }

    /// <summary>The end that touches the food is the pixel for which this is least.</summary>
    protected abstract float Order(int x, int y);

    protected abstract void OnBite(FoodEvaluation food, Vector2 end);

    Vector2? FindEnd()
    {
        if (Get<Renderer>() is not { Enabled: true } shown || shown.SharedMaterial?.GetTexture(s_picture) is not { } photo)
            return null;
        byte[] pixels = photo.LookAtPixels();
        var (end, least) = (default(Vector2?), float.MaxValue);
        for (int i = 0; i < pixels.Length / 4; i++)
        {
            var (y, x) = Math.DivRem(i, photo.PixelWidth);
            if (pixels[i * 4 + 3] == byte.MaxValue && Order(x, y) < least)
                (end, least) = (new Vector2(x, y), Order(x, y));
        }
        return (Vector2)shown.Bounds.Min + end * (Vector2)shown.Bounds.Size / new Vector2(photo.PixelWidth, photo.PixelHeight);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (_food != null && _end is { } end)
            OnBite(_food, end);
    }

    protected Vector3 ToLocal(Vector2 way) => (Vector3)(way / (Vector2)Owner.Parent!.Transform.WorldScale);
}
