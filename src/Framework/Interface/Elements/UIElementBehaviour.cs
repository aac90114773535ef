/*
 * Shows and hides a scene object by playing one transition for each direction. OnWake copies the
 * authored templates and aims them at this object's Transform, Show and Hide start one copy after
 * stopping the other, and the copies' Completed events come out as Shown and Hidden.
 * ConditionalElementBehaviour adds a condition that chooses between both calls.
 */
namespace Corvel.UI;

/// <summary>Shown and hidden by transitions; what is on the screen is their state.</summary>
public class UIElementBehaviour : Component, IUIElement
{
    [Authored]
    string _id = "";

    [Authored]
    TransitionAsset? _hideTransition;

    [Authored]
    TransitionAsset? _showTransition;

    /// <summary>
    /// Remembers a call that came before OnWake made the copies; OnWake then carries it out.
    /// </summary>
    bool _isHideRequested;
    bool _isShowRequested;

    public virtual event Action<IHideable>? Hidden;
    public virtual event Action<IShowable>? Shown;
    public event Action? HideTransitionStarted;
    public event Action? ShowTransitionStarted;

    public virtual string ID
    {
        get => _id;
        set => _id = value;
    }

    /// <summary>The element's own copies.</summary>
    public TransitionAsset? HideTransitionInstance { get; set; }
    public TransitionAsset? ShowTransitionInstance { get; set; }

    protected override void OnWake()
    {
        base.OnWake();
        HideTransitionInstance = Prepare(_hideTransition);
        if (HideTransitionInstance is not null && _isHideRequested)
        {
            _isHideRequested = false;
            Hide();
        }
        ShowTransitionInstance = Prepare(_showTransition);
        if (ShowTransitionInstance is null || !_isShowRequested)
            return;
        _isShowRequested = false;
        Show();
    }

    TransitionAsset? Prepare(TransitionAsset? template)
    {
        if (template == null)
            return null;
        // Subject and listeners belong to one element, so elements that share a template need
        // their own copy.
        var copy = Copy(template);
        copy.Subject = Transform;
        return copy;
    }

    public virtual void Show()
    {
        // Both transitions may drive the same property, so the opposite one must stop first.
        HideTransitionInstance?.StopTransition();
        if (ShowTransitionInstance is null)
        {
            _isShowRequested = true;
            return;
        }
        ShowTransitionInstance.StartTransition();
        ShowTransitionStarted?.Invoke();
    }

    public virtual void Hide()
    {
        ShowTransitionInstance?.StopTransition();
        if (HideTransitionInstance is null)
        {
            _isHideRequested = true;
            return;
        }
        HideTransitionInstance.StartTransition();
        HideTransitionStarted?.Invoke();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Listens only while enabled: a transition that completes on a disabled element raises no
        // Hidden or Shown.
        HideTransitionInstance?.Completed += OnHidden;
        ShowTransitionInstance?.Completed += OnShown;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        HideTransitionInstance?.Completed -= OnHidden;
        ShowTransitionInstance?.Completed -= OnShown;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The copies were made here, so they are destroyed here; the templates are left alone.
        Destroy(HideTransitionInstance);
        Destroy(ShowTransitionInstance);
    }

    void OnHidden(ITransition transition) => Hidden?.Invoke(this);

    void OnShown(ITransition transition) => Shown?.Invoke(this);
}

/// <summary>Knows by itself whether it belongs on the screen.</summary>
public abstract class ConditionalElementBehaviour : UIElementBehaviour
{
    protected abstract bool ShouldShow();

    /// <summary>
    /// Compares nothing with the present state: the answer is passed on at each call, even if it is
    /// the same as before.
    /// </summary>
    public void Refresh()
    {
        if (ShouldShow())
            Show();
        else
            Hide();
    }
}
