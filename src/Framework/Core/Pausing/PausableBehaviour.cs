namespace Corvel.Pausing;

/// <summary>Follows the pause while it is enabled.</summary>
public abstract class PausableBehaviour : Component
{
    protected override void OnEnabled()
    {
        PauseManager.Paused += OnPaused;
        PauseManager.Resumed += OnResumed;
    }

    protected override void OnDisabled()
    {
        PauseManager.Paused -= OnPaused;
        PauseManager.Resumed -= OnResumed;
    }

    protected abstract void OnPaused();
    protected abstract void OnResumed();
}
