using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>A canvas whose brush is seen under the finger; of several under the one that moves.</summary>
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
        var at = _brushVisual!.Transform;
        at.Position = camera.ScreenToWorld(evt.Position) with { Z = at.Position.Z };
    }
}
