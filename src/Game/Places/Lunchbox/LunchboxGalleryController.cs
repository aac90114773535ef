namespace Corvel.QZB;

/// <summary>The shelf with the kept lunchboxes. What has no place any more is given away, the oldest first.</summary>
public class LunchboxGalleryController : SubjectObserver
{
    const float RevealScaleUpDuration = 0.5f;
    public const string PLAY_ANIMATION = "PlateHover";
    static readonly Vector3 s_sparklesPlace = new(0, 55, -5);

    public SceneObject? m_TouchBlocker;
    public bool m_ReverseOrder;
    public SceneObject? m_SlotItemPrefab;
    public List<Transform> m_SlotAnchors = [];
    readonly List<SceneObject> m_Slots = [];

    /// <summary>If there is one, it hears the slots' buttons, and the shelf does not.</summary>
    public PayoffWantLunchboxState? m_LunchBoxChoosingState;
    public UIButton? m_NewLunchBoxButton;

    [Authored]
    Particles? _sparkles;

    /// <summary>Shown wherever no lunchbox stands.</summary>
    [Authored]
    SceneObject? _emptyPlace;

    readonly List<SceneObject> _emptyPlaces = [];

    Tween? _revealTween;

    public IReadOnlyList<SceneObject> Slots => m_Slots;
    public bool IsNewLunchbox { get; set; } = true;
    int FirstPlace => m_NewLunchBoxButton == null ? 0 : 1;

    protected override void OnWake()
    {
        base.OnWake();
        if (_emptyPlace == null)
            return;
        foreach (var anchor in m_SlotAnchors.Skip(FirstPlace))
            _emptyPlaces.Add(Copy(_emptyPlace, anchor));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        foreach (var place in _emptyPlaces)
        {
            bool isFree = true;
            foreach (var box in m_Slots)
                isFree &= box.Parent != place.Parent || !box.Active;
            place.Active = isFree;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _revealTween?.Kill();
        GalleryItemManager.Present?.CleanGallery();
    }

    public void Initialize(bool handleOverflow) => LoadSlots(handleOverflow);

    public virtual void LoadSlots(bool handleOverflow)
    {
        UnloadSlots();
        var gallery = GalleryItemManager.Instance;
        int room = m_SlotAnchors.Count - FirstPlace;
        int place = FirstPlace;
        if (handleOverflow)
            while (gallery.GalleryItems.Count > room && gallery.RemoveFromGallery(0)) { }
        if (m_NewLunchBoxButton != null && m_SlotAnchors.Count > 0)
            Put(m_NewLunchBoxButton.Owner, m_SlotAnchors[0]);
        int count = gallery.GalleryItems.Count;
        for (int i = 0; i < count && place < m_SlotAnchors.Count; i++)
            if (LoadSlotItem(place, gallery.GetGalleryItem(m_ReverseOrder ? count - 1 - i : i), m_SlotItemPrefab))
                place++;
    }

    public virtual void UnloadSlots()
    {
        foreach (var slot in m_Slots)
            Destroy(slot);
        m_Slots.Clear();
    }

    static void Put(SceneObject thing, Transform place)
    {
        thing.MoveUnder(place.Owner, keepWorld: false);
        thing.Transform.LocalPosition = default;
    }

    public bool LoadSlotItem(int slotIndex, GalleryItemData? item, SceneObject? template)
    {
        if (template == null)
            return false;
        var slot = Copy(template, m_SlotAnchors[slotIndex]);
        if (slot.Get<GalleryDataSlotItem>() is not { } holder || !holder.SetGalleryItem(item))
        {
            Destroy(slot);
            return false;
        }
        m_Slots.Add(slot);
        Put(slot, m_SlotAnchors[slotIndex]);
        m_SlotAnchors[slotIndex].Get<RevealAnimation>()?.m_ObjectToReveal = slot;
        holder.Button?.RegisterObserver((IObserver?)m_LunchBoxChoosingState ?? this);
        if (slot.GetInChildren<ClipPlayer>(true) is { } player && player[PLAY_ANIMATION] is { } hover)
        {
            player.Play(PLAY_ANIMATION);
            hover.Time = Random.Range(0, hover.Length); // not all in step
        }
        return true;
    }

    /// <summary>Takes it off the shelf; its files stay.</summary>
    public void RemoveItemByAddedIndex(int index)
    {
        if (index < 0 || index >= GalleryItemManager.Instance.GalleryItems.Count)
            return;
        var item = GalleryItemManager.Instance.GetGalleryItem(index);
        if (m_Slots.Find(s => ReferenceEquals(s.Get<GalleryDataSlotItem>()?.GalleryItem, item)) is not { } slot)
            return;
        m_Slots.Remove(slot);
        Destroy(slot);
        ReorderSlots();
    }

    public void ReorderSlots()
    {
        for (int i = 0; i < m_Slots.Count && i + FirstPlace < m_SlotAnchors.Count; i++)
            Put(m_Slots[m_ReverseOrder ? m_Slots.Count - 1 - i : i], m_SlotAnchors[i + FirstPlace]);
    }

    public virtual void ToggleItemSlotVisibility(int slotIndex, bool show)
    {
        if (slotIndex >= 0 && slotIndex < m_Slots.Count)
            m_Slots[slotIndex].Active = show;
    }

    public virtual void ToggleGalleryTouches(bool active) => m_TouchBlocker.Live?.Active = !active;

    public void ToggleGalleryButtons(bool active)
    {
        foreach (var button in GetAllInChildren<UIButton>())
            button.IsEnabled = active;
    }

    public virtual void RevealLunchbox(int slotIndex)
    {
        if (slotIndex < 0 || slotIndex >= m_Slots.Count)
            return;
        _revealTween?.Complete();
        var slot = m_Slots[slotIndex];
        slot.Active = true;
        var (at, pictures) = (slot.Transform, slot.GetInChildren<QZLunchbox>());
        var size = at.LocalScale;
        void Grow(float share)
        {
            at.LocalScale = size * share;
            pictures?.SetMaskSize();
        }
        Grow(0);
        _revealTween = Tweens.Value(0f, 1f, RevealScaleUpDuration, Grow, this).Ease(Ease.InCubic);
        if (_sparkles == null)
            return;
        _sparkles.Stop();
        _sparkles.Transform.Position = slot.Transform.Position + s_sparklesPlace;
        _sparkles.Play();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (
            subject is UIButton button
            && button.IsFired(subject, argument)
            && button.Owner.GetInParents<GalleryDataSlotItem>(true) is { GalleryItem: { } item }
        )
            OnGalleryItemTap(item);
    }

    public virtual void OnGalleryItemTap(GalleryItemData item) =>
        FlowManager.Instance.TriggerAction(
            GameConstants.GO_TO_GALLERY_POLAROID,
            new Dictionary<string, object?> { [GameConstants.GALLERY_TEXTURE_INDEX] = item.ItemIndex }
        );
}
