namespace Corvel.QZB;

/// <summary>The places of a tray in which the chosen thing hovers.</summary>
public class CenteredTrayDraggableItemContainerManager : DraggableItemContainerManager
{
    public override SceneObject? Clone(SceneObject? objToClone)
    {
        if (objToClone == null)
            return null;
        Tweens.Kill(objToClone.Transform);
        // Before the copy is made: the end of the hovering puts the thing back to its rest.
        if (objToClone.Get<ItemSelectedHover>() is { } hover)
            DestroyNow(hover);
        return base.Clone(objToClone);
    }
}
