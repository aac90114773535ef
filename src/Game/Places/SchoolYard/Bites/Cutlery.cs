/*
 * Moves a utensil to each bite and back. Develop must run first: it stores the resting position
 * and the end, and registers with the food, whose notifications then start the movement in
 * OnNotify.
 */
namespace Corvel.QZB;

/// <summary>A photograph of chopsticks or a fork. Takes each bite with its end at the left, and lies down again.</summary>
public class Cutlery : Observer, IPhotographed
{
    const float ReachTime = 0.12f;
    const float ReturnTime = 0.35f;
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    [Authored]
    FoodEvaluation? _food;

    Vector3 _start;

    /// <summary>Of its photograph, 0 to 1.</summary>
    Vector2? _end;

    public void Develop()
    {
        _start = Transform.LocalPosition;
        _end = FindEnd();
        _food.Live?.RegisterObserver(this);
    }

    /// <summary>
    /// Scans rows in order and keeps the first fully opaque pixel of the smallest x; without a
    /// visible photograph or such a pixel it gives null, and OnNotify then moves nothing.
    /// </summary>
    Vector2? FindEnd()
    {
        if (Get<Renderer>() is not { Enabled: true } shown || shown.SharedMaterial?.GetTexture(s_picture) is not { } photo)
            return null;
        byte[] pixels = photo.LookAtPixels();
        Vector2? end = null;
        for (int i = 0; i < pixels.Length / 4; i++)
        {
            var (y, x) = Math.DivRem(i, photo.PixelWidth);
            if (pixels[i * 4 + 3] == byte.MaxValue && (end is not { } best || x < best.X))
                end = new Vector2(x, y);
        }
        return end / new Vector2(photo.PixelWidth, photo.PixelHeight);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (_food == null || _end is not { } end)
            return;
        var dish = Owner.Parent!.Transform;
        // Reckoned from the resting place, not the present one, so a bite during a movement still
        // aims right. An end at (0, 0.5) lies half the local width left of the centre.
        var resting = dish.ToWorld(_start + Vector3.Scale((Vector3)(end - Vector2.One / 2), Transform.LocalScale));
        // World distance into the parent's units: 3 at a scale of 2 becomes 1.5.
        var way = (Vector3)((_food.LastBite - (Vector2)resting) / (Vector2)dish.WorldScale);
        Tweens.Kill(Transform);
        Tweens
            .MoveLocally(Transform, _start + way, ReachTime)
            .Ease(Ease.OutQuad)
            .Done(() => Tweens.MoveLocally(Transform, _start, ReturnTime).Ease(Ease.InOutQuad));
    }
}
