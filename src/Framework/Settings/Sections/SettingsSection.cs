/*
 * Base of the settings rows. A configuration is stored first, then either prepares the row through
 * Initialize or hides it. Enabling and disabling call the paired delegate hooks, where subclasses
 * subscribe and unsubscribe.
 */
using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.Sections;

/// <summary>A row of the settings. It hides where the configuration switches its identifier off.</summary>
public class SettingsSection : CUIExpandableSection, ISettingsConfigurable, ICUIStylable<CUIStyleResource?>
{
    public CUIImage? Background;
    public CUIText? Label;
    public WidgetRect? SectionContainer;
    public string SectionId = "";
    SettingsConfiguration? _configuration;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        RegisterDelegates();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        UnregisterDelegates();
    }

    public virtual SettingsConfiguration? Configuration
    {
        get => _configuration;
        set => SetConfiguration(value);
    }

    public virtual CUIStyleResource? Style
    {
        set
        {
            if (value == null)
                return;
            Background.Live?.Color = value.NeutralColor;
            Label.Live?.Color = value.ButtonTextColors.Normal;
        }
    }

    /// <summary>
    /// This is what brings a hidden row back; SetConfiguration only ever hides.
    /// </summary>
    public virtual void UpdateEnabledStatus() => Show(IsSectionEnabled());

    void Show(bool isShown) => SectionContainer.Live?.Owner.Active = isShown;

    protected virtual void Initialize(SettingsConfiguration? configuration) { }

    /// <summary>
    /// Whatever an override subscribes here must be released in UnregisterDelegates, or enabling
    /// the row again would subscribe it twice.
    /// </summary>
    protected virtual void RegisterDelegates() { }

    protected virtual void UnregisterDelegates() { }

    /// <summary>
    /// Without a configuration the row counts as disabled, so overrides may use the configuration
    /// once this has returned true.
    /// </summary>
    protected virtual bool IsSectionEnabled() => _configuration != null && _configuration.IsSectionEnabled(SectionId);

    protected virtual void SetConfiguration(SettingsConfiguration? configuration)
    {
        // Stored before the check, because IsSectionEnabled reads this field.
        _configuration = configuration;
        if (IsSectionEnabled())
            Initialize(configuration);
        else
            Show(false);
    }
}
