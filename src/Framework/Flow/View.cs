using Corvel.Analytics;

namespace Corvel.Flow;

public enum ViewStateId
{
    Loaded,
    Opening,
    Opened,
    Closing,
    Closed,
    FocusLosing,
    FocusLost,
}

/// <summary>The root of a screen. The flow leads it through its life; each sequence ends when the view says so.</summary>
public class View : SubjectObserver
{
    protected ViewStateId CurrentStateId = ViewStateId.Closed;
    protected Dictionary<string, object?>? Parameters;
    protected readonly List<ViewComponent> ViewComponents = [];
    protected TelemetryContext? TelemetryContext;
    protected Action? _viewLoaded;
    string _fromViewKey = "";
    string _fromActionKey = "";

    public string Key { get; set; } = "";
    public bool IsLoading { get; set; }
    public ViewStateId State => CurrentStateId;

    /// <summary>Closes or has closed; another screen follows.</summary>
    public bool IsLeaving => IsDestroyed || CurrentStateId is ViewStateId.Closing or ViewStateId.Closed;
    public string FromViewKey => _fromViewKey;
    public string FromActionKey => _fromActionKey;
    internal Dictionary<string, object?>? FlowParameters => Parameters;

    /// <summary>False keeps postponed actions waiting while this view is on top.</summary>
    public virtual bool HandlesQueuedActions => true;

    /// <summary>True holds the flow until `StopLoading`.</summary>
    public virtual bool InitialLoadingState => false;

    public void StartLoading() => IsLoading = true;

    public void StopLoading() => IsLoading = false;

    public object? GetParameter(string parameterKey) => Parameters?.GetValueOrDefault(parameterKey);

    protected override void OnWake()
    {
        (CurrentStateId, IsLoading) = (ViewStateId.Closed, InitialLoadingState);
        InitViewComponents();
    }

    public void InitViewComponents()
    {
        ViewComponents.Clear();
        ViewComponents.AddRange(GetAllInChildren<ViewComponent>(true));
        foreach (var component in ViewComponents)
            component.CurrentView = this;
    }

    /// <summary>Those that are left; a call to one may take others away.</summary>
    IEnumerable<ViewComponent> Parts => ViewComponents.ToArray().Where(static c => !c.IsDestroyed);

    void Enter(ViewStateId state, Dictionary<string, object?>? parameters)
    {
        CurrentStateId = state;
        Parameters = parameters;
        NotifyObservers(parameters);
    }

    public virtual void OnViewLoading(Dictionary<string, object?>? parameters)
    {
        foreach (var c in Parts)
            c.OnViewLoading(parameters);
    }

    public virtual void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        Enter(ViewStateId.Loaded, parameters);
        foreach (var c in Parts)
            c.OnViewLoaded(parameters);
        _viewLoaded?.Invoke();
        if (FlowManager.Present is { } flow)
            (_fromViewKey, _fromActionKey) = (flow.LastActiveViewKey, flow.LastUsedActionKey);
    }

    public virtual void OpenView(Dictionary<string, object?>? parameters)
    {
        Enter(ViewStateId.Opening, parameters);
        foreach (var c in Parts)
            c.OpenView(parameters);
        StartOpeningSequence();
    }

    public virtual void GainFocus(Dictionary<string, object?>? parameters)
    {
        Enter(ViewStateId.Opening, parameters);
        foreach (var c in Parts)
            c.GainFocus(parameters);
        StartFocusGainingSequence();
    }

    public virtual void CloseView(Dictionary<string, object?>? parameters)
    {
        Enter(ViewStateId.Closing, parameters);
        foreach (var c in Parts)
            c.CloseView(parameters);
        StartClosingSequence();
    }

    public virtual void LoseFocus(Dictionary<string, object?>? parameters)
    {
        Enter(ViewStateId.FocusLosing, parameters);
        foreach (var c in Parts)
            c.LoseFocus(parameters);
        StartFocusLosingSequence();
    }

    public virtual void HandleAction(string action, Dictionary<string, object?>? parameters)
    {
        foreach (var c in Parts)
            c.HandleAction(action, parameters);
    }

    public virtual bool OnTriggerAction(string action, Dictionary<string, object?>? parameters)
    {
        bool isAllowed = true;
        foreach (var c in Parts)
            isAllowed &= c.OnTriggerAction(action, parameters);
        return isAllowed;
    }

    public virtual void StartOpeningSequence()
    {
        foreach (var c in Parts)
            c.StartOpeningSequence();
        OnViewOpened();
    }

    public virtual void StartFocusGainingSequence()
    {
        foreach (var c in Parts)
            c.StartFocusGainingSequence();
        OnFocusGain();
    }

    public virtual void StartClosingSequence()
    {
        foreach (var c in Parts)
            c.StartClosingSequence();
        OnViewClosed();
    }

    public virtual void StartFocusLosingSequence()
    {
        foreach (var c in Parts)
            c.StartFocusLosingSequence();
        OnFocusLost();
    }

    public virtual void OnViewOpened()
    {
        CurrentStateId = ViewStateId.Opened;
        NotifyObservers(Parameters);
        FlowManager.Present?.OnViewOpenedOrFocusGained(this);
        foreach (var c in Parts)
            c.OnViewOpened();
        if (FlowManager.Present?.CurrentViewNode is not { } node)
            return;
        TelemetryContext = new TelemetryContext(node.ContextName, node.TrackTelemetry);
        if (!node.TrackTelemetry)
            return;
        CorvelTelemetry.StartContext(TelemetryContext);
        CorvelTelemetry.StartTimedEvent(node.ContextName);
    }

    public virtual void OnFocusGain()
    {
        CurrentStateId = ViewStateId.Opened;
        NotifyObservers(Parameters);
        FlowManager.Present?.OnViewOpenedOrFocusGained(this);
        foreach (var c in Parts)
            c.OnFocusGain();
    }

    public virtual void OnViewClosed()
    {
        CurrentStateId = ViewStateId.Closed;
        NotifyObservers(Parameters);
        FlowManager.Present?.OnViewClosedOrFocusLost(this);
        foreach (var c in Parts)
            c.OnViewClosed();
        if (TelemetryContext is not { TrackTelemetry: true } context)
            return;
        CorvelTelemetry.EndTimedEvent(context.ContextName);
        CorvelTelemetry.EndContext();
        TelemetryContext = null;
    }

    public virtual void OnFocusLost()
    {
        CurrentStateId = ViewStateId.FocusLost;
        NotifyObservers(Parameters);
        FlowManager.Present?.OnViewClosedOrFocusLost(this);
        foreach (var c in Parts)
            c.OnFocusLost();
    }
}
