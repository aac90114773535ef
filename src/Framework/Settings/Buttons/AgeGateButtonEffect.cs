/*
 * Puts an age gate between a button and its effect. On release the preconditions are checked
 * first; then the gate is shown, or skipped if it is turned off, and its outcome arrives in one of
 * three hooks. Derived classes put the effect itself into OnAgeGateSuccess. The flow action can be
 * set by the authored field, Configuration and the UI configuration, and the last one to set it
 * wins.
 */
using Corvel.AgeGates;
using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.ButtonEffects;

/// <summary>Something that only grown-ups may set off.</summary>
public class AgeGateButtonEffect : CUIButtonEffect, ISettingsConfigurable
{
    [Authored]
    string _flowAction = SettingsConfiguration.Defaults.AgeGateFlowAction;

    [Authored]
    AgeGateChallengeType _challengeType;

    [Authored]
    bool _showLeavingAgeGate = true;

    /// <summary>
    /// When false, a release leads straight to OnAgeGateSuccess.
    /// </summary>
    [Authored]
    protected bool _useAgeGate = true;

    SettingsConfiguration? _configuration;

    public virtual SettingsConfiguration? Configuration
    {
        get => _configuration;
        set
        {
            // Null is ignored, so the earlier configuration and its flow action stay in force.
            if (value != null)
            {
                _configuration = value;
                _flowAction = value.AgeGateFlowAction;
            }
        }
    }

    /// <summary>
    /// Returning false ends the release quietly: no gate is shown and none of the three hooks is
    /// called.
    /// </summary>
    protected virtual bool ArePreconditionsSatisfied() => true;

    protected virtual void OnAgeGateCancellation() { }

    protected virtual void OnAgeGateFailure() { }

    protected virtual void OnAgeGateSuccess() { }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (!ArePreconditionsSatisfied())
            return;
        if (!_useAgeGate)
        {
            OnAgeGateSuccess();
            return;
        }
        // A new builder for each release keeps handlers from piling up. They are attached before
        // the gate is shown, so that no outcome is missed.
        var gate = new AgeGateBuilder
        {
            ChallengeType = _challengeType,
            ShowLeavingAgeGate = _showLeavingAgeGate,
            FlowAction = _flowAction,
        };
        gate.Cancelled += OnAgeGateCancellation;
        gate.Failed += OnAgeGateFailure;
        gate.Succeeded += OnAgeGateSuccess;
        gate.ShowAgeGate();
    }

    protected override void OnConfigurationUpdated(CorvelUIConfiguration? configuration)
    {
        base.OnConfigurationUpdated(configuration);
        // Without settings for this ConfigID the present values stay, and an empty flow action
        // below likewise keeps the current one.
        if (configuration?.ButtonEffectsSettings.GetValueOrDefault(ConfigID) is not { } settings)
            return;
        if (settings.FlowAction.Length > 0)
            _flowAction = settings.FlowAction;
        settings.UseAgeGate(ref _useAgeGate);
    }
}
