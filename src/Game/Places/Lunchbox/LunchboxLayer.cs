namespace Corvel.QZB;

public abstract class LunchboxLayer : Component
{
    protected LunchboxManager? m_LunchboxManagerParent;
    public LunchboxManager? LunchboxManagerParent => m_LunchboxManagerParent;
    protected LunchboxShape? Shape => m_LunchboxManagerParent?.CurrentShape;

    public virtual void InitializeLayer(LunchboxManager manager) => m_LunchboxManagerParent = manager;
}
