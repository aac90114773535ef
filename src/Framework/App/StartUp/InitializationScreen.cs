/*
 * Switches a root object on and off and raises Shown or Hidden. AppInitializer destroys the screen
 * on Hidden, so an override that delays Hide must call the base in the end, as FirstPicture does.
 */
namespace Corvel.Initialization;

public class InitializationScreen : Component
{
    [Authored]
    SceneObject? _root;

    public event Action<InitializationScreen>? Hidden;
    public event Action<InitializationScreen>? Shown;

    public virtual void Hide()
    {
        _root.Live?.Active = false;
        OnHidden();
    }

    public virtual void Show()
    {
        _root.Live?.Active = true;
        OnShown();
    }

    protected virtual void OnHidden() => Hidden?.Invoke(this);

    protected virtual void OnShown() => Shown?.Invoke(this);

    public void Destroy() => Destroy(Owner);
}
