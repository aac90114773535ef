/*
 * Opens a `WindowSpinnerPanel` when needed and destroys it on `Hide`. The overlay setting is kept
 * here, so it can be made before a panel exists and outlasts each panel. A repeated `Show` reuses
 * the panel yet raises `Shown` again, and `Hide` raises `Hidden` even if nothing was shown.
 */
namespace Corvel.Platforms;

/// <summary>Turns above everything while the game waits for something.</summary>
public sealed class WindowSpinner : INativeSpinner
{
    WindowSpinnerPanel? _panel;
    bool _isOverlayVisible;

    public event Action? Hidden;
    public event Action? Shown;

    /// <summary>Darkens what lies behind.</summary>
    public bool IsOverlayVisible
    {
        get => _isOverlayVisible;
        set
        {
            _isOverlayVisible = value;
            _panel.Live?.IsOverlayVisible = value;
        }
    }

    public void Show()
    {
        if (_panel == null)
            _panel = WindowSpinnerPanel.Open();
        // A new panel comes with the prefab's own overlay state, so the kept setting is put on it
        // here.
        _panel.IsOverlayVisible = _isOverlayVisible;
        Shown?.Invoke();
    }

    public void Hide()
    {
        EngineObject.Destroy(_panel.Live?.Owner);
        _panel = null;
        Hidden?.Invoke();
    }
}
