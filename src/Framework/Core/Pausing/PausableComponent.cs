/*
 * Forwards the manager's calls to its owner and remembers the state. The manager's list keeps a
 * reference to it, so an owner that goes away has to call `Unregister`.
 */
namespace Corvel.Pausing;

/// <summary>Connects an `IPausable` with the `PauseManager`.</summary>
public sealed class PausableComponent
{
    IPausable? PausableObj;

    public PausableComponent(object owner, string identifier = "")
    {
        Identifier = identifier;
        PausableObj =
            owner as IPausable ?? throw new ArgumentException("SceneObject must implement a PausableInterface to use a PausableComponent.");
        // Comes last, when the object is ready to be called. Registering during a pause does not
        // call `OnPause`, yet the resume will call `OnResume`.
        PauseManager.Instance.RegisterListener(this);
    }

    public string Identifier { get; }
    public bool IsPaused { get; private set; }

    public string GetIdentifier() => Identifier;

    public override string ToString() => PausableObj?.ToString() ?? "";

    public void PauseBegin()
    {
        PausableObj?.OnPause();
        // Set after the call, so the owner still reads false inside `OnPause`.
        IsPaused = true;
    }

    public void PauseEnd()
    {
        PausableObj?.OnResume();
        IsPaused = false;
    }

    public void Unregister()
    {
        PauseManager.Present?.UnregisterListener(this);
        PausableObj = null;
    }
}
