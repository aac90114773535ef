/*
 * Runs the settings screen from load to close. Loading subscribes to configuration updates, passes
 * the current configuration to the parts below, gathers the sections and sets up navigation.
 * Opening switches off the enabled cameras outside the ignored list and remembers them; closing or
 * destroying switches them on again and ends the subscription. A later update rebuilds the custom
 * buttons and hands the new configuration on.
 */
using System.Globalization;
using Corvel.Cameras;
using Corvel.Settings.Configurations;
using Corvel.Settings.Sections;
using Corvel.UI;
using Corvel.UI.Navigation;

namespace Corvel.Settings;

/// <summary>The parents' page. Only the canvas is drawn while it is open.</summary>
public class SettingsView : CUIView
{
    const string BackAction = "BACK";
    /// <summary>
    /// Together these pick the two characters after a three-letter prefix: "Row03..." gives "03".
    /// </summary>
    const int RowNumberStart = 3;
    const int RowNumberLength = 2;
    static readonly List<string> s_ignoredCameras = ["GUICamera"];

    [Authored]
    SceneObject? _content;

    SettingsConfiguration? _configuration;
    SettingsSection[] _sections = [];
    readonly List<SceneObject> _customButtons = [];
    readonly List<Camera> _disabledCameras = [];

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        SettingsInitializer.ConfigurationUpdated += SetConfiguration;
        SetConfiguration(SettingsInitializer.Configuration);
        // Gathered after SetConfiguration, so sections inside newly added custom buttons are found
        // too.
        _sections = [.. GetAllInChildren<SettingsSection>(true)];
        UpdateSections();
        NavigationLayout.InitializeIn(this);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        var cameras = CameraManager.Instance;
        // Only cameras that were enabled are recorded, so one that was already off stays off after
        // closing.
        foreach (string name in cameras.RegisteredKeys)
            if (!s_ignoredCameras.Contains(name) && cameras[name] is { Enabled: true } camera)
            {
                camera.Enabled = false;
                _disabledCameras.Add(camera);
            }
    }

    /// <summary>The back key leaves an open row before it leaves the page.</summary>
    public override bool OnTriggerAction(string action, Dictionary<string, object?>? parameters) =>
        (action != BackAction || _sections.Count(static s => s != null && s.Collapse()) == 0) && base.OnTriggerAction(action, parameters);

    public override void OnFocusGain()
    {
        base.OnFocusGain();
        // What a section's visibility depends on may have changed while another view had the
        // focus.
        UpdateSections();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        SetCamerasBack();
        SettingsInitializer.ConfigurationUpdated -= SetConfiguration;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SetCamerasBack();
        SettingsInitializer.ConfigurationUpdated -= SetConfiguration;
    }

    /// <summary>
    /// Runs on both close and destroy; clearing the list makes the second call do nothing, so it
    /// can't enable a camera that was switched off in between.
    /// </summary>
    void SetCamerasBack()
    {
        foreach (var camera in _disabledCameras)
            camera.Live?.Enabled = true;
        _disabledCameras.Clear();
    }

    void UpdateSections()
    {
        foreach (var section in _sections)
            section.UpdateEnabledStatus();
    }

    /// <summary>
    /// Custom buttons come first so that configurable parts inside them receive the configuration
    /// in the loop below. The style is applied last, to reach them as well. A null configuration
    /// keeps the present state.
    /// </summary>
    void SetConfiguration(SettingsConfiguration? configuration)
    {
        if (configuration == null)
            return;
        _configuration = configuration;
        AddCustomButtons();
        foreach (var part in GetAllInChildren<ISettingsConfigurable>(true))
            part.Configuration = configuration;
        SetStyle(Style);
    }

    /// <summary>A template named "Row03..." gets the fourth place, others stand before the last row.</summary>
    void AddCustomButtons()
    {
        // The old copies go at once rather than later, so they don't count as children when the
        // new rows are placed.
        foreach (var button in _customButtons)
            if (!button.IsDestroyed)
                DestroyNow(button);
        _customButtons.Clear();
        if (_content == null)
            return;
        foreach (var template in _configuration!.CustomButtons)
        {
            if (template == null)
                continue;
            var made = Copy(template, _content.Transform);
            made.Transform.LocalScale = Vector3.One;
            _customButtons.Add(made);
            // The copy is already a child here, so the count includes it. For "Row03" it moves to
            // index 3, and the children from index 4 on are renamed "Row04", "Row05" and so forth
            // to match their places. Otherwise, with five earlier children the count is 6 and the
            // copy goes to index 4, just ahead of the old last row.
            if (GetRow(template.Name) is { } row && row < _content.Children.Count)
            {
                made.Transform.SiblingIndex = row;
                for (int i = row + 1; i < _content.Children.Count; i++)
                    _content.Children[i].Name = string.Create(CultureInfo.InvariantCulture, $"Row{i:00}");
            }
            else
                made.Transform.SiblingIndex = Math.Max(0, _content.Children.Count - 2);
        }
    }

    /// <summary>
    /// Gives null for a name shorter than five characters, for two characters that don't parse as a
    /// number, and for a negative one such as "-1".
    /// </summary>
    static int? GetRow(string name) =>
        name.Length >= RowNumberStart + RowNumberLength
        && int.TryParse(name.AsSpan(RowNumberStart, RowNumberLength), NumberStyles.Any, CultureInfo.InvariantCulture, out int row)
        && row >= 0
            ? row
            : null;
}
