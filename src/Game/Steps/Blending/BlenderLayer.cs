using System.Globalization;

namespace Corvel.QZB;

/// <summary>A piece in the blender: comes up picture by picture, fades away when the blades turn.</summary>
public class BlenderLayer : SpecialIngredient, IStackedLayer
{
    const float SmallestPiece = 0.42f;
    const float LiftedOff = 0.2f;
    public float m_TimeBetweenReveal = 0.5f;
    public List<CorvelSprite> m_LayerSprites = [];
    public string m_SpriteNamePrefix = "";
    public bool m_DissapearOnBlending = true;
    protected float m_Timer;
    protected bool m_IsRevealing;
    protected bool m_DelayComplete = true;
    protected int m_LayerIndex;
    readonly List<(Vector3 Place, Vector3 Size, float Angle, float HalfWidth)> _rest = [];
    public float m_RevealStartDelay;
    public bool m_IgnoreRevealingLayers;

    [Authored]
    bool _switchSpriteForBlenderAtlas = true;

    protected static void Show(CorvelSprite sprite, bool visible)
    {
        if (sprite.Get<Renderer>() is { } painter)
            painter.Enabled = visible;
    }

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
                m_Timer = 0;
            }
            return;
        }
        if (m_Timer < m_TimeBetweenReveal)
            return;
        m_Timer -= m_TimeBetweenReveal;
        RevealLayer(m_LayerIndex++);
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

    public virtual void Hide(float ratio)
    {
        foreach (var sprite in m_LayerSprites)
            if (ratio == 0)
                Show(sprite, false);
            else
                sprite.Color = sprite.Color.WithAlpha(1 - ratio);
    }

    /// <summary>How far a piece reaches to the side when so much is blended.</summary>
    internal float HalfWidth(int piece, float blended)
    {
        while (_rest.Count < m_LayerSprites.Count)
            _rest.Add(PoseOf(m_LayerSprites[_rest.Count]));
        return _rest[piece].HalfWidth * SizeOf(blended);
    }

    /// <summary>Each piece leaves its place in the heap, goes round and gets smaller, from 0 to 1.</summary>
    internal void Float(int piece, Vector3 at, float lean, float blended)
    {
        var (place, size, angle, _) = _rest[piece];
        var floating = m_LayerSprites[piece].Transform;
        float lifted = Ease.InOutQuad.At(Numbers.Clamp01(blended / LiftedOff));
        floating.LocalPosition = place;
        floating.Position = Vector3.Lerp(floating.Position, at, lifted).WithZ(at.Z);
        floating.LocalScale = size * SizeOf(blended);
        floating.LocalAngle = angle + lean * lifted;
    }

    static float SizeOf(float blended) => Numbers.Lerp(1, SmallestPiece, blended);

    (Vector3, Vector3, float, float) PoseOf(CorvelSprite piece)
    {
        var rest = piece.Transform;
        float halfWidth = piece.Get<Renderer>() is { } painter ? painter.Bounds.Extents.X / Transform.WorldScale.X : 0;
        return (rest.LocalPosition, rest.LocalScale, rest.LocalAngle, halfWidth);
    }

    internal void Settle()
    {
        for (int i = 0; i < _rest.Count && i < m_LayerSprites.Count; i++)
        {
            var piece = m_LayerSprites[i].Transform;
            (piece.LocalPosition, piece.LocalScale, piece.LocalAngle, _) = _rest[i];
        }
        _rest.Clear();
    }

    public virtual void RemoveContent()
    {
        for (int i = m_LayerSprites.Count - 1; i >= 0; i--)
            Destroy(m_LayerSprites[i].Owner);
        m_LayerSprites.Clear();
    }
}
