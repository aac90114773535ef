namespace Corvel.QZB;

/// <summary>A photograph of what lies on the food. Each piece is eaten whole, as soon as a good part of what is below it is gone.</summary>
public class Toppings : Observer
{
    const float EnoughGone = 0.25f;
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    [Authored]
    FoodEvaluation? _food;

    Texture? _picture;
    List<List<int>> _pieces = [];

    protected override void OnStart()
    {
        if (Get<Renderer>() is not { Enabled: true, OwnMaterial: { } material } || material.GetTexture(s_picture) is not { } photo)
            return;
        _picture = new Texture(photo.PixelWidth, photo.PixelHeight) { Pixels = [.. photo.LookAtPixels()] };
        material.SetTexture(s_picture, _picture);
        byte[] pixels = _picture.Pixels;
        _pieces =
        [
            .. PixelGroups
                .Find(photo.PixelWidth, pixels.Length / 4, i => pixels[i * 4 + 3] > 0)
                .SelectMany(group => group.GroupBy(i => FindThing(i % photo.PixelWidth, i / photo.PixelWidth), (_, piece) => piece.ToList())),
        ];
        _food.Live?.RegisterObserver(this);
    }

    /// <summary>Things that touch are eaten one by one: each pixel belongs to the one around whose middle it lies.</summary>
    static int FindThing(int x, int y)
    {
        var (nearest, least) = (-1, float.MaxValue);
        for (int i = 0; i < SaveDessertManager.Toppings.Count; i++)
        {
            var thing = SaveDessertManager.Toppings[i];
            float distance = new Vector2((x - thing.Center.X) / thing.Extents.X, (y - thing.Center.Y) / thing.Extents.Y).SquaredLength;
            if (distance < least)
                (nearest, least) = (i, distance);
        }
        return nearest;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_picture != null)
            Destroy(_picture);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (_picture is not { } picture || _food == null)
            return;
        if (_pieces.RemoveAll(IsDue) > 0)
            picture.Apply();
    }

    bool IsDue(List<int> piece)
    {
        var (width, food) = (_picture!.PixelWidth, _food!);
        if (!food.IsCompleted && piece.Count(i => food.IsGone(i % width, i / width)) < piece.Count * EnoughGone)
            return false;
        foreach (int i in piece)
            _picture.Pixels[i * 4 + 3] = 0;
        return true;
    }
}
