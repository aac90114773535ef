/*
 * Gives the parts of a screen a shared base that holds their current view and offers hooks for
 * opening, focus, actions and closing. The hooks do nothing here, so a subclass overrides just
 * those it needs. Parameters may be null in each hook that takes them.
 */
namespace Corvel.Flow;

/// <summary>A part of a screen that follows the life of its view.</summary>
public class ViewComponent : SubjectObserver
{
    protected View? View;
    public View? CurrentView
    {
        get => View;
        set => View = value;
    }

    /// <summary>
    /// Lets go of the view after the base class has cleaned up. An override has to call this one,
    /// or the reference to the view stays.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        View = null;
    }

    /// <summary>
    /// Answers true unless a subclass overrides it.
    /// </summary>
    public virtual bool OnTriggerAction(string action, Dictionary<string, object?>? parameters) => true;

    public virtual void CloseView(Dictionary<string, object?>? parameters) { }

    public virtual void GainFocus(Dictionary<string, object?>? parameters) { }

    public virtual void HandleAction(string action, Dictionary<string, object?>? parameters) { }

    public virtual void LoseFocus(Dictionary<string, object?>? parameters) { }

    public virtual void OnFocusGain() { }

    public virtual void OnFocusLost() { }

    public virtual void OnViewClosed() { }

    public virtual void OnViewLoaded(Dictionary<string, object?>? parameters) { }

    public virtual void OnViewOpened() { }

    public virtual void OpenView(Dictionary<string, object?>? parameters) { }

    public virtual void OnViewLoading(Dictionary<string, object?>? parameters) { }

    public virtual void StartClosingSequence() { }

    public virtual void StartFocusGainingSequence() { }

    public virtual void StartFocusLosingSequence() { }

    public virtual void StartOpeningSequence() { }
}
