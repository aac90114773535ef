/*
 * Cuts one photograph into pieces with meshes of their own and lets each sink when the food at its
 * foot does. Develop makes the pieces, switches the whole picture off and registers with the
 * evaluation. Each notification then asks how far every foot has sunk and starts tweens for those
 * that are deeper than before. Without an Inside the pieces only come down; with one they also
 * turn over.
 */
namespace Corvel.QZB;

/// <summary>
/// A photograph of what stands on the food. Each piece comes down with what is below it; a pick, which stands in a dish that is seen from
/// above, falls over.
/// </summary>
public class StandsOnFood : Observer, IPhotographed
{
    /// <summary>Its place is its foot. What has two, like a bow, stands between them.</summary>
    sealed class Piece(Transform at, float toMiddle)
    {
        public readonly Transform At = at;
        public readonly Vector3 Start = at.LocalPosition;
        public float Sinking;

        /// <summary>
        /// Reckoned from Start and not from where the piece is now, so one that has come down still
        /// asks about the place where it stood.
        /// </summary>
        public Vector2 Foot => (Vector2)At.Parent!.ToWorld(Start + new Vector3(toMiddle, 0));
    }

    const float FallTime = 0.3f;
    const float Lying = 80;
    const float Beside = 40;
    const int LegShare = 4;

    /// <summary>So few pixels are no piece.</summary>
    const int Speck = 60;
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    [Authored]
    FoodEvaluation? _food;

    readonly List<Piece> _pieces = [];
    Material? _look;

    public void Develop()
    {
        if (Get<Renderer>() is not { Enabled: true } whole || whole.SharedMaterial?.GetTexture(s_picture) is not { } photo)
            return;
        _look = new Material { MainTexture = photo };
        photo.ReadAhead();
        byte[] pixels = photo.LookAtPixels();
        foreach (var piece in PixelGroups.Find(photo.PixelWidth, pixels.Length / 4, i => pixels[i * 4 + 3] > 0))
            if (piece.Count > Speck)
                _pieces.Add(CutOut(piece, photo));
        whole.Enabled = false;
        _food.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The material was made here and goes with this component; the photograph in it was not.
        Destroy(_look);
    }

    /// <summary>All show the same photograph, each its part.</summary>
    Piece CutOut(List<int> pixels, Texture photo)
    {
        var size = new Vector2(photo.PixelWidth, photo.PixelHeight);
        int foot = pixels.Min(); // the lowest row comes first
        var (left, right) = (pixels.Min(i => i % photo.PixelWidth), pixels.Max(i => i % photo.PixelWidth) + 1);
        var (low, high) = (foot / photo.PixelWidth, pixels.Max() / photo.PixelWidth + 1);
        Vector2[] corners = [new(left, low), new(right, low), new(left, high), new(right, high)];
        // The first pixel of the lowest row becomes the origin of the object, so a piece turns
        // about its foot.
        var origin = new Vector2(foot % photo.PixelWidth, low);
        var made = new SceneObject("Piece", Owner.Parent) { Layer = Owner.Layer };
        // In a photograph 200 wide, an origin at 150 gives 150 / 200 - 1/2 = 0.25: a quarter of
        // the scale to the right of the middle.
        made.Transform.LocalPosition =
            Transform.LocalPosition + Vector3.Scale((Vector3)(origin / size - Vector2.One / 2), Transform.LocalScale);
        made.Add<MeshHolder>().Mesh = new Mesh("Piece")
        {
            Vertices = Array.ConvertAll(corners, corner => Vector3.Scale((Vector3)((corner - origin) / size), Transform.LocalScale)),
            Triangles = [0, 3, 1, 2, 3, 0],
            Uv = Array.ConvertAll(corners, corner => corner / size),
        };
        made.Add<MeshPainter>().SharedMaterial = _look;
        // With low 40 and high 80 the legs are rows 40 to 49. Their mean column lies between two
        // feet, even where no pixel is.
        int legs = (low + (high - low) / LegShare) * photo.PixelWidth;
        float middle = (float)pixels.Where(i => i < legs).Average(i => i % photo.PixelWidth);
        return new Piece(made.Transform, (middle - origin.X) / size.X * Transform.LocalScale.X);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (_food == null)
            return;
        foreach (var piece in _pieces)
        {
            float sinking = _food.SinkingAt(piece.Foot);
            if (sinking <= piece.Sinking)
                continue;
            piece.Sinking = sinking;
            // The sinking is divided by the scale of the parent because Start is local. Each
            // target counts from Start, so several sinkings don't add up.
            var to = piece.Start - new Vector3(0, sinking / Owner.Parent!.Transform.WorldScale.Y);
            Tweens.MoveLocally(piece.At, to, FallTime).Ease(Ease.InQuad);
            if (_food.Inside is null)
                continue;
            // Turns by -80 if the food 40 to the right of the foot has sunk too, otherwise by 80.
            bool isFreeAtRight = _food.SinkingAt(piece.Foot + new Vector2(Beside, 0)) > 0;
            Tweens.TurnLocally(piece.At, new Vector3(0, 0, isFreeAtRight ? -Lying : Lying), FallTime).Ease(Ease.InQuad);
        }
    }
}
