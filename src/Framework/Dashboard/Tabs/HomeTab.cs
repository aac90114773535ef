/*
 * Connects the two frame-rate switches on the home page to the Dashboard. Loading looks up the
 * dashboard, then requests the template; once that arrives, each switch takes the current state
 * and passes later changes on. HomeTabLayout removes the listeners when it is disabled.
 */
namespace Corvel.Debugging.Dashboard;

/// <summary>Shown first: the frame-rate display and its switches.</summary>
public sealed class HomeTab : ContentTab
{
    public const string TabName = "Home";

    Dashboard? _dashboard;
    HomeTabLayout? _layout;

    public override string ContentName => TabName;
    protected override string ContentPrefabUri => "0f6aed707103a449892549b732e3c7d3";

    public override void LoadElements(Transform parent)
    {
        // Looked up before the base call, because the arriving page reads this field.
        _dashboard = SceneObject.FindFirst<Dashboard>();
        if (_dashboard == null)
            Zizorada.Log(
                "HomeTab",
                "The Home Tab in the Zizorada Dashboard was unable to find the Dashboard. Enabling FPS might result it multiple UI elements."
            );
        base.LoadElements(parent);
    }

    protected override void OnContentInstantiated(SceneObject content)
    {
        base.OnContentInstantiated(content);
        _layout = content.Get<HomeTabLayout>();
        // Without a layout or dashboard the page still shows, but its switches stay unbound.
        if (_layout == null || _dashboard == null)
            return;
        Bind(_layout.DisplayFPSToggle, _dashboard.GetFPSDisplayState(), OnDisplayFPSToggleChanged);
        Bind(_layout.DisplayFPSBackgroundToggle, _dashboard.GetFPSDisplayBackgroundState(), OnDisplayFPSBackgroundToggleChanged);
    }

    static void Bind(WidgetToggle? toggle, bool isOn, Action<object?> changed)
    {
        if (toggle == null)
            return;
        // Set before the listener is added, so the initial value is not reported as a change.
        toggle.IsOn = isOn;
        toggle.Changed.Add(changed);
    }

    /// <summary>
    /// The value comes as an object; null or anything but true counts as off.
    /// </summary>
    void OnDisplayFPSToggleChanged(object? isOn) => _dashboard.Live?.ToggleFPSDisplay(isOn is true);

    void OnDisplayFPSBackgroundToggleChanged(object? isOn) => _dashboard.Live?.ToggleFPSDisplayBackground(isOn is true);
}
