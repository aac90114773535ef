namespace Corvel.QZB;

/// <summary>One state of the yard. Its end can be handed to a clip as the call at its end.</summary>
public abstract class SchoolYardState : State
{
    public string m_SchoolYardStateId = "";
    protected SchoolYardContext? m_SchoolYardContext;

    protected override void OnWake() => StateId = m_SchoolYardStateId;

    public override void AssignContext(Context context)
    {
        base.AssignContext(context);
        m_SchoolYardContext = context as SchoolYardContext;
    }

    /// <summary>All parts of a box.</summary>
    protected void Fade(SceneObject box, float alpha, float seconds, Ease ease = Ease.OutQuad)
    {
        foreach (var painter in box.GetAllInChildren<Renderer>())
            if (painter.OwnMaterial is { } material)
                Tweens.Fade(material, alpha, seconds).Ease(ease).With(this);
    }

    public virtual void StartEndPhase() => StartEndPhase(null);

    public virtual void StartEndPhase(object? argument) => IsDone = true;

    public override string GetNextStateId() => "";
}
