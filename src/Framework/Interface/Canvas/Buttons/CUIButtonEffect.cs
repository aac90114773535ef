namespace Corvel.UI;

/// <summary>Something that a button beside it sets off. The settings from afar may change it by its ID.</summary>
public abstract class CUIButtonEffect : Component
{
    public string ConfigID = "";
    protected ICUIButton? Button;

    protected override void OnWake()
    {
        Button = Get<ICUIButton>();
        CUIInitializer.ConfigurationUpdated += OnConfigurationUpdated;
        if (CUIInitializer.Configuration is { } configuration)
            OnConfigurationUpdated(configuration);
    }

    protected override void OnEnabled()
    {
        if (Button is null)
            return;
        Button.Deselected += OnButtonDeselected;
        Button.Pressed += OnButtonPressed;
        Button.Released += OnButtonReleased;
        Button.Selected += OnButtonSelected;
    }

    protected override void OnDisabled()
    {
        if (Button is null)
            return;
        Button.Deselected -= OnButtonDeselected;
        Button.Pressed -= OnButtonPressed;
        Button.Released -= OnButtonReleased;
        Button.Selected -= OnButtonSelected;
    }

    protected override void OnDestroyed()
    {
        Button = null;
        CUIInitializer.ConfigurationUpdated -= OnConfigurationUpdated;
    }

    protected virtual void OnButtonDeselected(ICUIButton button) { }

    protected virtual void OnButtonPressed(ICUIButton button) { }

    protected virtual void OnButtonReleased(ICUIButton button) { }

    protected virtual void OnButtonSelected(ICUIButton button) { }

    protected virtual void OnConfigurationUpdated(CorvelUIConfiguration? configuration) { }
}
