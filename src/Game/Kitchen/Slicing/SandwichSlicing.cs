/*
 * Leads a knife through the cuts of a sandwich and clips the layers as it goes. SetTool moves the
 * knife to the insertion anchor of the current section, then to its tip, and hands over to the
 * base class for the slicing. When a section is finished the knife moves out; then either the
 * sequence ends, or the next overlay is set and the same path begins again. Each step starts from
 * the Done callback of the tween before it, so a tween that is killed also stops the chain.
 */
namespace Corvel.QZB;

/// <summary>A cut through a sandwich: besides its own mark it clips the bread below.</summary>
public class SandwichSliceSection : SliceSection
{
    public Transform? m_InsertionAnchor;

    /// <summary>Its handle lies over the half that is farther away.</summary>
    [Authored]
    float _knifeAngle = SandwichSlicingSequence.CUSTOM_KNIFE_ANGLE;

    public Vector2 m_OverlayBottomOffset;
    public Vector2 m_OverlayTopOffset;
    public Vector2 m_SecondOverlayBottomOffset;
    public Vector2 m_SecondOverlayTopOffset;
    Renderer? m_SecondOverlayLayer;

    public float KnifeAngle => _knifeAngle;
    public Renderer? SecondOverlayLayer
    {
        set => m_SecondOverlayLayer = value;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_InsertionAnchor = null;
    }

    /// <summary>
    /// A cut clips along one axis, so only one part of an offset counts: (3, 7) gives 3 for a
    /// horizontal cut and 7 for any other.
    /// </summary>
    float Of(Vector2 offset) => m_IsHorizontal ? offset.X : offset.Y;

    static void SetBottom(Renderer? layer, float value)
    {
        // A material without this property is skipped, so a layer may use a shader that has no
        // such bound.
        if (layer?.OwnMaterial is { } material && material.Has(Bottom))
            material.SetFloat(Bottom, value);
    }

    static void SetTop(Renderer? layer, float value)
    {
        if (layer?.OwnMaterial is { } material && material.Has(Top))
            material.SetFloat(Top, value);
    }

    public virtual void ChangeOverlay() => Reset();

    /// <summary>
    /// Sets the bounds from the two tips plus the offsets: tips at 100 and 300 with offsets of 10
    /// and -20 give 110 and 280. If a tip is missing, both layers stay as they are.
    /// </summary>
    public override void Reset()
    {
        if (m_MinTip == null || m_MaxTip == null)
            return;
        float min = Along(m_MinTip.Position);
        float max = Along(m_MaxTip.Position);
        SetBottom(m_OverlayLayer, min + Of(m_OverlayBottomOffset));
        SetTop(m_OverlayLayer, max + Of(m_OverlayTopOffset));
        if (m_SecondOverlayLayer == null)
            return;
        m_SecondOverlayLayer.Enabled = true;
        SetBottom(m_SecondOverlayLayer, min + Of(m_SecondOverlayBottomOffset));
        SetTop(m_SecondOverlayLayer, max + Of(m_SecondOverlayTopOffset));
    }

    public override void UpdateClipping()
    {
        base.UpdateClipping();
        if (m_SecondOverlayLayer == null || m_CuttingTool == null || m_MinTip == null || m_MaxTip == null)
            return;
        var knife = m_CuttingTool.Transform.Position;
        // One bound follows the knife and the other stays by a tip. In a horizontal cut the bottom
        // follows: knife at 200 and blade width 20 give 210. Otherwise the top follows, and the
        // same numbers give 200 - 20 - 85 = 95.
        SetBottom(m_SecondOverlayLayer, m_IsHorizontal ? knife.X + m_BladeWidth - 10 : m_MinTip.Position.Y - m_BladeWidth - 100);
        SetTop(m_SecondOverlayLayer, m_IsHorizontal ? m_MaxTip.Position.X + m_BladeWidth : knife.Y - m_BladeWidth - 85);
    }

    protected override void AutoCompleteSliceSection()
    {
        base.AutoCompleteSliceSection();
        // Moves the top to the far negative end, so that no range is left between the bounds and
        // the second layer is clipped away.
        SetTop(m_SecondOverlayLayer, -NoLimit);
    }
}

/// <summary>The knife goes into the sandwich for each cut, and out of it again.</summary>
public class SandwichSlicingSequence : SlicingSequence
{
    public const float CUSTOM_KNIFE_ANGLE = 125;
    public const float HORIZONTAL_KNIFE_INSERTION_OFFSET = 50;
    public const float VERTICAL_KNIFE_INSERTION_OFFSET = 50;
    public const float KNIFE_INSERTION_VELOCITY = 550;

    public override void SetTool(CuttingTool? cuttingTool)
    {
        // Stored before the move, which reads it. A null tool is stored too, and then no movement
        // starts.
        m_CuttingTool = cuttingTool;
        MoveCuttingToolToInsertionAnchor();
    }

    public void MoveCuttingToolToInsertionAnchor()
    {
        if (m_CuttingTool == null)
            return;
        var knife = m_CuttingTool.Transform;
        // From the second cut on, the knife first jumps to the depth of the section; for the first
        // cut it keeps the depth it came with.
        if (m_CurrentIndex > 0 && CurrentSliceSection?.m_DepthTransform is { } depth)
            knife.Position = knife.Position.WithZ(depth.Position.Z);
        // A section of another type, or one without an insertion anchor, ends the path here and
        // the knife is not sent on.
        if (CurrentSliceSection is not SandwichSliceSection { m_InsertionAnchor: { } anchor } section)
            return;
        // Ends older tweens of the knife, which would otherwise pull it against the new ones.
        Tweens.Kill(knife);
        Tweens.Turn(knife, new Vector3(0, 0, section.KnifeAngle), APPEND_KNIFE_TO_SLICER_DURATION).Ease(Ease.InOutQuad);
        // Turn and move start together and last equally long, so the one callback on the move is
        // enough to go on when both are over.
        Tweens
            .Move(knife, anchor.Position, APPEND_KNIFE_TO_SLICER_DURATION)
            .Ease(Ease.InOutQuad)
            .With(this)
            .Done(() => OnMovedToInsertionAnchor(knife.Owner));
    }

    public void OnMovedToInsertionAnchor(SceneObject toolObj) => InsertKnifeInSandwich();

    public void InsertKnifeInSandwich()
    {
        if (m_CuttingTool == null || CurrentSliceSection?.CurrentTip is not { } tip)
            return;
        var knife = m_CuttingTool.Transform;
        // BySpeed makes the third argument a speed instead of a duration, so a tip twice as far
        // away takes about twice as long to reach.
        Tweens
            .Move(knife, tip.Position, KNIFE_INSERTION_VELOCITY)
            .BySpeed(KNIFE_INSERTION_VELOCITY)
            .Ease(Ease.InOutQuad)
            .With(this)
            .Done(() => OnInsertKnifeInSandwichCompleted(knife.Owner));
    }

    public void OnInsertKnifeInSandwichCompleted(SceneObject knifeObject) => OnAppendToolToSliceSectionCompleted(knifeObject);

    protected override void OnSlicingSectionFinished()
    {
        // The section is reported while the knife is still in the bread; the end of the whole
        // sequence is reported only once it is out.
        NotifyObservers(SectionFinished);
        MoveKnifeOutOfSandwich();
    }

    public void MoveKnifeOutOfSandwich()
    {
        if (m_CuttingTool == null)
            return;
        var knife = m_CuttingTool.Transform;
        // The target is worked out from where the knife is now, 50 units up, whatever the
        // direction of the cut.
        Tweens
            .Move(knife, knife.Position + new Vector3(0, VERTICAL_KNIFE_INSERTION_OFFSET), KNIFE_INSERTION_VELOCITY)
            .BySpeed(KNIFE_INSERTION_VELOCITY)
            .Ease(Ease.Linear)
            .With(this)
            .Done(OnMoveKnifeOutOfSandwichCompleted);
    }

    public void OnMoveKnifeOutOfSandwichCompleted()
    {
        if (IsSequenceDone)
        {
            NotifyObservers(SequenceFinished);
            return;
        }
        // The overlay is set before the knife sets off, so the section already has its bounds when
        // the knife arrives.
        UpdateSliceSectionOverlay();
        MoveCuttingToolToInsertionAnchor();
    }

    /// <summary>
    /// Sections of other types have no such overlay and are passed over.
    /// </summary>
    public void UpdateSliceSectionOverlay() => (CurrentSliceSection as SandwichSliceSection)?.ChangeOverlay();
}
