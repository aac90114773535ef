namespace Corvel.QZB;

/// <summary>The spoon fills itself in the bowl, and lets the spoonful fall over a cup.</summary>
public class SpoonTransferAnimation : SpoonAnimation
{
    public enum SpoonTransferAnimationEvents
    {
        SCOOP,
    }

    public string m_ScoopAnimationName = "IngredientTool_Scoop";

    /// <summary>A spoon that still holds something need not dip in again.</summary>
    public virtual void StartScoopAnimation()
    {
        if (m_Asset == null || m_Asset.Active)
            OnAnimationSequenceEnded();
        else
            PlayAnimationClip(m_ScoopAnimationName);
    }

    /// <summary>The clip calls this at its lowest point.</summary>
    [Callable]
    public virtual void OnScoopIngredients()
    {
        ResetAsset();
        NotifyObservers(SpoonTransferAnimationEvents.SCOOP);
    }

    public virtual void Initialize() { }

    public virtual void ResetAsset()
    {
        if (m_Asset == null)
            return;
        m_Asset.Active = true;
        m_Asset.Transform.LocalPosition = default;
        foreach (var painter in m_Asset.GetAllInChildren<Renderer>(true))
            painter.Enabled = true;
        foreach (var sprite in m_Asset.GetAllInChildren<CorvelSprite>(true))
            sprite.Color = sprite.Color.WithAlpha(1);
    }

    protected override void OnAnimationClipEnd(string clipName)
    {
        base.OnAnimationClipEnd(clipName);
        if (clipName == m_ScoopAnimationName)
            OnAnimationSequenceEnded();
    }
}
