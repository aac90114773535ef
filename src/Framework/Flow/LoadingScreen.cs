namespace Corvel.Flow.LoadingScreens;

/// <summary>Covers the screen while scenes change. This one needs no time.</summary>
public class LoadingScreen : Component
{
    [Authored]
    bool _destroyOnHidden;

    [Authored]
    protected bool DeactivateAfterLoading = true;

    protected Action? ShowDelegate;
    protected Action? HideDelegate;
    protected Dictionary<string, object?>? FlowParameters;

    public bool DestroyOnHidden
    {
        get => _destroyOnHidden;
        protected set => _destroyOnHidden = value;
    }
    public virtual bool IsBusy { get; set; }

    /// <summary>Covers the screen, until it is told to open.</summary>
    public bool IsClosed { get; private set; }

    protected override void OnDestroyed()
    {
        ShowDelegate = null;
        HideDelegate = null;
    }

    public virtual void Show(Action? show, Dictionary<string, object?>? flowParameters)
    {
        FlowParameters = flowParameters;
        ShowDelegate += show;
        Owner.Active = true;
        IsBusy = true;
        StartShowSequence();
    }

    public virtual void Hide(Action? hide)
    {
        HideDelegate += hide;
        IsBusy = true;
        IsClosed = false;
        StartHideSequence();
    }

    protected virtual void StartShowSequence() => OnShowSequenceStarted();

    protected virtual void OnShowSequenceStarted() => OnShown();

    protected virtual void StartHideSequence() => OnHidingSequenceStarted();

    protected virtual void OnHidingSequenceStarted() => OnHidden();

    protected virtual void OnShown()
    {
        IsBusy = false;
        IsClosed = true;
        var shown = ShowDelegate;
        ShowDelegate = null;
        shown?.Invoke();
    }

    protected virtual void OnHidden()
    {
        var hidden = HideDelegate;
        HideDelegate = null;
        hidden?.Invoke();
        IsBusy = false;
        if (DeactivateAfterLoading)
            Owner.Active = false;
        if (_destroyOnHidden)
            DestroyLoadingScreen();
    }

    protected virtual void DestroyLoadingScreen() => Destroy(Owner);
}
