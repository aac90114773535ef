/*
 * Lays loose pieces in soup, keeps them with the liquid as it sinks, and dresses a thermos bowl in
 * the chosen look. SoupContentController spaces incoming pieces in depth. Both mixtures override
 * ForceUpdateLiquid, which fits the surface, or what lies on it, to the current mix ratio; they
 * measure against values noted earlier, in OnWake or when pouring begins. ThermosBowl switches
 * between a side view and a top view, carries one set of pieces from one to the other, and colours
 * the soup in the top view whenever the average tint is updated.
 */
using System.Globalization;

namespace Corvel.QZB
{
    /// <summary>Pieces of a soup float one before the other.</summary>
    public class SoupContentController : BowlContentController
    {
        public const string LAYER_PATH = "SpecialIngredient/IngredientLayer/Soup";
        public const float NEW_INGREDIENT_Z_DIFFERENCE = -0.1f;
        public Transform? m_SpecialIngredientAnchorPoint;
        SpecialIngredient? m_PreviousSpecialIngredient;

        public SoupContentController() => m_LayerPath = LAYER_PATH;

        protected override void PositionSpecialIngredient(SpecialIngredient specialIngredient)
        {
            if (m_SpecialIngredientAnchorPoint == null)
            {
                base.PositionSpecialIngredient(specialIngredient);
                return;
            }
            // The piece goes under the anchor first, since the place set next is local to it.
            // Every piece lies 0.1 lower in Z than the one before: the first at 0, the second at
            // -0.1, the third at -0.2.
            specialIngredient.Owner.MoveUnder(m_SpecialIngredientAnchorPoint.Owner, keepWorld: false);
            specialIngredient.Transform.PlaceLocally(
                new Vector3(
                    0,
                    0,
                    m_PreviousSpecialIngredient == null
                        ? 0
                        : m_PreviousSpecialIngredient.Transform.LocalPosition.Z + NEW_INGREDIENT_Z_DIFFERENCE
                ),
                Quaternion.Identity
            );
            specialIngredient.Transform.LocalScale = Vector3.One;
            m_PreviousSpecialIngredient = specialIngredient;
        }
    }

    /// <summary>Soup with pieces in it. Heaped up they stay where they are; poured, they go down with the soup.</summary>
    public class SoupMixture : DynamicLiquidMixture
    {
        [Authored]
        Transform? _pieces;

        Vector3 _heap;
        float _fullWidth;
        bool _isPoured;

        protected override void OnWake()
        {
            base.OnWake();
            if (_pieces != null)
                _heap = _pieces.LocalPosition;
        }

        /// <summary>
        /// The first enabling call takes the surface's present width as the full one. While
        /// _isPoured holds, later calls leave that width alone; otherwise a surface already
        /// narrowed would be measured as full. Reset lets the next pouring measure again.
        /// </summary>
        public override void EnablePouring(bool enabled)
        {
            base.EnablePouring(enabled);
            if (!enabled || _isPoured || m_LiquidTopAsset == null)
                return;
            (_isPoured, _fullWidth) = (true, m_LiquidTopAsset.Transform.LocalScale.X);
        }

        public override void Reset(float ratio)
        {
            // Cleared before the base runs, so an update made from in there would already find the
            // pieces heaped.
            _isPoured = false;
            base.Reset(ratio);
        }

        public override void ForceUpdateLiquid()
        {
            // The base goes first because the place and scale of the surface are read right after
            // it.
            base.ForceUpdateLiquid();
            if (_pieces == null || m_LiquidTopAsset == null)
                return;
            if (!_isPoured)
            {
                _pieces.LocalPosition = _heap;
                _pieces.LocalRotation = Quaternion.Identity;
                _pieces.LocalScale = Vector3.One;
                return;
            }
            var surface = m_LiquidTopAsset.Transform;
            // The pieces shrink with the surface's width. With a full width of 2 and a surface now
            // 1.5 wide and 0.6 high, size is 0.75 and flatness 0.4, which gives a scale of 0.75 by
            // 0.3. At or below the threshold the size is Nothing, whatever the surface measures.
            float size = m_CurrentMixRatio <= m_FillLiquidTreshold ? Nothing : surface.LocalScale.X / _fullWidth;
            float flatness = surface.LocalScale.Y / surface.LocalScale.X;
            // World position is used, as the two may hang under different parents; the pieces keep
            // their own Z and so their depth order.
            _pieces.Position = surface.Position.WithZ(_pieces.Position.Z);
            _pieces.Rotation = Quaternion.Identity;
            _pieces.LocalScale = new Vector3(size, size * flatness, 1);
        }
    }

    /// <summary>Soup that one looks down on: the less is left, the deeper and smaller it lies, with all that swims on it.</summary>
    public class SoupFromAbove : DynamicLiquidMixture
    {
        [Authored]
        Transform? _emptied;

        [Authored]
        Transform? _swimming;

        /// <summary>
        /// Place and size of the surface as the scene has them on waking; they stand for a mix
        /// ratio of 1, and _emptied for 0.
        /// </summary>
        Vector3 _full;
        Vector3 _fullSize;

        protected override void OnWake()
        {
            base.OnWake();
            if (m_LiquidTopAsset != null)
                (_full, _fullSize) = (m_LiquidTopAsset.Transform.LocalPosition, m_LiquidTopAsset.Transform.LocalScale);
        }

        /// <summary>
        /// Works out the surface from the ratio alone, without the base: at 0.25 it lies a quarter
        /// of the way from _emptied to the full place and size, and at 0 it is hidden. Nothing adds
        /// up between calls, so repeating one is harmless.
        /// </summary>
        public override void ForceUpdateLiquid()
        {
            if (m_LiquidTopAsset == null || _emptied == null)
                return;
            Show(m_LiquidTopAsset, m_CurrentMixRatio > 0);
            var surface = m_LiquidTopAsset.Transform;
            (surface.LocalPosition, surface.LocalScale) = (
                Vector3.Lerp(_emptied.LocalPosition, _full, m_CurrentMixRatio),
                Vector3.Lerp(_emptied.LocalScale, _fullSize, m_CurrentMixRatio)
            );
            // Local values are copied as they are, so the swimming things match the surface only
            // if both have parents with the same space. Their own Z stays.
            if (_swimming != null)
                (_swimming.LocalPosition, _swimming.LocalScale) = (
                    surface.LocalPosition.WithZ(_swimming.LocalPosition.Z),
                    surface.LocalScale
                );
        }
    }
}

namespace Corvel
{
    /// <summary>Looks like the thermos that the child chose.</summary>
    public class ThermosBowl : QZB.Bowl
    {
        public const string THERMOS_PREFIX = "Thermos";
        public const string FRONT = "Front";
        public const string BACK = "Back";
        public const string TOP = "Top";
        public CorvelSprite? m_ThermosFrontSprite;
        public CorvelSprite? m_ThermosTopSprite;
        public Renderer? m_ShadowSprite;

        [Authored]
        QZB.MixtureLayer? _soupFromAbove;

        [Authored]
        CorvelSprite? _thermosFromAbove;

        [Authored]
        SceneObject? _sideView;

        [Authored]
        SceneObject? _topView;

        [Authored]
        Transform? _pieces;

        [Authored]
        Transform? _piecesFromSide;

        [Authored]
        Transform? _piecesFromAbove;

        /// <summary>
        /// Holds an ID before any choice is made; the pictures change only through SwitchSprite.
        /// </summary>
        string m_CurrentThermosID = THERMOS_PREFIX + "1";
        bool _isSeenFromAbove;
        (string? Front, string? Back) _plain;

        public string ThermosID => m_CurrentThermosID;

        /// <summary>It is filled from the side; what swims on top is put there from above.</summary>
        public bool IsSeenFromAbove
        {
            get => _isSeenFromAbove;
            set
            {
                _isSeenFromAbove = value;
                _sideView.Live?.Active = !value;
                _topView.Live?.Active = value;
                // With keepWorld off the pieces keep their local offset and so land in the same
                // arrangement under the other view's place. If that place is missing or destroyed,
                // they stay where they are.
                if (_pieces != null && (value ? _piecesFromAbove : _piecesFromSide) is { IsDestroyed: false } place)
                    _pieces.Owner.MoveUnder(place.Owner, keepWorld: false);
                UpdateAverageTint();
            }
        }

        public override void UpdateAverageTint()
        {
            base.UpdateAverageTint();
            // An empty bowl gets alpha 0, so that no soup shows from above before something is in
            // it.
            _soupFromAbove.Live?.Tint = GetAverageTint().WithAlpha(m_CurrentIngredientsInBowl.Count == 0 ? 0 : 1);
        }

        protected override void OnWake()
        {
            base.OnWake();
            // Must be noted before SwitchSprite changes the pictures, since Reset puts these back.
            // Back is the picture of m_ThermosTopSprite, which SwitchSprite fills with the BACK
            // side.
            _plain = (m_ThermosFrontSprite?.CurrentSprite, m_ThermosTopSprite?.CurrentSprite);
            if (
                BowlTransferController is { m_HintAnimation: { IsDestroyed: false } hint }
                && hint.Get<Renderer>()?.OwnMaterial is { } material
            )
                material.Color = material.Color.WithAlpha(0);
        }

        /// <summary>As before the choice.</summary>
        public override void Reset()
        {
            base.Reset();
            m_ThermosFrontSprite.Live?.CurrentSprite = _plain.Front;
            m_ThermosTopSprite.Live?.CurrentSprite = _plain.Back;
        }

        /// <summary>
        /// "Thermos3" gives look 3 and the pictures ThermosFront3, ThermosBack3 and ThermosTop3. An
        /// ID without the prefix is still remembered but changes no picture; one with the prefix
        /// and no number after it makes int.Parse throw.
        /// </summary>
        public void SwitchSprite(string itemID)
        {
            m_CurrentThermosID = itemID;
            if (!itemID.Contains(THERMOS_PREFIX, StringComparison.Ordinal))
                return;
            int look = int.Parse(
                itemID.Replace(THERMOS_PREFIX, "", StringComparison.Ordinal),
                NumberStyles.Any,
                CultureInfo.InvariantCulture
            );
            m_ShadowSprite.Live?.Enabled = true;
            Show(m_ThermosFrontSprite, FRONT, look);
            Show(m_ThermosTopSprite, BACK, look);
            Show(_thermosFromAbove, TOP, look);
        }

        static void Show(CorvelSprite? sprite, string side, int look)
        {
            if (sprite == null)
                return;
            // The renderer may be switched off until a thermos is chosen, so it is enabled along
            // with the new picture.
            if (sprite.MeshRenderer is { } painter)
                painter.Enabled = true;
            sprite.SwitchSprite(string.Create(CultureInfo.InvariantCulture, $"{THERMOS_PREFIX}{side}{look}"));
        }
    }
}
