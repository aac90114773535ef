namespace Corvel.QZB;

public class StickerLayer : LunchboxLayer
{
    /// <summary>Of the shapes whose stickers do not follow the size of their mask.</summary>
    public static readonly Dictionary<string, Vector2> StickerMaskScale = new()
    {
        ["Lunchbox1"] = new(741.3f, 553.3f),
        ["Lunchbox2"] = new(654.4f, 493.5f),
        ["Lunchbox3"] = new(764, 572),
        ["Lunchbox4"] = new(778.9f, 589.3f),
        ["Lunchbox6"] = new(651, 495),
    };

    public Transform? m_WorldSpaceMaskAnchor;

    [NotAuthored]
    public Texture? m_Mask;

    readonly List<SceneObject> m_Stickers = [];

    public IReadOnlyList<SceneObject> Stickers => m_Stickers;

    public virtual void AddSticker(SceneObject sticker, float maskAlpha)
    {
        m_Stickers.Add(sticker);
        var at = sticker.Transform;
        var (depth, scale) = (at.LocalPosition.Z, at.LocalScale);
        sticker.MoveUnder(Owner);
        at.LocalPosition = at.LocalPosition with { Z = depth };
        at.LocalScale = scale;
        foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
        {
            mask.SetMask(m_WorldSpaceMaskAnchor, m_Mask, GetMaskScale());
            mask.SetAlpha(maskAlpha);
        }
    }

    public virtual void RemoveSticker(SceneObject sticker) => m_Stickers.Remove(sticker);

    public void RemoveOldestSticker() { }

    public void OnShapeSet(Texture? mask)
    {
        m_Mask = mask;
        UpdateStickerMask();
    }

    public void UpdateStickerMask()
    {
        var size = GetMaskScale();
        foreach (var sticker in m_Stickers)
            if (sticker != null)
                foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
                    mask.SetMask(m_WorldSpaceMaskAnchor, m_Mask, size);
    }

    public void ChangeStickerClippingAlpha(float alpha)
    {
        foreach (var sticker in m_Stickers)
            if (sticker != null)
                foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
                    mask.SetAlpha(alpha);
    }

    public Vector2 GetMaskScale()
    {
        if (m_Mask == null || m_WorldSpaceMaskAnchor == null)
            return default;
        if (m_LunchboxManagerParent?.ShapeLayer is { } shape && StickerMaskScale.TryGetValue(shape.LunchboxName, out var size))
            return size;
        var scale = WorldSpaceMask.GetWorldScale(m_WorldSpaceMaskAnchor);
        return new(m_Mask.Width * scale.X, m_Mask.Height * scale.Y);
    }
}
