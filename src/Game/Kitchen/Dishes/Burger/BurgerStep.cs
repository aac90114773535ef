using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

/// <summary>While it lasts, some parts of the burger stay out of sight.</summary>
[Authored]
public class BurgerStep : IStep
{
    [Authored]
    List<SceneObject> _disabledObjects = [];

    protected IReadOnlyList<SceneObject> Parts => _disabledObjects;

    protected void Show(bool visible)
    {
        foreach (var part in _disabledObjects)
            part.Active = visible;
    }

    public virtual void OnBegin() => Show(false);

    public virtual void OnEnd() => Show(true);

    public virtual void Undo() { }
}
