/*
 * Picks the entry for the current window shape from an authored list and applies it on waking.
 * Initialize stores the untouched transform and text sizes and builds the lookup, so it has to run
 * first. ResizeReposition then works from these base values on small devices, and Toggle switches
 * objects on all devices. A shape without an entry changes nothing.
 */
using Corvel.Extensions;
using CorvelStudios.Extensions;

namespace Corvel.QZB;

/// <summary>On a small device it fits a thing to the shape of the screen; on every device it shows what belongs to that shape.</summary>
public class ScaleToDevice : Component
{
    public enum eScreenRatio
    {
        iPhone_19_5_9,
        iPhone_16_9,
        iPhone_3_2,
        iPad_4_3,
        iPad_16_10,
    }

    [Authored]
    public class ScreenRatioTransform
    {
        public eScreenRatio m_ScreenRatio;
        public Vector3 m_ScaleMultiplier = Vector3.One;
        public float m_FontScale = 1;
        public Vector3 m_PositionOffset;
        public Vector3 m_RotationOffset;
        public List<SceneObject> m_ObjectsToToggleOn = [];
        public List<SceneObject> m_ObjectsToToggleOff = [];

        public void Toggle()
        {
            // Hiding comes first, so an object in both lists ends up shown.
            foreach (var hidden in m_ObjectsToToggleOff)
                hidden.Live?.Active = false;
            foreach (var shown in m_ObjectsToToggleOn)
                shown.Live?.Active = true;
        }

        public void Clone(ScreenRatioTransform from)
        {
            m_ScreenRatio = from.m_ScreenRatio;
            m_ScaleMultiplier = from.m_ScaleMultiplier;
            m_FontScale = from.m_FontScale;
            m_PositionOffset = from.m_PositionOffset;
            m_RotationOffset = from.m_RotationOffset;
            // The lists are shared, not copied: adding an object through one entry adds it to the
            // other.
            m_ObjectsToToggleOn = from.m_ObjectsToToggleOn;
            m_ObjectsToToggleOff = from.m_ObjectsToToggleOff;
        }
    }

    public List<ScreenRatioTransform> m_ScreenRatioTransforms = [];
    eScreenRatio m_CurrentScreenRatio;
    Vector3 m_BasePosition;
    Vector3 m_BaseScale;
    Vector3 m_BaseEulerRotation;
    SceneText[] m_ChildrenTextMeshes = [];
    int[] m_BaseFontSize = [];
    Vector3[] m_BaseFontLossyScale = [];
    Dictionary<eScreenRatio, ScreenRatioTransform> m_ScreenRatioTransformsDictionary = [];

    /// <summary>
    /// Arms are tested from wide to narrow, and each bound lies at or just under its ratio: 19.5:9
    /// is about 2.167, 16:9 about 1.778. 4:3 is about 1.333 and falls to the last arm, as does an
    /// upright window.
    /// </summary>
    public static eScreenRatio ScreenRatio =>
        Window.Aspect switch
        {
            >= 2.16f => eScreenRatio.iPhone_19_5_9,
            >= 1.775f => eScreenRatio.iPhone_16_9,
            >= 1.6f => eScreenRatio.iPad_16_10,
            >= 1.5f => eScreenRatio.iPhone_3_2,
            _ => eScreenRatio.iPad_4_3,
        };

    ScreenRatioTransform? Wanted => m_ScreenRatioTransformsDictionary.GetValueOrDefault(m_CurrentScreenRatio);

    protected override void OnWake()
    {
        Initialize();
        if (CustomHardwareManager.Instance.IsSmallScreenDevice())
            ResizeReposition();
        Toggle();
    }

    void Initialize()
    {
        m_CurrentScreenRatio = ScreenRatio;
        (m_BasePosition, m_BaseScale, m_BaseEulerRotation) = (Transform.LocalPosition, Transform.LocalScale, Transform.LocalEuler);
        m_ChildrenTextMeshes = [.. Owner.GetAllInChildren<SceneText>()];
        m_BaseFontSize = [.. m_ChildrenTextMeshes.Select(t => t.FontSize)];
        // Taken before any resizing and in the order of the texts, so AdjustText can put each
        // world scale back by index.
        m_BaseFontLossyScale = [.. m_ChildrenTextMeshes.Select(t => t.Transform.WorldScale)];
        m_ScreenRatioTransformsDictionary = m_ScreenRatioTransforms.ConvertToScreenRatioTransformDictionnary();
    }

    protected virtual void ResizeReposition()
    {
        if (Wanted is not { } wanted)
            return;
        // Built from the base values, not the current ones, so a second call does not add up.
        Transform.LocalScale = Vector3.Scale(m_BaseScale, wanted.m_ScaleMultiplier);
        Transform.LocalPosition = m_BasePosition + wanted.m_PositionOffset;
        Transform.LocalEuler = m_BaseEulerRotation + wanted.m_RotationOffset;
        AdjustText();
    }

    /// <summary>Words keep their size, whatever happens to what they stand on.</summary>
    protected virtual void AdjustText()
    {
        for (int i = 0; i < m_ChildrenTextMeshes.Length; i++)
        {
            m_ChildrenTextMeshes[i].Transform.SetLossyScale(m_BaseFontLossyScale[i]);
            // The cast drops the fraction: 25 times 1.5 gives 37. Wanted is not null here because
            // ResizeReposition, the caller, has checked it.
            m_ChildrenTextMeshes[i].FontSize = (int)(m_BaseFontSize[i] * Wanted!.m_FontScale);
        }
    }

    protected virtual void Toggle()
    {
        m_CurrentScreenRatio = ScreenRatio;
        Wanted?.Toggle();
    }
}
