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
                .SelectMany(static group => group.GroupBy(SaveDessertManager.ThingAt, static (_, thing) => thing.ToList())),
        ];
        _food.Live?.RegisterObserver(this);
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
