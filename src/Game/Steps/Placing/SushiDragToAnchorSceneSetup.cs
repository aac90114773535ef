namespace Corvel.QZB;

/// <summary>Where the thing with the pieces stands, and where they go.</summary>
public class SushiDragToAnchorSceneSetup : SceneSetup
{
    [Authored]
    SceneObject? _dragObjectAnchor;

    [Authored]
    SceneObject? _dragReceiver;
    public SceneObject? DragObjectAnchor => _dragObjectAnchor;
    public SceneObject? DragReceiver => _dragReceiver;
}
