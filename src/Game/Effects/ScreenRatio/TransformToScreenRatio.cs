/*
 * Scales, moves and turns its object by the entry for the current window shape. The saved default
 * scale and position are the base of each fit, taken in OnStart or by an earlier ApplyTransform;
 * ResetToDefaults goes back to them. The three narrower Apply methods use the same path for a
 * single part.
 */
namespace Corvel.QZB;

/// <summary>Fits a thing to one of three shapes of the screen, on every device.</summary>
public class TransformToScreenRatio : Component
{
    public enum eScreenRatio
    {
        iPhone_16_9,
        iPhone_3_2,
        iPad_4_3,
    }

    [Authored]
    public class ScreenRatioTransform
    {
        public eScreenRatio m_ScreenRatio;
        public Vector3 m_Scale = Vector3.One;
        public Vector3 m_PositionOffset;
        public Vector3 m_RotationOffset;

        public void Clone(ScreenRatioTransform from)
        {
            m_ScreenRatio = from.m_ScreenRatio;
            m_Scale = from.m_Scale;
            m_PositionOffset = from.m_PositionOffset;
            m_RotationOffset = from.m_RotationOffset;
        }
    }

    /// <summary>
    /// Slightly under 16 / 9, about 1.778, so such a window passes; 16:10 is 1.6 and counts as 3:2.
    /// </summary>
    public const float RATIO_16_9 = 1.775f;
    public const float RATIO_3_2 = 1.5f;

    public ScreenRatioTransform[] m_ScreenRatioTransforms = [];
    public bool m_ApplyOnAwake = true;
    public bool m_ForceSaveDefaultTransform;
    Vector3 m_DefaultScale;
    Vector3 m_DefaultPosition;
    bool m_DefaultValuesHaveBeenSet;

    public static eScreenRatio ScreenRatio() =>
        Window.Aspect switch
        {
            >= RATIO_16_9 => eScreenRatio.iPhone_16_9,
            >= RATIO_3_2 => eScreenRatio.iPhone_3_2,
            _ => eScreenRatio.iPad_4_3,
        };

    protected override void OnStart()
    {
        // Defaults from an earlier ApplyTransform or Clone are kept. Saving again after a fit
        // takes the fitted scale as base: 2 fitted by 1.5 is 3, and the next fit makes 4.5.
        // m_ForceSaveDefaultTransform saves anyway.
        if (!m_DefaultValuesHaveBeenSet || m_ForceSaveDefaultTransform)
            SaveCurrentTransformAsDefault();
        if (m_ApplyOnAwake)
            ApplyTransform(true, true, true);
    }

    public void ApplyTransform(bool applyScale, bool applyPositionOffset, bool applyRotationOffset)
    {
        if (!m_DefaultValuesHaveBeenSet)
            SaveCurrentTransformAsDefault();
        // The first matching entry wins; without one nothing moves, though the defaults are saved
        // by now.
        if (Array.Find(m_ScreenRatioTransforms, t => t.m_ScreenRatio == ScreenRatio()) is not { } wanted)
            return;
        if (applyScale)
            Transform.LocalScale = Vector3.Scale(m_DefaultScale, wanted.m_Scale);
        if (applyPositionOffset)
            Transform.LocalPosition = m_DefaultPosition + wanted.m_PositionOffset;
        // Rotation has no saved default and builds on the current one, so two calls with 10
        // degrees about one axis turn it by 20.
        if (applyRotationOffset)
            Transform.LocalRotation *= Quaternion.Euler(wanted.m_RotationOffset);
    }

    public void ApplyScale() => ApplyTransform(true, false, false);

    public void ApplyPositionOffset() => ApplyTransform(false, true, false);

    public void ApplyRotationOffset() => ApplyTransform(false, false, true);

    public void SaveCurrentTransformAsDefault()
    {
        (m_DefaultScale, m_DefaultPosition) = (Transform.LocalScale, Transform.LocalPosition);
        m_DefaultValuesHaveBeenSet = true;
    }

    /// <summary>The turn stays.</summary>
    public void ResetToDefaults()
    {
        if (m_DefaultValuesHaveBeenSet)
            (Transform.LocalScale, Transform.LocalPosition) = (m_DefaultScale, m_DefaultPosition);
    }

    public void Clone(TransformToScreenRatio from)
    {
        m_ApplyOnAwake = from.m_ApplyOnAwake;
        m_DefaultScale = from.m_DefaultScale;
        m_DefaultPosition = from.m_DefaultPosition;
        m_DefaultValuesHaveBeenSet = from.m_DefaultValuesHaveBeenSet;
        m_ForceSaveDefaultTransform = from.m_ForceSaveDefaultTransform;
        // Each entry is copied into a new object, so changing one component's entries leaves the
        // other's alone.
        m_ScreenRatioTransforms = Array.ConvertAll(from.m_ScreenRatioTransforms, entry =>
        {
            ScreenRatioTransform copy = new();
            copy.Clone(entry);
            return copy;
        });
    }
}
