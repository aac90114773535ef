/*
 * Keeps the stickers of a lunch box lid and cuts them to its shape. AddSticker hangs a sticker
 * under the layer and gives its masks the present shape; OnShapeSet passes a new shape to those
 * already there. Destroyed stickers may stay listed until RemoveSticker is called, so the loops
 * skip null.
 */
namespace Corvel.QZB;

public class StickerLayer : LunchboxLayer
{
    public Transform? m_WorldSpaceMaskAnchor;

    [NotAuthored]
    public Texture? m_Mask;

    readonly List<SceneObject> m_Stickers = [];

    public IReadOnlyList<SceneObject> Stickers => m_Stickers;

    public virtual void AddSticker(SceneObject sticker, float maskAlpha)
    {
        m_Stickers.Add(sticker);
        var at = sticker.Transform;
        // Read before MoveUnder and written back after it, so the sticker keeps its local depth
        // and scale under the new parent; X and Y stay as MoveUnder leaves them.
        var (depth, scale) = (at.LocalPosition.Z, at.LocalScale);
        sticker.MoveUnder(Owner);
        at.LocalPosition = at.LocalPosition with { Z = depth };
        at.LocalScale = scale;
        foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
        {
            mask.SetMask(m_WorldSpaceMaskAnchor, m_Mask);
            mask.SetAlpha(maskAlpha);
        }
    }

    /// <summary>
    /// Only takes it off the list; the object itself is left to the caller.
    /// </summary>
    public virtual void RemoveSticker(SceneObject sticker) => m_Stickers.Remove(sticker);

    public void RemoveOldestSticker() { }

    public void OnShapeSet(Texture? mask)
    {
        m_Mask = mask;
        UpdateStickerMask();
    }

    public void UpdateStickerMask()
    {
        foreach (var sticker in m_Stickers)
            if (sticker != null)
                foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
                    mask.SetMask(m_WorldSpaceMaskAnchor, m_Mask);
    }

    public void ChangeStickerClippingAlpha(float alpha)
    {
        foreach (var sticker in m_Stickers)
            if (sticker != null)
                foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
                    mask.SetAlpha(alpha);
    }
}
