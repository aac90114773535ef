using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>A canvas whose brush is seen under the finger.</summary>
public class BrushVisualCanvas : TouchableCanvas
{
    [Authored]
    SceneObject? _brushVisual;
    public SceneObject? BrushVisual
    {
        get => _brushVisual;
        set => _brushVisual = value;
    }
    bool IsVisualUsed => _brushVisual != null && IsEnabled;

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (IsVisualUsed)
        {
            _brushVisual!.Active = true;
            UpdateBrushPosition(evt);
        }
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        base.OnTouchMoved(evt);
        UpdateBrushPosition(evt);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        if (IsVisualUsed)
            _brushVisual!.Active = false;
    }

    public virtual void UpdateBrushPosition(TouchEvent evt)
    {
        if (!IsVisualUsed || CameraManager.IsInstanceNull || CameraManager.Instance.MainCamera is not { } camera)
            return;
        var at = _brushVisual!.Transform;
        at.Position = camera.ScreenToWorld(evt.Position) with { Z = at.Position.Z };
    }
}
