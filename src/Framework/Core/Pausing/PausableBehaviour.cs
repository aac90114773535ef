namespace Corvel.Pausing;

/// <summary>A component that hears, while it is enabled, when the game is paused and goes on.</summary>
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
