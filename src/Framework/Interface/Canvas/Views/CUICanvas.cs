/*
 * Wraps the canvas and the widget group of its object, both found in OnWake. Calls that come
 * earlier, or on an object without them, do nothing.
 */
using Corvel.Cameras;

namespace Corvel.UI;

/// <summary>The canvas of a screen: who shows it, how near it is, and whether it takes fingers.</summary>
public class CUICanvas : Component, ICUIElement
{
    [Authored]
    CanvasMode _renderModeOnEnable = CanvasMode.WorldSpace;

    [Authored]
    Camera? _renderCamera;

    WidgetCanvas? _canvas;
    WidgetGroup? _canvasGroup;

    public bool IsTouchable
    {
        // Without a group the canvas counts as touchable, and setting the value has no effect.
        get => _canvasGroup is null || _canvasGroup.BlocksRays;
        set => _canvasGroup?.BlocksRays = value;
    }

    public Camera? GetCamera() => _renderCamera != null ? _renderCamera : CameraManager.Instance.GUICamera;

    protected override void OnWake()
    {
        (_canvas, _canvasGroup) = (Get<WidgetCanvas>(), Get<WidgetGroup>());
        _canvas?.Camera = GetCamera();
    }

    protected override void OnEnabled()
    {
        // Mode and depth go back to their starting values on each enabling, so others must be set
        // again afterwards.
        SetRenderMode(_renderModeOnEnable);
        SetDepth(0);
    }

    public void SetDepth(float depth) => _canvas?.SetDepth(depth);

    public void SetRenderMode(CanvasMode mode) => _canvas?.Mode = mode;

    /// <summary>
    /// Concerns the authored camera alone, not the shared one that GetCamera falls back to.
    /// </summary>
    public void DestroyCamera() => Destroy(_renderCamera.Live?.Owner);
}
