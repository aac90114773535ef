/*
 * A piece whose sprites step through the pictures of an atlas after it is dropped. OnDropped
 * starts the reveal, OnFrame counts the time and calls RevealLayer for one picture after another,
 * and Hide fades the piece during blending. Reset hides it and sets timer and index back for the
 * next drop. The timer first measures the start delay and then the time between pictures.
 */
using System.Globalization;

namespace Corvel.QZB;

/// <summary>A piece in the blender: comes up picture by picture, fades away when the blades turn.</summary>
public class BlenderLayer : SpecialIngredient, IStackedLayer
{
    public float m_TimeBetweenReveal = 0.5f;
    public List<CorvelSprite> m_LayerSprites = [];
    public string m_SpriteNamePrefix = "";
    public bool m_DissapearOnBlending = true;
    protected float m_Timer;
    protected bool m_IsRevealing;
    protected bool m_DelayComplete = true;
    protected int m_LayerIndex;
    public float m_RevealStartDelay;
    public bool m_IgnoreRevealingLayers;

    [Authored]
    bool _switchSpriteForBlenderAtlas = true;

    protected static void Show(CorvelSprite sprite, bool visible) => sprite.Get<Renderer>()?.Enabled = visible;

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    protected override void OnDestroyed() => m_LayerSprites = [];

    public override void Reset()
    {
        base.Reset();
        foreach (var sprite in m_LayerSprites)
            Show(sprite, false);
        m_LayerIndex = 0;
        m_IsRevealing = false;
        m_Timer = 0;
        if (m_RevealStartDelay > 0)
            m_DelayComplete = false;
    }

    /// <summary>
    /// Without sprites there is nothing to reveal, so OnFrame stays idle.
    /// </summary>
    public override void OnDropped() => m_IsRevealing = m_LayerSprites.Count > 0;

    protected override void OnFrame()
    {
        if (!m_IsRevealing || PauseManager.Instance.IsPaused)
            return;
        m_Timer += Time.Delta;
        if (!m_DelayComplete)
        {
            if (m_Timer >= m_RevealStartDelay)
            {
                m_DelayComplete = true;
                // Counting starts over after the delay, so both times add up: a delay of 1 and a
                // step of 0.5 bring the first picture after about 1.5 seconds.
                m_Timer = 0;
            }
            return;
        }
        if (m_Timer < m_TimeBetweenReveal)
            return;
        // Subtracting keeps the remainder, so the rhythm does not drift: 0.53 with a step of 0.5
        // leaves 0.03. At most one picture comes per frame.
        m_Timer -= m_TimeBetweenReveal;
        RevealLayer(m_LayerIndex++);
        // The atlas of the first sprite decides for the whole piece when the last picture is
        // reached.
        if (m_LayerSprites is [{ AtlasData: { } atlas }, ..] && m_LayerIndex >= atlas.SpriteCount)
            m_IsRevealing = false;
    }

    public virtual void RevealLayer(int index)
    {
        if (m_IgnoreRevealingLayers)
            return;
        foreach (var sprite in m_LayerSprites)
        {
            Show(sprite, true);
            // Indexes count from 0 but picture names from 1: index 0 gives the prefix followed by
            // 1.
            if (_switchSpriteForBlenderAtlas)
                sprite.CurrentSprite = m_SpriteNamePrefix + (index + 1).ToString(CultureInfo.InvariantCulture);
        }
    }

    public virtual void Show()
    {
        foreach (var sprite in m_LayerSprites)
        {
            if (sprite.AtlasData is { } atlas)
                RevealLayer(atlas.SpriteCount - 1);
            sprite.Color = sprite.Color.WithAlpha(1);
        }
    }

    /// <summary>
    /// A ratio of 0 switches the renderers off; any other value only sets the alpha, so 0.25 leaves
    /// 0.75. Once off, they stay so until Show or RevealLayer enables them.
    /// </summary>
    public virtual void Hide(float ratio)
    {
        foreach (var sprite in m_LayerSprites)
            if (ratio == 0)
                Show(sprite, false);
            else
                sprite.Color = sprite.Color.WithAlpha(1 - ratio);
    }

    public virtual void RemoveContent()
    {
        for (int i = m_LayerSprites.Count - 1; i >= 0; i--)
            Destroy(m_LayerSprites[i].Owner);
        m_LayerSprites.Clear();
    }
}
