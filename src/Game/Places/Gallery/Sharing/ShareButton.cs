namespace Corvel.QZB;

/// <summary>Keeps a picture outside the game.</summary>
public class ShareButton : OffSetUIButton
{
    public enum eButtonType
    {
        DOWNLOAD,
    }

    public eButtonType m_Button;

    /// <summary>Lies over the button while it does nothing.</summary>
    public Renderer? m_DisabledOverlay;

    public eButtonType Button => m_Button;

    public void ToggleButtonActive(bool active)
    {
        SetEnabled(active);
        m_DisabledOverlay.Live?.Enabled = !active;
    }
}
