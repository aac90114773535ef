/*
 * Chooses a colour band by index and sends the middle of that band to the shader.
 * ColorRampSelector writes it into one renderer's PropertyBlock, while SharedColorRampSelector
 * writes it into a material copy that it hands to its whole list. The tray item reports the index
 * of its selector. The bottle takes an index in SetupColor, passes it to its own selectors and
 * keeps it for each drop it clones later.
 */
using QZB;

namespace QZB
{
    /// <summary>Chooses one band of a strip of colours.</summary>
    public interface IColorRampSelector
    {
        int RampIndex { get; }
        void Select(int index);
        void SetToDefault();
    }

    /// <summary>For one renderer; the material that it shares stays as it is.</summary>
    public class ColorRampSelector : Component, IColorRampSelector
    {
        [Authored]
        int _rampCount = 1;

        [Authored]
        Renderer? _renderer;

        [Authored]
        bool _selectOnAwake = true;

        [Authored]
        string _rampPositionProperty = "_RampPosition";

        [Authored]
        int _rampIndex;

        int _defaultRampIndex;

        public virtual int RampIndex => _rampIndex;

        /// <summary>
        /// Half a band is added to land in the middle, away from the neighbouring colours: index 1
        /// of 4 gives 0.375.
        /// </summary>
        internal static float PositionOf(int index, int count) => (index + 0.5f) / count;

        protected override void OnWake()
        {
            if (_renderer == null)
                _renderer = Get<Renderer>();
            if (_selectOnAwake)
                SetColorRampPosition(PositionOf(_rampIndex, _rampCount));
            // Taken from the index as it stands on waking, so a Select made earlier would become
            // the default.
            _defaultRampIndex = _rampIndex;
        }

        public virtual void Select(int index)
        {
            // The remainder wraps large indexes, 6 of 4 bands being band 2. It needs a count other
            // than 0.
            _rampIndex = index % _rampCount;
            SetColorRampPosition(PositionOf(_rampIndex, _rampCount));
        }

        public virtual void SetToDefault() => Select(_defaultRampIndex);

        public void SetColorRampPosition(float position)
        {
            if (_renderer == null || string.IsNullOrWhiteSpace(_rampPositionProperty))
                return;
            // Starting from the block already set keeps the other properties in it.
            var own = _renderer.Block ?? new PropertyBlock();
            own.SetFloat(_rampPositionProperty, position);
            _renderer.Block = own;
        }
    }
}

namespace Corvel
{
    /// <summary>For several renderers that get one material of their own.</summary>
    public class SharedColorRampSelector : Component, IColorRampSelector
    {
        static readonly int s_rampPosition = Shaders.Property("_RampPosition");

        [Authored]
        int _rampCount = 1;

        [Authored]
        List<Renderer> _renderers = [];

        Material? _material;

        public virtual int RampIndex { get; private set; }

        public virtual void Select(int index)
        {
            RampIndex = index % _rampCount;
            SetupMaterial();
            _material?.SetFloat(s_rampPosition, ColorRampSelector.PositionOf(RampIndex, _rampCount));
        }

        /// <summary>
        /// The default is band 0 here, not an authored index as in ColorRampSelector.
        /// </summary>
        public virtual void SetToDefault() => Select(0);

        void SetupMaterial()
        {
            // The copy takes its look from the first renderer, and the others get that look too.
            // If the list is empty or its first entry has no material, nothing is made and the
            // next Select tries again.
            if (_material is null && _renderers is [{ SharedMaterial: { } look }, ..])
                _material = new Material(look);
            if (_material is not null)
                foreach (var painter in _renderers)
                    painter.SharedMaterial = _material; // one of them may have got its own meanwhile
        }

        protected override void OnDestroyed()
        {
            // This class made the copy, so it has to destroy it as well.
            if (_material is not null)
                Destroy(_material);
            _material = null;
        }
    }

    /// <summary>A thing of a tray in one colour of a strip.</summary>
    public class ColorRampColorScrollDataItem : DraggableScrollDataItem
    {
        [Authored]
        ColorRampSelector? _selector;
        public int RampIndex => _selector == null ? 0 : _selector.RampIndex;
    }

    /// <summary>A bottle whose drops have the colour of the thing that brought it.</summary>
    public class ColorRampFoodColoringIngredientObject : QZB.FoodColoringIngredientObject
    {
        [Authored]
        float _dropDuration = 0.4f;

        [Authored]
        ColorRampSelector[] _colorSelectors = [];

        int _rampIndex;

        public override float DropDuration => _dropDuration;

        public void SetupColor(int rampIndex)
        {
            // Each selector wraps the index by its own band count, which is why the index is
            // stored below as it came.
            foreach (var selector in _colorSelectors)
                selector.Select(rampIndex);
            _rampIndex = rampIndex;
        }

        protected override SceneObject CloneDrop()
        {
            var drop = base.CloneDrop();
            // A clone would otherwise show the band of its own selector; a drop without a selector
            // keeps its look.
            drop.Get<ColorRampSelector>()?.Select(_rampIndex);
            return drop;
        }
    }
}
