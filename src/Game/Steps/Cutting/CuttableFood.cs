namespace Corvel.QZB;

/// <summary>Something on the board: its cuts are as long as what the knife wipes away along them, and what it cuts off.</summary>
public class CuttableFood : FoodPictures
{
    const float Overhang = 14; // of a cut, beyond the food at each end

    /// <summary>Else a cut stays where it is written: its mark covers more than the cut.</summary>
    [Authored]
    bool _cutsFollowMarks = true;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var section in Get<SlicingSequence>()?.m_SliceSections ?? [])
            Fit(section);
    }

    /// <summary>The tips are written one unit away from the middle of the cut.</summary>
    void Fit(SliceSection section)
    {
        if (
            section.m_OverlayLayer?.Get<CorvelSprite>()?.SpriteMesh is not { } mark
            || section.m_StartTip is not { } start
            || section.m_EndTip is not { } end
        )
            return;
        bool lies = section.IsHorizontal;
        var cut = mark.Bounds;
        if (section.m_SlicePiece?.Get<CorvelSprite>()?.SpriteMesh is { Bounds: var piece })
        {
            cut.Enclose(lies ? piece.Min.WithY(cut.Center.Y) : piece.Min.WithX(cut.Center.X));
            cut.Enclose(lies ? piece.Max.WithY(cut.Center.Y) : piece.Max.WithX(cut.Center.X));
        }
        var (middle, half) = (cut.Center, cut.Extents);
        var at = section.Transform.LocalPosition;
        section.Transform.LocalPosition = new Vector3(
            lies || _cutsFollowMarks ? middle.X : at.X,
            !lies || _cutsFollowMarks ? middle.Y : at.Y,
            at.Z
        );
        float reach = (lies ? half.X : half.Y) + Overhang;
        foreach (var tip in (ReadOnlySpan<Transform>)[start, end])
            tip.LocalPosition = new Vector3(tip.LocalPosition.X * reach, tip.LocalPosition.Y * reach, tip.LocalPosition.Z);
        if (section.m_LineLayer?.Get<CorvelSprite>() is { SpriteMesh: { } line } guide)
            guide.Transform.LocalScale = new Vector3(reach / line.Bounds.Extents.X, 1, 1);
    }
}
