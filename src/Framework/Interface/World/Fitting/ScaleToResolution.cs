using Corvel.Cameras;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.UI.Components.Scaling
{
    public enum ScaleToResolutionAnchor
    {
        None,
        Left,
        Right,
        Bottom,
        Top,
    }

    public enum ScaleToResolutionType
    {
        All,
        WidthOnly,
        HeightOnly,
    }

    /// <summary>Grows an object until it fills a screen of another shape than the one it was drawn for.</summary>
    public class ScaleToResolution : Component
    {
        [Authored]
        Vector2 _defaultSize = new(1024, 768);

        [Authored]
        ScaleToResolutionAnchor _anchor;

        [Authored]
        ScaleToResolutionType _scaleType;

        [Authored]
        Camera? _cameraToUse;

        float _scaleRatio = 1;
        Vector3 _initialScale;
        Vector3 _initialPosition;
        IDisplay? _display;

        protected override void OnWake()
        {
            (_initialScale, _initialPosition) = (Transform.LocalScale, Transform.LocalPosition);
            _display = CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>();
            if (_display is null)
            {
                Scale(Window.Width, Window.Height);
                return;
            }
            _display.AspectRatioChanged += OnAspectRatioChanged;
            OnAspectRatioChanged(_display);
        }

        protected override void OnDestroyed() => _display?.AspectRatioChanged -= OnAspectRatioChanged;

        void OnAspectRatioChanged(IDisplay display) => Scale(display.ContentArea.Width, display.ContentArea.Height);

        public void Scale(float width, float height)
        {
            if (width <= 0 || height <= 0)
                return;
            float a = _defaultSize.Y / height;
            float b = _defaultSize.X / width;
            _scaleRatio = a > b ? a / b : b / a;
            if (_cameraToUse == null)
                _cameraToUse = CameraManager.Instance.GUICamera;
            if (_anchor != ScaleToResolutionAnchor.None)
            {
                float by = (_cameraToUse is { Orthographic: true } camera ? camera.OrthographicSize : 1) * (_scaleRatio - 1);
                Transform.LocalPosition =
                    _initialPosition
                    + _anchor switch
                    {
                        ScaleToResolutionAnchor.Left => new Vector3(by, 0),
                        ScaleToResolutionAnchor.Right => new Vector3(-by, 0),
                        ScaleToResolutionAnchor.Bottom => new Vector3(0, by),
                        _ => new Vector3(0, -by),
                    };
            }
            Transform.LocalScale = new Vector3(
                _scaleType == ScaleToResolutionType.HeightOnly ? _initialScale.X : _initialScale.X * _scaleRatio,
                _scaleType == ScaleToResolutionType.WidthOnly ? _initialScale.Y : _initialScale.Y * _scaleRatio,
                _initialScale.Z
            );
        }
    }
}

namespace Corvel.UI.Components
{
    public class ScaleToAspectRatio : Component
    {
        [Authored]
        Vector2 _defaultResolution;

        protected override void OnWake()
        {
            if (_defaultResolution.Y == 0 || CameraManager.Instance.GUICamera is not { } camera)
                return;
            var scale = Transform.LocalScale;
            Transform.LocalScale = scale - scale * (_defaultResolution.X / _defaultResolution.Y - camera.Aspect);
        }
    }
}
