namespace Corvel.Engine;

/// <summary>What a finger does to widgets, in screen points. The same object serves the finger's whole way.</summary>
public sealed class PointerEvent
{
    public int Finger;
    public Vector2 Position;
    public Vector2 PressPosition;
    public Vector2 Movement;
    public bool IsDragging;
    public SceneObject? Dragged;

    /// <summary>The camera that shows the widget; null for a canvas that lies over all cameras.</summary>
    public Camera? Camera;

    /// <summary>The finger's place in a rectangle, measured from the pivot.</summary>
    public Vector2 In(WidgetRect rect) => (Vector2)rect.ToLocal(WidgetCanvas.ToWorld(Position, Camera) with { Z = rect.World.Z });
}

// Handlers are looked for on the touched object, then on the nearest one above that has them.

public interface IPointerOver
{
    void OnPointerEntered(PointerEvent e);
    void OnPointerLeft(PointerEvent e);
}

public interface IPressed
{
    void OnPressed(PointerEvent e);
    void OnReleased(PointerEvent e);
}

public interface IClicked
{
    void OnClicked(PointerEvent e);
}

public interface IDragged
{
    void OnDragBegan(PointerEvent e);
    void OnDragged(PointerEvent e);
    void OnDragEnded(PointerEvent e);
}

public interface ISelected
{
    void OnSelected();
    void OnDeselected();
}

public interface ISubmitted
{
    void OnSubmitted();
}
