/*
 * Fits a box of three pieces to its content. OnStart measures the pieces from their renderers;
 * UpdateBoxSize works out the middle's scale from those sizes and then sets one end piece on
 * ExpendAnchor. OnStart has to come first, since until then the measured sizes are 0 and the
 * middle is scaled to 0.
 */
namespace Corvel.UI.Components;

/// <summary>Left end, middle, right end: the middle grows with what the box holds.</summary>
public class ScalableBox : Component
{
    public float ExtraPct = 0.2f;
    public float DefaultSize;
    public SceneObject? LeftPiece;
    public SceneObject? MiddlePiece;
    public SceneObject? RightPiece;
    public Transform? ExpendAnchor;
    public bool IsExpendingRight = true;
    public bool StretchTexture;
    public bool ExpandVertically;
    float _initialSize;
    float _middleSize;

    /// <summary>
    /// Half the size along the growing direction; a missing piece or renderer counts as 0.
    /// </summary>
    float HalfSizeOf(SceneObject? piece) =>
        piece?.GetInChildren<Renderer>(true) is { } painter
            ? ExpandVertically
                ? painter.Bounds.Extents.Y
                : painter.Bounds.Extents.X
            : 0;

    protected override void OnStart()
    {
        _initialSize = 2 * (HalfSizeOf(LeftPiece) + HalfSizeOf(RightPiece));
        _middleSize = 2 * HalfSizeOf(MiddlePiece);
        if (DefaultSize > 0)
            UpdateBoxSize(DefaultSize);
    }

    public void UpdateBoxSize(float contentSize)
    {
        float size = (1 + ExtraPct) * contentSize;
        float scale = 0;
        // Content that fits on the ends alone leaves the scale at 0, which folds the middle away.
        // The second test keeps the division from a middle of size 0.
        if (_initialSize < size && _middleSize > 0)
        {
            // Ends of 40 together, a middle of 10 and content of 95 with 0.2 extra: (114 - 40) /
            // 10 = 7.4.
            scale = (size - _initialSize) / _middleSize;
            if (!StretchTexture)
            {
                // Rounded up to whole repeats, so 7.4 becomes 8 and the texture is tiled 8 times
                // instead of stretched.
                scale = MathF.Ceiling(scale);
                if (MiddlePiece?.GetInChildren<Renderer>(true)?.OwnMaterial is { } material)
                    material.MainScale = new Vector2(scale, material.MainScale.Y);
            }
        }
        if (MiddlePiece != null)
            MiddlePiece.Transform.LocalScale = MiddlePiece.Transform.LocalScale with { X = scale };
        var moving = IsExpendingRight ? RightPiece : LeftPiece;
        // Read after the scaling, so an anchor that hangs on the middle piece is already at its
        // new place.
        if (moving != null && ExpendAnchor != null)
            moving.Transform.Position = ExpendAnchor.Position;
    }
}
