/*
 * Lets a hub button draw through an image on a canvas, answering for its width and its material.
 * An authored image is kept; otherwise AssignRenderer takes the one found on m_Button. Without an
 * image the material is null and a refresh does nothing.
 */
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>The hub button on a canvas.</summary>
public class CorvelNetworkHubButtonCanvasUI : CorvelNetworkHubButton
{
    [Authored]
    Collider? _buttonCollider2D;

    [Authored]
    CUIImage? _buttonImage;

    public Collider? ButtonCollider2D => _buttonCollider2D;
    /// <summary>
    /// Extents are half the size: 0.5 across gives a width of 1.
    /// </summary>
    public override float ButtonColliderWidth => _buttonCollider2D == null ? 0 : _buttonCollider2D.Bounds.Extents.X * 2;
    public override Material? ButtonRendererMaterial => _buttonImage.Live?.Material;

    public override void AssignRenderer()
    {
        if (_buttonImage == null)
            _buttonImage = m_Button.Live?.Get<CUIImage>();
    }

    /// <summary>The canvas looks at the material anew.</summary>
    public override void RefreshRenderer()
    {
        if (_buttonImage == null)
            return;
        _buttonImage.Enabled = false;
        _buttonImage.Enabled = true;
    }
}
