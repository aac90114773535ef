namespace Corvel.QZB;

/// <summary>What the child sees of what is in a bowl.</summary>
public class BowlContent : SubjectObserver
{
    public Transform? m_TransferAnchor;
    public float m_RatioMultiplier = 1;

    [Authored]
    Transform? _dropAnchor;

    [Authored]
    Transform? _landingPlace;

    /// <summary>Where a stream leaves or arrives.</summary>
    public Transform? TransferAnchor => m_TransferAnchor;
    public Transform DropAnchor => _dropAnchor == null ? Transform : _dropAnchor;

    /// <summary>Where a stream ends in sight; without it its own length counts.</summary>
    public virtual float? LandingHeight => _landingPlace.Live?.Position.Y;

    /// <summary>What has several places wants the stream over one of them.</summary>
    public virtual Vector3? UnderStream => null;

    public virtual void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient) { }

    public virtual void OnSpecialIngredientAdded(SpecialIngredient specialIngredient) { }

    /// <summary>Before it counts in level and colour. The share is what a full bowl would have of this powder by now.</summary>
    public virtual void OnPowderPoured(Ingredient powder, float share) { }

    public virtual void Reset() { }

    public virtual void EnableTransfer(bool enabled) { }

    public virtual void OnMixingAction(float ratio) { }

    public virtual void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint) { }

    public virtual Vector3 GetBottomPosition() => default;

    public virtual float GetBowlMinWidth() => 0;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TransferAnchor = null;
    }
}
