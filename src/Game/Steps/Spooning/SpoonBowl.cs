namespace Corvel.QZB;

/// <summary>How the bowl looks from which the spoon takes.</summary>
public class SpoonBowl : Component
{
    public virtual void Copy() { }

    public virtual void Reset() { }

    public virtual void OnScoopAnimation() { }
}
