/*
 * Leads a sticker drag from start to end and keeps the panels and the bin in step with it. The
 * tray calls BeginStickerDrag once, StickerDrag during the drag, and EndStickerDrag at the drop; a
 * tap or a cancelled drag ends in EndStickerTap alone. Other code can follow a drag through the
 * three events. Stickers are removed through StickerOnStageManager.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>While a sticker is in the child's hand the panels make room, and the bin opens when it hangs over it.</summary>
public partial class StickerGameManager : Component
{
    static StickerGameManager? s_instance;

    public event Action? StickerDragStarted;
    public event Action<SceneObject>? StickerDragEnded;
    public event Action<SceneObject>? StickerDragged;
    public Renderer? Background;
    public Material? BackgroundMaterial;
    public List<Collider> DeletionAreaColliders = [];
    public HighlightableButton? DeleteButton;
    public Camera? CreationCamera;
    public List<UIPanel> UIPanels = [];

    /// <summary>
    /// Searches the scene only while nothing is cached, so it can also answer before OnWake has
    /// run.
    /// </summary>
    public static StickerGameManager? Instance
    {
        get => s_instance != null ? s_instance : s_instance = SceneObject.FindFirst<StickerGameManager>();
        set => s_instance = value;
    }

    protected override void OnWake() => s_instance = this;

    protected override void OnStart()
    {
        if (BackgroundMaterial != null && Background != null)
            Background.SharedMaterial = BackgroundMaterial;
    }

    protected override void OnDestroyed()
    {
        DeletionAreaColliders.Clear();
        UIPanels.Clear();
        Background = null;
        BackgroundMaterial = null;
        DeleteButton = null;
        CreationCamera = null;
        if (ReferenceEquals(s_instance, this))
            s_instance = null; // the next scene's may be there already
    }

    public void BeginStickerDrag()
    {
        foreach (var panel in UIPanels)
            panel.Live?.Hide(true);
        StickerDragStarted?.Invoke();
    }

    public void StickerDrag(SceneObject container, Vector3 touchPosition)
    {
        // Asked anew at each call, so the bin closes again when the finger leaves it.
        HighlightBinButton(IsInDeletionArea(touchPosition));
        StickerDragged?.Invoke(container);
    }

    public virtual void EndStickerDrag(SceneObject container, Vector3 touchPosition)
    {
        // The sticker goes first, then the panels and the bin are put back; listeners of
        // StickerDragEnded hear of it last and may be given a container that was just removed.
        if (IsInDeletionArea(touchPosition))
            DeleteSticker(container);
        EndStickerTap(container, touchPosition);
        StickerDragEnded?.Invoke(container);
    }

    public void EndStickerTap(SceneObject container, Vector3 touchPosition)
    {
        HighlightBinButton(false);
        foreach (var panel in UIPanels)
            panel.Live?.Show(true);
    }

    public bool IsInDeletionArea(Vector3 touchPosition)
    {
        // The touch is given the area's own depth, so only X and Y decide: with the area's centre
        // at Z 5, a touch at Z 0 is tested at Z 5. Empty entries are skipped.
        foreach (var area in DeletionAreaColliders)
            if (area != null && area.Bounds is var bounds && bounds.Contains(touchPosition with { Z = bounds.Center.Z }))
                return true;
        return false;
    }

    public void DeleteSticker(SceneObject container) => StickerOnStageManager.Instance?.RemoveSticker(container);

    public void HighlightBinButton(bool highlight) => DeleteButton.Live?.SetHighlight(highlight);
}
