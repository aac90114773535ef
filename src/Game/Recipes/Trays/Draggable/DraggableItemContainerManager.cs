using Trays = Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

/// <summary>Knows the one thing that is out. What was left in the scene before belongs to the step.</summary>
public class DraggableItemContainerManager : Trays.DraggableItemContainerManager
{
    public SceneObject? CurrentDraggableItemContainer =>
        CurrentDraggableItemContainers.Count > 0 ? CurrentDraggableItemContainers[^1] : null;

    public override SceneObject? Clone(SceneObject? objToClone)
    {
        CurrentDraggableItemContainers.Clear();
        return base.Clone(objToClone);
    }

    public void DestroyCurrentDraggableItemContainer() => DestroyDraggableItemContainer(null);
}
