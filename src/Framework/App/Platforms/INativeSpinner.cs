/*
 * Describes a busy indicator that reports when it appears and disappears.
 */
namespace Corvel.Platforms;

public interface INativeSpinner
{
    event Action? Hidden;
    event Action? Shown;
    bool IsOverlayVisible { set; }
    void Hide();
    void Show();
}
