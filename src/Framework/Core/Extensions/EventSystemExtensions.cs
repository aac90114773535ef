namespace Corvel.Extensions;

public static class EventSystemExtensions
{
    /// <summary>Tells the object all that a finger tells what it drags, but without places.</summary>
    public static void SimulateDragAndDrop(this WidgetEvents self, SceneObject gameObject)
    {
        Need.Alive(self, nameof(self));
        Need.Alive(gameObject, nameof(gameObject));
        var drag = new PointerEvent { Dragged = gameObject, IsDragging = true };
        var handlers = gameObject.GetAll<IDragged>();
        foreach (var handler in handlers)
            handler.OnDragBegan(drag);
        foreach (var handler in handlers)
            handler.OnDragged(drag);
        foreach (var handler in handlers)
            handler.OnDragEnded(drag);
    }
}
