/*
 * Checks a sticker's position against the outline named by the decorating step when it is dropped
 * from the tray, moved or let go. The outline is looked up when first needed and then kept. The
 * first move of a drag collects the sticker's renderers, each move sets their alpha, and the end
 * of the touch clears both list and flag for the next sticker.
 */
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>Keeps stickers within an outline: one that hangs over the edge pales, and let go there it is gone.</summary>
public class StickerOnColliderManager : StickerOnStageManager
{
    public float m_InvalidPlacementAlpha = 0.5f;
    public float m_ValidPlacementAlpha = 1;
    List<Renderer> m_CurrentMeshRenderers = [];
    protected FlatPolygon? m_Collider;
    bool m_IsItemDragged;

    /// <summary>
    /// Tests the position as a point, so a sticker may overlap the edge and still be inside. While
    /// no outline is found the answer is false, and the next call searches again.
    /// </summary>
    public bool IsStickerInCollider(SceneObject sticker)
    {
        if (m_Collider == null)
            RetrieveStickerCollider();
        return m_Collider != null && m_Collider.Contains(sticker.Transform.Position);
    }

    public virtual void RetrieveStickerCollider()
    {
        // A BoundingObject of "Cake" is looked for as "Cake(Clone)". In any other kind of step the
        // outline stays as it was.
        if (RecipeManager.Instance.GetCurrentRecipeStep() is DecoratingRecipeStep step)
            m_Collider = SceneObject.Find(step.BoundingObject + "(Clone)")?.GetInChildren<FlatPolygon>();
    }

    public override DroppedItem? AddStickerDragged(ItemContainer itemContainer, string sheetName) =>
        IsStickerInCollider(itemContainer.Owner) ? base.AddStickerDragged(itemContainer, sheetName) : null;

    public override void OnStickerTouchMove(SceneObject sticker, Vector3 touchPosition)
    {
        base.OnStickerTouchMove(sticker, touchPosition);
        // Collected at the first move alone, which saves a search through the children at every
        // later one.
        if (!m_IsItemDragged)
            m_CurrentMeshRenderers = sticker.GetAllInChildren<Renderer>();
        m_IsItemDragged = true;
        SetMeshRenderersAlpha(IsStickerInCollider(sticker) ? m_ValidPlacementAlpha : m_InvalidPlacementAlpha);
    }

    public override void OnStickerTouchEnded(SceneObject sticker, Vector3 touchPosition)
    {
        base.OnStickerTouchEnded(sticker, touchPosition);
        if (!IsStickerInCollider(sticker))
            RemoveSticker(sticker);
        m_CurrentMeshRenderers = [];
        m_IsItemDragged = false;
    }

    public void SetMeshRenderersAlpha(float alpha)
    {
        foreach (var painter in m_CurrentMeshRenderers)
            if (painter != null && painter.OwnMaterial is { } material)
                material.Color = material.Color.WithAlpha(alpha);
    }
}
