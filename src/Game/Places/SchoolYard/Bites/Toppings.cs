/*
 * Paints the things that are still there into a picture of its own, which takes the place of the
 * photograph in the material. Develop takes the things from SaveDessertManager or, if it has none,
 * finds them in the photograph. Each notification removes the things that are due and paints anew
 * only if one went. Places are pixel numbers, so they hold only for a picture as wide as the
 * photograph.
 */
namespace Corvel.QZB;

/// <summary>What lies on the food. Each thing is eaten whole, as soon as a good part of what is below it is gone; then one sees what it hid.</summary>
public class Toppings : Observer, IPhotographed
{
    const float EnoughGone = 0.25f;
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    [Authored]
    FoodEvaluation? _food;

    Texture? _picture;
    List<PhotographedThing> _things = [];

    public void Develop()
    {
        if (Get<Renderer>() is not { Enabled: true, OwnMaterial: { } material } || material.GetTexture(s_picture) is not { } photo)
            return;
        // A copy, so that removing things here leaves the list of SaveDessertManager as it is.
        _things = [.. SaveDessertManager.Things];
        if (_things.Count == 0)
            _things = FindThings(photo);
        _picture = new Texture(photo.PixelWidth, photo.PixelHeight);
        Paint(_picture);
        material.SetTexture(s_picture, _picture);
        _food.Live?.RegisterObserver(this);
    }

    /// <summary>What touches is one thing to whoever knows only the photograph.</summary>
    static List<PhotographedThing> FindThings(Texture photo)
    {
        byte[] pixels = photo.LookAtPixels();
        return PixelGroups
            .Find(photo.PixelWidth, pixels.Length / 4, i => pixels[i * 4 + 3] > 0)
            .ConvertAll(group => new PhotographedThing(group, [.. group.SelectMany(i => pixels[(i * 4)..(i * 4 + 4)])]));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Destroy(_picture);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (_picture is { } picture && _food is { } food && _things.RemoveAll(thing => IsDue(thing, food, picture.PixelWidth)) > 0)
            Paint(picture);
    }

    /// <summary>
    /// Of 200 pixels, 50 that are gone suffice. Once the meal is completed everything is due,
    /// whatever lies below it.
    /// </summary>
    static bool IsDue(PhotographedThing thing, FoodEvaluation food, int width) =>
        food.IsCompleted || thing.Places.Count(i => food.IsGone(i % width, i / width)) >= thing.Places.Count * EnoughGone;

    void Paint(Texture picture)
    {
        byte[] pixels = picture.Pixels;
        // Things blend with what is there already, so the old picture must go first; later things
        // cover earlier ones.
        Array.Clear(pixels);
        foreach (var thing in _things)
            thing.PaintOver(pixels);
        picture.Apply();
    }
}
