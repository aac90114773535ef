/*
 * Changes what renderers and sprites show, through four components that do not call one another.
 * TextureApplier and CorvelSpriteSwitcher act when they are called, and MaterialTextureOverride
 * acts once on waking. RotationPatternUpdater runs on waking and in each late frame, and sends the
 * shader only those values of the tracked transform that differ from the ones it sent last.
 * Textures and shader values go through a renderer's OwnMaterial, and a renderer without one is
 * passed over.
 */
namespace Corvel.QZB.Steps.ApplyTexture
{
    /// <summary>Dresses a dish in a pattern.</summary>
    public class TextureApplier : Component
    {
        [Authored]
        string _id = "";

        [Authored]
        string _property = "_MainTex";

        [Authored]
        List<Renderer> _renderers = [];

        /// <summary>The pattern repeats after so many units, however large the part is; 0 stretches it over each part.</summary>
        [Authored]
        float _patternSize;

        public new string Id => _id;

        public void Apply(Texture texture)
        {
            foreach (var painter in _renderers)
            {
                if (painter.OwnMaterial is not { } material)
                    continue;
                material.SetTexture(_property, texture);
                // With a pattern size of 2, a part of local scale (4, 2) gets a texture scale of
                // (2, 1). At 0 the scale that the material already has is left as it is, not set
                // back to 1.
                if (_patternSize > 0)
                    material.SetTextureScale(_property, (Vector2)painter.Transform.LocalScale / _patternSize);
            }
        }
    }
}

namespace Corvel.QZB.Common
{
    /// <summary>Gives one thing a picture of its own in a material that many share.</summary>
    public class MaterialTextureOverride : Component
    {
        [Authored(Find = FindIn.Self)]
        Renderer? _renderer;

        [Authored]
        Texture? _texture;

        [Authored]
        string _property = "_MainTex";

        protected override void OnWake()
        {
            if (_renderer != null && _texture is not null)
                _renderer.OwnMaterial?.SetTexture(_property, _texture);
        }
    }
}

namespace Corvel.QZB.Utilities
{
    /// <summary>The other look of a drawing.</summary>
    public class CorvelSpriteSwitcher : Component
    {
        [Authored]
        CorvelSprite? _targetSprite;

        [Authored]
        string _spriteName = "";

        string? _before;

        [Callable]
        public void SwitchSprite()
        {
            if (_targetSprite == null)
                return;
            // Only the first call records the look, so switching twice in a row still leads back
            // to the look before both. A null sprite is stored as "", because null in _before
            // means that nothing has been switched.
            _before ??= _targetSprite.CurrentSprite ?? "";
            _targetSprite.SwitchSprite(_spriteName);
        }

        public void SwitchBack()
        {
            if (_targetSprite != null && _before is not null)
                _targetSprite.SwitchSprite(_before);
            // Cleared so that a second SwitchBack does nothing and the next SwitchSprite records
            // the look afresh.
            _before = null;
        }
    }
}

namespace Corvel.QZB.Desserts.Cake
{
    /// <summary>Keeps a pattern fixed to a thing that moves, turns or grows.</summary>
    public class RotationPatternUpdater : Component
    {
        /// <summary>
        /// In radians, which is about 0.06 degrees.
        /// </summary>
        const float RotationTolerance = 0.001f;
        static readonly int s_shaderPositionKey = Shaders.Property("_ObjectPosition");
        static readonly int s_shaderRotationKey = Shaders.Property("_Rotation");
        static readonly int s_shaderScaleKey = Shaders.Property("_ObjectScale");

        [Authored(Find = FindIn.Self)]
        Transform? _transformToTrack;

        [Authored(Find = FindIn.Self)]
        Renderer? _rendererToUpdate;

        Vector3 _originalLocalScale = Vector3.One;
        Vector3 _lastPosition;
        Vector3 _lastScale = Vector3.One;
        float _lastRotation;

        protected override void OnWake()
        {
            // Must be read before the first Follow, which divides by it: under an unscaled parent,
            // a thing that wakes at scale 2 and grows to 3 sends 1.5.
            if (_transformToTrack != null)
                _originalLocalScale = _transformToTrack.LocalScale;
            Follow();
        }

        protected override void OnLateFrame() => Follow();

        void Follow()
        {
            if (_transformToTrack == null || _rendererToUpdate == null)
                return;
            var (position, scale, rotation) = (
                _transformToTrack.Position,
                _transformToTrack.WorldScale,
                _transformToTrack.Euler.Z * Numbers.ToRadians
            );
            // The new position is stored inside the argument of the ?. call, so without a material
            // it is not stored either, and the change is tried again in the next frame. Rotation
            // and scale below work the same way.
            if (position != _lastPosition)
                _rendererToUpdate.OwnMaterial?.SetVector(
                    s_shaderPositionKey,
                    new Vector4((_lastPosition = position).X, position.Y, position.Z, 0)
                );
            // Compared with the last value sent, not with the last frame, so a very slow turn adds
            // up until it passes the tolerance.
            if (MathF.Abs(_lastRotation - rotation) > RotationTolerance)
                _rendererToUpdate.OwnMaterial?.SetFloat(s_shaderRotationKey, _lastRotation = rotation);
            if (scale != _lastScale)
                _rendererToUpdate.OwnMaterial?.SetVector(
                    s_shaderScaleKey,
                    new Vector4((_lastScale = scale).X / _originalLocalScale.X, scale.Y / _originalLocalScale.Y, 0, 0)
                );
        }
    }
}
