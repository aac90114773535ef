/*
 * Shows a tool's load as a liquid whose renderer is switched on by Dip and off by Hide, and whose
 * scale follows the amount left. InitContent must run before Dip, as it fetches the material that
 * Dip tints.
 */
namespace Corvel;

/// <summary>A spoonful that gets smaller.</summary>
public class LiquidDipAndRevealToolContent : Component, IDipAndRevealToolContent
{
    const float NoLimit = 1000;
    static readonly int s_higherClipHeight = Shaders.Property("_PositionMax");

    [Authored]
    Renderer? _liquidRenderer;

    [Authored]
    Transform? _liquidScaleAnchor;

    Material? _liquidMaterial;

    public bool IsShown => _liquidRenderer is { IsDestroyed: false, Enabled: true };

    public void InitContent()
    {
        Hide();
        _liquidMaterial = _liquidRenderer?.OwnMaterial;
        _liquidMaterial?.SetFloat(s_higherClipHeight, NoLimit);
    }

    public void Dip(Bowl bowl)
    {
        _liquidMaterial?.Color = bowl.GetAverageTint();
        // Undoes the shrinking of the load before.
        _liquidScaleAnchor.Live?.LocalScale = Vector3.One;
        if (_liquidRenderer is not { IsDestroyed: false })
            return;
        _liquidRenderer.Enabled = true;
        QZB.Moves.Pop(_liquidRenderer.Owner);
    }

    /// <summary>
    /// Width and height both follow the ratio, so at 0.5 a quarter of the area is left.
    /// </summary>
    public void UpdateContent(float ratio) => _liquidScaleAnchor.Live?.LocalScale = new Vector3(ratio, ratio, 1);

    public void Hide() => _liquidRenderer.Live?.Enabled = false;
}
