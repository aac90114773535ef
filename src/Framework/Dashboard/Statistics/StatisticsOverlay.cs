/*
 * Shows a label for each watched counter and saves pictures of the window. UpdateVisuals asks for
 * a template copy per counter, CreateNewDataTracker registers the label when its copy arrives, and
 * OnFrame fills the registered ones with the texts from Statistics.
 */
using System.Globalization;

namespace Corvel.Debugging.Dashboard.Statistics;

/// <summary>Stays over the game: a line for each counter, and a button that takes a picture.</summary>
public sealed class StatisticsOverlay : Component
{
    const string PictureFolder = "Snapshots";
    const string PictureName = "StatisticsSnapShot_{0}_{1}.png";

    [Authored]
    AssetKey _dataLabelTemplate = new();

    [Authored]
    Transform? _labelParent;

    [Authored]
    WidgetButton? _snapShotButton;

    readonly Dictionary<string, StatisticsDataLabel> _dataLabels = [];
    /// <summary>
    /// Filled when a label is asked for, while _dataLabels is filled on arrival; an id found only
    /// here is still loading or its copy had no label.
    /// </summary>
    readonly Dictionary<string, AssetHandle> _handles = [];
    int _counter;

    /// <summary>
    /// Counters chosen before the overlay arrived get their labels here.
    /// </summary>
    protected override void OnWake() => UpdateVisuals();

    protected override void OnEnabled() => _snapShotButton.Live?.Clicked.Add(OnSnapShotButtonPressed);

    protected override void OnDisabled() => _snapShotButton.Live?.Clicked.Remove(OnSnapShotButtonPressed);

    protected override void OnDestroyed()
    {
        foreach (var handle in _handles.Values)
            handle.Release();
        _handles.Clear();
        _dataLabels.Clear();
    }

    /// <summary>Asks for the labels that are still missing.</summary>
    public void UpdateVisuals()
    {
        foreach (string id in Statistics.GetProfilerIds())
            if (!_handles.ContainsKey(id))
                _handles[id] = Template.Copy(_dataLabelTemplate.Key, _labelParent, made =>
                    CreateNewDataTracker(made, id, Statistics.GetLabelNameForId(id))
                );
    }

    public void CreateNewDataTracker(SceneObject made, string id, string labelName)
    {
        if (made.Get<StatisticsDataLabel>() is not { } label)
            return;
        label.SetupUI(labelName);
        _dataLabels[id] = label;
    }

    public void StopDisplayingProfiler(string id)
    {
        // The label leaves the dictionary before its copy is released, so OnFrame does not write
        // to it afterwards.
        _dataLabels.Remove(id);
        if (_handles.Remove(id, out var handle))
            handle.Release();
    }

    protected override void OnFrame()
    {
        foreach (var (id, label) in _dataLabels)
            label.UpdateDataVisuals(Statistics.GetUpdatedDataForId(id));
    }

    void OnSnapShotButtonPressed()
    {
        // In a scene named Main the first picture is StatisticsSnapShot_Main_0.png; the number
        // counts up for the life of this overlay.
        string name = string.Format(CultureInfo.InvariantCulture, PictureName, Scenes.Active.Name, _counter);
        _counter++;
        string file = Path.Combine(Paths.Data, PictureFolder, name);
        GameWindow.SavePicture(file);
        Log.Info("The picture is in " + file);
    }
}
