/*
 * Switches a slice between two looks, uncut after Reset and cut after CutShape. CutShape also
 * leaves a copy of the uncut look behind as an object of its own, which then goes away while the
 * cut shape stays, and it shrinks the shadow and plays the sound.
 */
namespace Corvel.QZB;

/// <summary>A slice of fruit that gets the shape of a cutter.</summary>
public class CuttableFruit : RecipeItem
{
    const float RestDepth = 0.1f;
    const float ShapeSize = 0.72f;
    const float ShrinkTime = 0.15f;

    public CorvelSprite? m_Sprite;
    public string m_SpriteIdCut = "";
    public string m_SpriteIdUncut = "";
    public BoxShape? m_CutoutAnchor;
    public SoundClip? m_CutShapeSFX;

    /// <summary>The cutter that makes its shape.</summary>
    [Authored("_cutter")]
    public string Cutter { get; private set; } = "";

    [Authored]
    Transform? _shadow;

    public BoxShape? CutoutAnchor => m_CutoutAnchor;

    void Show(string look) => m_Sprite.Live?.SwitchSprite(look);

    public override void Reset()
    {
        base.Reset();
        Show(m_SpriteIdUncut);
    }

    public void CutShape()
    {
        LeaveRest();
        Show(m_SpriteIdCut);
        // The shadow is optional. It shrinks relative to its present scale, so 1 becomes 0.72.
        if (_shadow != null)
            Tweens.Scale(_shadow, _shadow.LocalScale * ShapeSize, ShrinkTime);
        AudioManager.Instance?.PlaySFX(m_CutShapeSFX);
    }

    /// <summary>What lies around the shape goes, instead of being gone.</summary>
    void LeaveRest()
    {
        // A slice that is not seen leaves no rest.
        if (m_Sprite == null || !m_Sprite.Owner.ActiveInScene)
            return;
        var at = m_Sprite.Transform;
        var rest = new SceneObject("Rest", m_Sprite.Owner.Parent) { Layer = m_Sprite.Owner.Layer };
        // The rest has the same parent as the sprite, so the local scale can be taken over
        // unchanged.
        rest.Transform.LocalScale = at.LocalScale;
        // A smaller Z is nearer, so the added depth puts the rest behind the cut shape.
        rest.Transform.Position = at.Position + new Vector3(0, 0, RestDepth);
        rest.Add<CorvelSprite>().SwitchCollectionAndSprite(m_Sprite.AtlasData, m_SpriteIdUncut);
        Moves.Leave(rest);
    }
}
