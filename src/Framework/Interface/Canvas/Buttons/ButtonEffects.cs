/*
 * Attaches reactions to the events of a button: triggering a flow action, scaling a transform,
 * playing sounds and logging telemetry. Each effect overrides the handlers it needs and calls the
 * base class first. The effects share no state with one another, so one button can carry several.
 * Flow actions run on release, while the others can react to the press as well.
 */
using Corvel.Analytics;
using Corvel.Audio;
using Corvel.Flow;

namespace Corvel.UI;

/// <summary>
/// A default value has a null key, which FlowButtonEffect cannot put into a dictionary.
/// </summary>
[Authored]
public struct SerializeableKeyValuePair
{
    [Authored]
    string _key;

    [Authored]
    string _value;
    public readonly string Key => _key;
    public readonly string Value => _value;
}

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
        // A configured action replaces the authored one only if it is not empty, so a missing
        // entry leaves the button as it was.
        if (configuration?.ButtonEffectsSettings.GetValueOrDefault(ConfigID) is { FlowAction.Length: > 0 } settings)
            _action = settings.FlowAction;
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        // Without an action or a flow manager the release does nothing more.
        if (string.IsNullOrEmpty(_action) || FlowManager.IsInstanceNull)
            return;
        FlowManager.Instance.TriggerAction(
            _action,
            Parameters is { Length: > 0 } ? Parameters.ToDictionary(p => p.Key, p => (object?)p.Value) : null
        );
    }
}

/// <summary>Smaller, or larger, while it is pressed.</summary>
public class ScaleButtonEffect : CUIButtonEffect
{
    /// <summary>
    /// Has to be set before waking. The scale to return to is read then and is not read again for a
    /// transform assigned later.
    /// </summary>
    public Transform? TransformToAffect;

    [Authored]
    Vector3 _downScale = Vector3.One;

    [Authored]
    bool _useScaleByFactor;

    [Authored]
    float _scaleByFactor = 1;

    Vector3 _initialScale = Vector3.One;

    protected override void OnWake()
    {
        base.OnWake();
        if (TransformToAffect == null)
            TransformToAffect = Transform;
        _initialScale = TransformToAffect.LocalScale;
        // The factor replaces the authored down scale and is relative to the initial one: 2 with a
        // factor of 0.9 gives 1.8. Without it the down scale is absolute.
        if (_useScaleByFactor)
            _downScale = _initialScale * _scaleByFactor;
    }

    void Scale(Vector3 scale) => TransformToAffect.Live?.LocalScale = scale;

    protected override void OnButtonDeselected(ICUIButton button)
    {
        base.OnButtonDeselected(button);
        // Restores the scale here too, so that losing the selection without a release does not
        // leave the transform in its pressed size.
        Scale(_initialScale);
    }

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        Scale(_downScale);
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        Scale(_initialScale);
    }

    protected override void OnButtonSelected(ICUIButton button)
    {
        base.OnButtonSelected(button);
        Scale(_initialScale);
    }
}

public class SoundButtonEffect : CUIButtonEffect
{
    [Authored]
    SoundClip? _pressedSoundEffect;

    [Authored]
    SoundClip? _releasedSoundEffect;

    public SoundClip? PressedSoundEffect
    {
        get => _pressedSoundEffect;
        set => _pressedSoundEffect = value;
    }
    public SoundClip? ReleasedSoundEffect
    {
        get => _releasedSoundEffect;
        set => _releasedSoundEffect = value;
    }

    /// <summary>
    /// Either clip may be left empty, and nothing plays without an audio manager.
    /// </summary>
    static void Play(SoundClip? clip)
    {
        if (clip != null)
            AudioManager.Instance?.PlayUISFX(clip, true);
    }

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        Play(_pressedSoundEffect);
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        Play(_releasedSoundEffect);
    }
}

public class TelemetryButtonEffect : CUIButtonEffect
{
    [Authored]
    string _eventName = "";

    [Authored]
    bool _logDeselectedEvent;

    [Authored]
    bool _logPressedEvent;

    [Authored]
    bool _logReleasedEvent;

    [Authored]
    bool _logSelectedEvent;

    [Authored]
    bool _ignoreWhitelist = true;

    /// <summary>
    /// One dictionary serves all events of this effect. Entries added through Parameters go out
    /// with each later event until they are removed.
    /// </summary>
    readonly Dictionary<string, string> _parameters = [];

    public Dictionary<string, string> Parameters => _parameters;

    /// <summary>
    /// Joins the authored name and the kind of event, so "Shop" and "Released" become
    /// "Shop_Released". For a toggle, the "Toggled" entry is rewritten each time and replaces one
    /// that a caller has put there.
    /// </summary>
    void LogEvent(string eventType)
    {
        if (Button is CUIToggle toggle)
            _parameters["Toggled"] = (!toggle.IsOn).ToString(); // what it becomes by this tap
        CorvelTelemetry.LogEvent(_eventName + "_" + eventType, _parameters, _ignoreWhitelist);
    }

    protected override void OnButtonDeselected(ICUIButton button)
    {
        base.OnButtonDeselected(button);
        if (_logDeselectedEvent)
            LogEvent("Deselected");
    }

    /// <summary>
    /// A press is logged under the name "Tapped", so whoever evaluates the events must look for
    /// that word.
    /// </summary>
    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        if (_logPressedEvent)
            LogEvent("Tapped");
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (_logReleasedEvent)
            LogEvent("Released");
    }

    protected override void OnButtonSelected(ICUIButton button)
    {
        base.OnButtonSelected(button);
        if (_logSelectedEvent)
            LogEvent("Selected");
    }
}
