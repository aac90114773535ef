using System.Globalization;

namespace Corvel.QZB;

/// <summary>A layer of a dish that appears picture by picture once it lies there.</summary>
public class IngredientLayer : SpecialIngredient, IStackedLayer
{
    public enum eLayerAnimationType
    {
        SPRITE_SHEET,
        MULTIPLE_MESH_RENDERERS,
    }

    public List<CorvelSprite?> m_LayerSprites = [];
    public eLayerAnimationType m_LayerAnimationType;
    public string m_SpriteNamePrefix = "";
    public float m_SpriteRevealInterval = 0.5f;

    [Authored]
    bool _addLayerAsIngredientVisual;

    [Authored]
    bool _isMeltingIngredient;

    [Authored]
    bool _fadeSpritesIn;

    public bool m_DisableSpriteOnReset = true;

    [Authored]
    float _fadeSpritesInTime = 0.5f;

    protected Corvel.Timing.Timer? m_SpriteRevealTimer;
    protected int m_LayerIndex;

    public List<CorvelSprite?> LayerSprites => m_LayerSprites;
    public float SpriteRevealInterval => m_SpriteRevealInterval;
    public bool IsMeltingIngredient => _isMeltingIngredient;
    public override bool IsStillToMelt => _isMeltingIngredient;

    static void Show(CorvelSprite? sprite, bool visible) => sprite?.MeshRenderer?.Enabled = visible;

    static int FramesOf(CorvelSprite? sprite) => sprite == null ? 0 : sprite.SpriteDataList.Count;

    public static Color GetColorWithAlpha(Color color, float alpha) => color.WithAlpha(alpha);

    public override void Initialize()
    {
        base.Initialize();
        m_SpriteRevealTimer?.Dispose();
        m_SpriteRevealTimer = new Corvel.Timing.Timer(m_SpriteRevealInterval);
        m_SpriteRevealTimer.Completed += OnRevealTimer;
        Reset();
        if (_addLayerAsIngredientVisual)
            m_SpecialIngredientVisual.TryAdd(Owner, new SpecialIngredientInfo { m_InitialLocalScale = Transform.LocalScale });
    }

    void OnRevealTimer(Corvel.Timing.ITimer timer) => RevealNextSprite();

    public override void Reset()
    {
        base.Reset();
        foreach (var sprite in m_LayerSprites)
            Show(sprite, !m_DisableSpriteOnReset);
        m_LayerIndex = 0;
    }

    protected override void OnFrame()
    {
        if (!PauseManager.Instance.IsPaused)
            m_SpriteRevealTimer?.ManagedUpdate();
    }

    protected override void OnDestroyed()
    {
        m_LayerSprites.Clear();
        m_SpriteRevealTimer?.Dispose();
        m_SpriteRevealTimer = null;
        base.OnDestroyed();
    }

    public override void OnDropped()
    {
        base.OnDropped();
        if (m_LayerSprites.Count > 0)
            m_SpriteRevealTimer?.Start();
    }

    /// <summary>Pieces that fall show its pictures as they land.</summary>
    public void StopRevealing() => m_SpriteRevealTimer?.Stop();

    public void RevealNextSprite()
    {
        RevealLayer(m_LayerIndex++);
        if (m_LayerSprites.Count == 0 || m_LayerSprites[0] == null)
            return;
        if (m_LayerIndex < (m_LayerAnimationType == eLayerAnimationType.SPRITE_SHEET ? FramesOf(m_LayerSprites[0]) : m_LayerSprites.Count))
            m_SpriteRevealTimer?.Start();
    }

    public void RevealLayer(int index)
    {
        if (m_LayerAnimationType == eLayerAnimationType.SPRITE_SHEET)
        {
            string frame = string.Create(CultureInfo.InvariantCulture, $"{m_SpriteNamePrefix}{index + 1}");
            foreach (var sprite in m_LayerSprites)
            {
                Show(sprite, true);
                sprite?.SwitchSprite(frame);
            }
        }
        else if (index >= 0 && index < m_LayerSprites.Count && m_LayerSprites[index] is { } next)
        {
            Show(next, true);
            if (!_fadeSpritesIn || next.MeshRenderer?.OwnMaterial is not { } material)
                return;
            material.Color = material.Color.WithAlpha(0);
            Tweens.Fade(material, 1, _fadeSpritesInTime).With(next);
        }
    }

    public void Show()
    {
        for (int i = 0; i < m_LayerSprites.Count; i++)
        {
            if (m_LayerSprites[i] is not { } sprite)
                continue;
            RevealLayer(m_LayerAnimationType == eLayerAnimationType.SPRITE_SHEET ? FramesOf(sprite) - 1 : i);
            sprite.Color = sprite.Color.WithAlpha(1);
        }
    }

    /// <summary>0 hides it at once, more fades it.</summary>
    public void Hide(float ratio)
    {
        foreach (var sprite in m_LayerSprites)
            if (ratio == 0)
                Show(sprite, false);
            else if (sprite != null)
                sprite.Color = sprite.Color.WithAlpha(1 - ratio);
    }

    public void RemoveContent()
    {
        for (int i = m_LayerSprites.Count - 1; i >= 0; i--)
        {
            Destroy(m_LayerSprites[i].Live?.Owner);
            m_LayerSprites[i] = null;
        }
    }
}
