using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>A canvas whose brush is seen under the finger; of several under the one that moves.</summary>
public class BrushVisualCanvas : TouchableCanvas
{
    [Authored]
    SceneObject? _brushVisual;

    readonly WayToFinger _wayToFinger = new();
    Vector3 _finger;

    public SceneObject? BrushVisual
    {
        get => _brushVisual;
        set => _brushVisual = value;
    }
    bool IsVisualUsed => _brushVisual != null && IsEnabled;

    public override bool OnTouchBegan(TouchEvent evt)
    {
        ShowBrush(evt);
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        base.OnTouchMoved(evt);
        ShowBrush(evt);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        _brushVisual.Live?.Active = false;
    }

    void ShowBrush(TouchEvent evt)
    {
        if (!IsVisualUsed)
            return;
        _brushVisual!.Active = true;
        UpdateBrushPosition(evt);
    }

    public virtual void UpdateBrushPosition(TouchEvent evt)
    {
        if (!IsVisualUsed || CameraManager.Present?.MainCamera is not { } camera)
            return;
        _finger = camera.ScreenToWorld(evt.Position);
        PlaceBrush();
    }

    void PlaceBrush()
    {
        if (_brushVisual is { IsDestroyed: false, Transform: var at })
            at.Position = (_finger + _wayToFinger.Left).WithZ(at.Position.Z);
    }

    /// <summary>From the picture that the finger has brought out of the tray.</summary>
    public void BringBrush(ItemContainer carried)
    {
        if (_brushVisual == null || carried.TouchHandler is not { } hand)
            return;
        _wayToFinger.End();
        UpdateBrushPosition(hand.Latest);
        _wayToFinger.Begin((DishPlace.MiddleOf(carried.Owner) - DishPlace.MiddleOf(_brushVisual)).WithZ(0), this, PlaceBrush);
    }
}
