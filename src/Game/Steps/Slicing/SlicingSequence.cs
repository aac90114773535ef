using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>The cuts of a dish, one after the other; brings the knife to each.</summary>
public class SlicingSequence : SubjectObserver
{
    public enum eSlicingEvent
    {
        SEQUENCE_FINISHED,
        SECTION_FINISHED,
        SECTION_STARTED,
    }

    public const float APPEND_KNIFE_TO_SLICER_DURATION = 0.2f;
    public const float KNIFE_TWEEN_Z_DEPTH = -40;

    public List<SliceSection> m_SliceSections = [];

    /// <summary>How this food sounds under a knife, if it is not crisp.</summary>
    public List<SoundClip> m_CutSFX = [];
    public float m_HorizontalAngle = 270;
    public float m_VerticalAngle = 180;
    public Vector3 m_PositionOffset;
    protected int m_CurrentIndex;
    protected CuttingTool? m_CuttingTool;
    protected Transform? m_CurrentTip;
    TweenSequence? _moveSequence;
    readonly FingerLock _lock = new();

    public SliceSection? CurrentSliceSection => IsSequenceDone ? null : m_SliceSections[m_CurrentIndex];
    public SliceSection? PreviousSliceSection =>
        m_SliceSections.Count == 0 ? null : m_SliceSections[Math.Clamp(m_CurrentIndex - 1, 0, m_SliceSections.Count - 1)];
    public bool IsWhole => m_CurrentIndex == 0;
    public bool IsSequenceDone => m_CurrentIndex >= m_SliceSections.Count;

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var section in m_SliceSections)
            section.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _moveSequence?.Kill();
        _lock.IsOn = false;
    }

    public virtual void Reset()
    {
        for (int i = 0; i < m_SliceSections.Count; i++)
        {
            m_SliceSections[i].IsEnabled = i == 0;
            m_SliceSections[i].Reset();
        }
        m_CurrentIndex = 0;
        m_CurrentTip = null;
        m_CuttingTool = null;
    }

    public void Disable()
    {
        foreach (var section in m_SliceSections)
            section.IsEnabled = false;
    }

    /// <summary>The knife cuts no further, and goes wherever its step takes it.</summary>
    public void LetGo()
    {
        StopKnife();
        m_CuttingTool.Live?.Rest();
        m_CuttingTool = null;
    }

    protected virtual void StopKnife()
    {
        _moveSequence?.Kill();
        _lock.IsOn = false;
    }

    public virtual void SetTool(CuttingTool? cuttingTool)
    {
        m_CuttingTool = cuttingTool;
        cuttingTool.Live?.FoodSFX = m_CutSFX;
        AppendToolToSliceSection();
    }

    public virtual void AppendToolToSliceSection()
    {
        if (CurrentSliceSection is { } section)
            AppendToolToSliceSection(section, PointBefore(section), OnAppendToolToSliceSectionCompleted, null, true);
    }

    /// <summary>The knife waits with its point where the cut begins, beside the food.</summary>
    Vector3 PointBefore(SliceSection section) =>
        m_CuttingTool is { } knife && section is { CurrentTip: { } start, EndTip: { } end }
            ? (start.Position - end.Position).WithZ(0).Normalized * knife.LengthToPoint
            : default;

    public virtual void AppendToolToSliceSection(
        SliceSection sliceSection,
        Vector3 positionOffset,
        Action<SceneObject>? complete,
        Action<SceneObject>? updatedCallback,
        bool repositionAtTheEnd
    )
    {
        if (m_CuttingTool == null || sliceSection.CurrentTip is not { } tip)
            return;
        m_CuttingTool.EnableAppliance(false);
        _lock.IsOn = true;
        var knife = m_CuttingTool.Owner;
        m_CurrentTip = tip;
        float depth = repositionAtTheEnd
            ? MathF.Min(positionOffset.Z + knife.Transform.Position.Z, KNIFE_TWEEN_Z_DEPTH)
            : positionOffset.Z + (CurrentSliceSection?.m_DepthTransform is { } at ? at.Position.Z : 0);
        var to = new Vector3(tip.Position.X + positionOffset.X, tip.Position.Y + positionOffset.Y, depth);
        _moveSequence?.Kill();
        knife.Transform.Position = knife.Transform.Position.WithZ(KNIFE_TWEEN_Z_DEPTH);
        var move = Tweens.Move(knife.Transform, to, APPEND_KNIFE_TO_SLICER_DURATION).Ease(Ease.InOutQuad);
        if (updatedCallback is not null)
            move.OnUpdate(() => updatedCallback(knife));
        _moveSequence = Tweens.Sequence(knife);
        _moveSequence.Join(move);
        _moveSequence.Join(
            Tweens
                .Turn(
                    knife.Transform,
                    new Vector3(0, 0, sliceSection.IsHorizontal ? m_HorizontalAngle : m_VerticalAngle),
                    APPEND_KNIFE_TO_SLICER_DURATION
                )
                .Ease(Ease.InOutQuad)
        );
        _moveSequence.Done(() =>
        {
            complete?.Invoke(knife);
            _lock.IsOn = false;
        });
    }

    protected virtual void OnAppendToolToSliceSectionCompleted(SceneObject toolObj)
    {
        if (CurrentSliceSection is not { } section || m_CuttingTool == null)
            return;
        if (section.CurrentTip is { } tip)
            toolObj.Transform.Position = toolObj.Transform.Position.WithZ(tip.Position.Z);
        toolObj.MoveUnder(m_CurrentTip?.Owner);
        section.IsEnabled = true;
        section.Init(m_CuttingTool);
        if (section.EndTip is { } end)
            m_CuttingTool.StartSlicing(end, section.CurrentTip);
        OnSlicingSectionStarted();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is SliceSection section)
            OnSliceSectionCompleted(section);
    }

    protected virtual void OnSliceSectionCompleted(SliceSection sliceSection)
    {
        if (CurrentSliceSection is not { } done)
            return;
        done.IsEnabled = false;
        m_CurrentIndex++;
        if (IsSequenceDone)
            OnSlicingSequenceDone();
        else
            OnSlicingSectionFinished();
    }

    protected virtual void OnSlicingSectionStarted() => NotifyObservers(eSlicingEvent.SECTION_STARTED);

    protected virtual void OnSlicingSectionFinished()
    {
        NotifyObservers(eSlicingEvent.SECTION_FINISHED);
        AppendToolToSliceSection();
    }

    protected virtual void OnSlicingSequenceDone() => NotifyObservers(eSlicingEvent.SEQUENCE_FINISHED);
}
