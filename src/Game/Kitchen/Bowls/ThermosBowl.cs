using System.Globalization;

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
                if (_pieces != null && (value ? _piecesFromAbove : _piecesFromSide) is { IsDestroyed: false } place)
                    _pieces.Owner.MoveUnder(place.Owner, keepWorld: false);
                UpdateAverageTint();
            }
        }

        public override void UpdateAverageTint()
        {
            base.UpdateAverageTint();
            _soupFromAbove.Live?.Tint = GetAverageTint().WithAlpha(m_CurrentIngredientsInBowl.Count == 0 ? 0 : 1);
        }

        protected override void OnWake()
        {
            base.OnWake();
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
            if (sprite.MeshRenderer is { } painter)
                painter.Enabled = true;
            sprite.SwitchSprite(string.Create(CultureInfo.InvariantCulture, $"{THERMOS_PREFIX}{side}{look}"));
        }
    }
}
