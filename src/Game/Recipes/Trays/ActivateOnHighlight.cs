namespace Corvel.QZB;

/// <summary>Shows an object only while its thing in the tray is chosen, or only while it is not.</summary>
public class ActivateOnHighlight : Component, IHighlightHandler
{
    public enum State
    {
        Highlighted,
        Normal,
    }

    [Authored]
    State _activeWhen;

    bool _isHighlighted;

    protected override void OnWake()
    {
        if (!_isHighlighted)
            OnUnhighlight();
    }

    public virtual void OnHighlight() => Show(_isHighlighted = true);

    public virtual void OnUnhighlight() => Show(_isHighlighted = false);

    void Show(bool isHighlighted)
    {
        bool visible = isHighlighted == (_activeWhen == State.Highlighted);
        Owner.Active = visible;
        Get<Renderer>()?.Enabled = visible;
    }
}
