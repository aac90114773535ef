/*
 * Turns an item ID into the look of a thermos: the number after the prefix is built into the
 * sprite names for the front and the top. On waking it also makes the hint of the transfer
 * controller fully transparent, if there is one with a material.
 */
using System.Globalization;

namespace Corvel
{
    /// <summary>Looks like the thermos that the child chose.</summary>
    public class ThermosBowl : QZB.Bowl
    {
        public const string THERMOS_PREFIX = "Thermos";
        public const string FRONT = "Front";
        public const string BACK = "Back";
        public CorvelSprite? m_ThermosFrontSprite;
        public CorvelSprite? m_ThermosTopSprite;
        public Renderer? m_ShadowSprite;
        string m_CurrentThermosID = THERMOS_PREFIX + "1";

        public string ThermosID => m_CurrentThermosID;

        protected override void OnWake()
        {
            base.OnWake();
            if (
                BowlTransferController is { m_HintAnimation: { IsDestroyed: false } hint }
                && hint.Get<Renderer>()?.OwnMaterial is { } material
            )
                material.Color = material.Color.WithAlpha(0);
        }

        /// <summary>
        /// "Thermos3" gives look 3, hence "ThermosFront3" and "ThermosBack3". What is left without
        /// the prefix must be a number, or int.Parse throws.
        /// </summary>
        public void SwitchSprite(string itemID)
        {
            // Stored before the check: ThermosID also reports an ID without the prefix, though the
            // sprites then stay as they are.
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
        }

        public void LeaveLook() => Moves.LeaveLook(Owner, m_ThermosTopSprite, m_ThermosFrontSprite);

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
