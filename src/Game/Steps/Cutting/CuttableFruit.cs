namespace Corvel.QZB;

/// <summary>A slice of fruit that gets the shape of a cutter.</summary>
public class CuttableFruit : RecipeItem
{
    public CorvelSprite? m_Sprite;
    public string m_SpriteIdCut = "";
    public string m_SpriteIdUncut = "";
    public BoxShape? m_CutoutAnchor;
    public SoundClip? m_CutShapeSFX;

    [Authored]
    string _cutter = "";

    public BoxShape? CutoutAnchor => m_CutoutAnchor;

    /// <summary>The cutter that makes its shape.</summary>
    public string Cutter => _cutter;

    void Show(string look) => m_Sprite.Live?.SwitchSprite(look);

    public override void Reset()
    {
        base.Reset();
        Show(m_SpriteIdUncut);
    }

    public void CutShape()
    {
        Show(m_SpriteIdCut);
        if (m_CutShapeSFX != null)
            AudioManager.Instance?.PlaySFX(m_CutShapeSFX);
    }
}
