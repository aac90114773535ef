using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>How much of a photographed dish is eaten. The photograph makes way for a picture that shows each bite.</summary>
public class FoodEvaluation : CanvasEvaluation
{
    BittenPicture? _picture;

    /// <summary>Of what fills a paper.</summary>
    BittenPicture? _rest;
    Renderer? _shown;

    /// <summary>Photographs of what is not eaten, and of what is inside. A dish may do without.</summary>
    public Texture? Dish { get; set; }
    public Texture? Inside { get; set; }

    /// <summary>What is eaten by itself, from back to front.</summary>
    public IReadOnlyList<PhotographedThing> Morsels { get; set; } = [];

    /// <summary>Of the dish with what is eaten last.</summary>
    public Texture? Rest { get; set; }

    public override void GenerateReadableTextureCheckpoints(
        Renderer objectRenderer,
        string textureName,
        bool ignoreTiling,
        bool deleteOldPoints
    )
    {
        if (DrawingHelper.TextureToTexture2D(objectRenderer.SharedMaterial?.GetTexture(textureName)) is not { } photo)
            return;
        if (photo == _picture?.Picture)
            return; // it is ready already
        _shown = objectRenderer;
        var whole = new BittenPicture(photo, Dish, Inside, morsels: Morsels);
        Show(whole);
        _rest = Rest is null ? null : new BittenPicture(Rest, Dish, null, whole.Food.Mouth);
        _rest?.Picture.ReadAhead();
    }

    void Show(BittenPicture picture)
    {
        _picture = picture;
        picture.Picture.ReadAhead();
        _shown?.OwnMaterial?.SetTexture(TextureName, picture.Picture);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        (_picture, _rest, _shown) = (null, null, null);
    }

    public override void Reset()
    {
        base.Reset();
        _picture?.Reset();
    }

    /// <summary>The teeth are drawn as wide as a mouth. None beside the dish.</summary>
    public Bite? BiteAt(Vector2 place, Texture teeth)
    {
        if (_picture is not { } picture || IsCompleted)
            return null;
        if (picture.Food.Size > 0 && !picture.IsInReach(ToPicture(place)))
            return null;
        var bite = picture.BiteAt(ToPicture(place), teeth);
        LastBite = ToWorld(bite.Place);
        HitCount = picture.Food.Size - picture.Food.Left;
        Percentage = (float)HitCount / Math.Max(1, picture.Food.Size);
        IsCompleted = picture.Food.Left == 0 && _rest is null;
        if (picture.Food.Left == 0 && _rest is { } rest)
        {
            Show(rest);
            (_rest, Rest) = (null, null);
        }
        NotifyObservers(null);
        return bite with { Place = LastBite };
    }

    public Vector2 LastBite { get; private set; }

    /// <summary>The end of what is left at the lower right, where a hand that points there covers nothing.</summary>
    public Vector2? Corner => _picture?.Corner is { } corner ? ToWorld(corner) : null;

    /// <summary>How far what stands on the food at this place has come down with it.</summary>
    public float SinkingAt(Vector2 place) => _picture is { } picture ? picture.SinkingAt(ToPicture(place)) * UnitsPerPixel.Y : 0;

    /// <summary>Whether there was food at this pixel of the photograph, which is eaten now.</summary>
    public bool IsGone(int x, int y) => _picture?.IsGone(x, y) == true;

    Vector2 UnitsPerPixel =>
        _shown is { } shown && _picture is { Picture: var picture }
            ? new Vector2(shown.Bounds.Size.X / picture.PixelWidth, shown.Bounds.Size.Y / picture.PixelHeight)
            : Vector2.One;

    Vector2 ToPicture(Vector2 place) => (place - (Vector2)_shown!.Bounds.Min) / UnitsPerPixel;

    Vector2 ToWorld(Vector2 pixel) => (Vector2)_shown!.Bounds.Min + pixel * UnitsPerPixel;
}
