using Corvel.Flow;

namespace Corvel.UI;

/// <summary>Leads to another screen.</summary>
public class FlowButtonEffect : CUIButtonEffect
{
    [Authored]
    string _action = "";

    public SerializeableKeyValuePair[] Parameters = [];

    public string Action
    {
        get => _action;
        set => _action = value;
    }

    protected override void OnConfigurationUpdated(CorvelUIConfiguration? configuration)
    {
        base.OnConfigurationUpdated(configuration);
        if (configuration?.ButtonEffectsSettings.GetValueOrDefault(ConfigID) is { FlowAction.Length: > 0 } settings)
            _action = settings.FlowAction;
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (string.IsNullOrEmpty(_action))
            return;
        FlowManager.Present?.TriggerAction(
            _action,
            Parameters is { Length: > 0 } ? Parameters.ToDictionary(p => p.Key, p => (object?)p.Value) : null
        );
    }
}
