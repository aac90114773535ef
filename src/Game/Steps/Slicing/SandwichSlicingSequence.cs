namespace Corvel.QZB;

/// <summary>The knife goes into the sandwich for each cut, and out of it again.</summary>
public class SandwichSlicingSequence : SlicingSequence
{
    public const float CUSTOM_KNIFE_ANGLE = 125;
    public const float HORIZONTAL_KNIFE_INSERTION_OFFSET = 50;
    public const float VERTICAL_KNIFE_INSERTION_OFFSET = 50;
    public const float KNIFE_INSERTION_VELOCITY = 550;

    protected override void StopKnife()
    {
        base.StopKnife();
        if (m_CuttingTool != null)
            Tweens.Kill(m_CuttingTool.Transform);
    }

    public override void SetTool(CuttingTool? cuttingTool)
    {
        StopKnife();
        m_CuttingTool = cuttingTool;
        MoveCuttingToolToInsertionAnchor();
    }

    public void MoveCuttingToolToInsertionAnchor()
    {
        if (m_CuttingTool == null)
            return;
        if (CurrentSliceSection is not SandwichSliceSection { m_InsertionAnchor: { } anchor })
            return;
        var knife = m_CuttingTool.Transform;
        knife.Position = knife.Position.WithZ(KNIFE_TWEEN_Z_DEPTH); // over bread and picks, not through them
        Tweens.Kill(knife);
        Tweens.Turn(knife, new Vector3(0, 0, CUSTOM_KNIFE_ANGLE), APPEND_KNIFE_TO_SLICER_DURATION).Ease(Ease.InOutQuad);
        Tweens
            .Move(knife, anchor.Position.WithZ(KNIFE_TWEEN_Z_DEPTH), APPEND_KNIFE_TO_SLICER_DURATION)
            .Ease(Ease.InOutQuad)
            .Done(() => OnMovedToInsertionAnchor(knife.Owner));
    }

    public void OnMovedToInsertionAnchor(SceneObject toolObj)
    {
        if (CurrentSliceSection?.CurrentTip is { } tip)
            toolObj.Transform.Position = toolObj.Transform.Position.WithZ(tip.Position.Z);
        InsertKnifeInSandwich();
    }

    public void InsertKnifeInSandwich()
    {
        if (m_CuttingTool == null || CurrentSliceSection?.CurrentTip is not { } tip)
            return;
        var knife = m_CuttingTool.Transform;
        Tweens
            .Move(knife, tip.Position, KNIFE_INSERTION_VELOCITY)
            .BySpeed(KNIFE_INSERTION_VELOCITY)
            .Ease(Ease.InOutQuad)
            .Done(() => OnInsertKnifeInSandwichCompleted(knife.Owner));
    }

    public void OnInsertKnifeInSandwichCompleted(SceneObject knifeObject) => OnAppendToolToSliceSectionCompleted(knifeObject);

    protected override void OnSlicingSectionFinished()
    {
        NotifyObservers(eSlicingEvent.SECTION_FINISHED);
        MoveKnifeOutOfSandwich();
    }

    public void MoveKnifeOutOfSandwich()
    {
        if (m_CuttingTool == null)
            return;
        var knife = m_CuttingTool.Transform;
        Tweens
            .Move(knife, knife.Position + new Vector3(0, VERTICAL_KNIFE_INSERTION_OFFSET), KNIFE_INSERTION_VELOCITY)
            .BySpeed(KNIFE_INSERTION_VELOCITY)
            .Ease(Ease.Linear)
            .Done(OnMoveKnifeOutOfSandwichCompleted);
    }

    public void OnMoveKnifeOutOfSandwichCompleted()
    {
        if (IsSequenceDone)
        {
            NotifyObservers(eSlicingEvent.SEQUENCE_FINISHED);
            return;
        }
        UpdateSliceSectionOverlay();
        MoveCuttingToolToInsertionAnchor();
    }

    public void UpdateSliceSectionOverlay() => (CurrentSliceSection as SandwichSliceSection)?.ChangeOverlay();
}
