/*
 * Holds the anchors of a decorating scene and, through InitScale, gives the stage its sticker
 * scale: the dessert anchor's local scale, unless m_OverrideAnchorScale differs from one, which
 * stands for no override.
 */
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

public class DecoratingSceneSetup : SceneSetup
{
    public SceneObject? m_ButtonAnchor;
    public SceneObject? m_DessertAnchor;
    public SceneObject? m_DefaultStickerPosition;
    public StickerOnStageManager? m_OnStageManager;
    public Vector3 m_OverrideAnchorScale = Vector3.One;

    public void InitScale()
    {
        if (m_DessertAnchor != null && m_OnStageManager != null)
            m_OnStageManager.StickerCanvasScale =
                m_OverrideAnchorScale == Vector3.One ? m_DessertAnchor.Transform.LocalScale : m_OverrideAnchorScale;
    }
}
