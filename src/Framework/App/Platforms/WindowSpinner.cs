namespace Corvel.Platforms;

/// <summary>A turning ring above everything.</summary>
public sealed class WindowSpinner : INativeSpinner
{
    WindowDialogPanel? _panel;
    public event Action? Hidden;
    public event Action? Shown;
    public bool IsOverlayVisible { get; set; }

    public void Show()
    {
        if (_panel == null)
            _panel = WindowDialogPanel.Open("…", "", [], _ => { }, null);
        Shown?.Invoke();
    }

    public void Hide()
    {
        if (_panel != null)
            EngineObject.Destroy(_panel.Owner);
        _panel = null;
        Hidden?.Invoke();
    }
}
