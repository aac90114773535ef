namespace Corvel.QZB;

/// <summary>The shelf with the kept lunchboxes.</summary>
public class LunchboxGalleryController : Component
{
    public List<Transform> m_SlotAnchors = [];
    public void Initialize(bool handleOverflow) { }
    public void RemoveItemByAddedIndex(int index) { }
}

/// <summary>Builds a kept lunchbox at an anchor; without one there is nothing to build.</summary>
public static class LunchboxBuilder
{
    public static SceneObject? LoadLastLunchboxCreated(string path, Transform anchor) => null;
    public static SceneObject? LoadLunchboxByIndex(string path, Transform anchor, int index) => null;
}

/// <summary>A lunchbox as others carry it.</summary>
public class QZLunchbox : Component
{
    public Transform? m_HandleAnchor, m_BottomAnchor;
    public Transform? HandleAnchor => m_HandleAnchor;
    public Transform? BottomAnchor => m_BottomAnchor;
}

/// <summary>The large lunchbox: its lid opens and closes by its clips.</summary>
public class LunchboxShape : Component
{
    const string OpenClip = "Open", CloseClip = "Close";
    public QZAnimator? m_Animator;

    public void ResetAnimation() => m_Animator?.Show(OpenClip);
    public void OpenLunchbox(Action opened) => Play(OpenClip, opened);
    public void CloseLunchbox(Action closed) => Play(CloseClip, closed);
    void Play(string clip, Action done)
    {
        if (m_Animator == null) done();
        else m_Animator!.Play(clip, _ => done());
    }
}

/// <summary>The food in the open lunchbox. Without a photographed dish there is nothing to eat.</summary>
public class FoodConsumptionController : Component
{
    public SceneObject? Load(string recipe, LunchboxShape box) => null;
    public void EnableConsumption(Action completed) => completed();
}
