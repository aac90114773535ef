/*
 * A layer without a timed reveal: waking, dropping, frames and RemoveContent do nothing, and Reset
 * makes it visible.
 */
namespace Corvel.QZB;

/// <summary>Is seen whole at once, not picture by picture.</summary>
public class BlenderMixtureLayer : BlenderLayer
{
    protected override void OnWake() { }

    protected override void OnFrame() { }

    public override void OnDropped() { }

    public override void RemoveContent() { }

    public override void Reset()
    {
        base.Reset();
        // Has to follow the base call, which hides the sprites.
        RevealLayer(0);
    }

    public override void RevealLayer(int index)
    {
        foreach (var sprite in m_LayerSprites)
            Show(sprite, true);
    }
}
