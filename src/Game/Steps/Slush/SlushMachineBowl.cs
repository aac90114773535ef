namespace Corvel.QZB;

/// <summary>The machine as a thing that slides in. It stands for its glasses until the working machine takes its place.</summary>
public class SlushMachineBowl : Bowl
{
    public List<Bowl> m_SlushBowls = [];
    int m_SlushBowlIndex;

    public Bowl? SlushBowl => m_SlushBowls.Count == 0 ? null : m_SlushBowls[m_SlushBowlIndex];
    public Vector3 ContainerOffset => SlushBowl is { } glass ? Transform.Position - glass.Transform.Position : default;

    protected override void OnWake()
    {
        base.OnWake();
        TakeAnchor();
    }

    void TakeAnchor()
    {
        if (SlushBowl is { } glass)
            m_AddIngredientAnchor = glass.m_AddIngredientAnchor;
    }

    public void IncrementBowlIndex()
    {
        if (m_SlushBowls.Count == 0)
            return;
        m_SlushBowlIndex = (m_SlushBowlIndex + 1) % m_SlushBowls.Count;
        TakeAnchor();
    }

    public override bool IsReadyToExit() => true;
}
