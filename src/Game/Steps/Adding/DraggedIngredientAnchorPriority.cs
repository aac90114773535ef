/*
 * Gives a dragged ingredient its own offset and animations at the anchor, depending on how many
 * others are there already. It observes its IngredientObject: the start of a drag picks the
 * settings by the shared count, a successful drag raises that count and a finished sequence lowers
 * it. The count is static, so all instances share it, and each adds at most one.
 */
namespace Corvel.QZB;

/// <summary>A second bottle takes another place while the first one still pours.</summary>
public class DraggedIngredientAnchorPriority : Observer
{
    [Authored]
    public class AnimationNames
    {
        public string m_InAnimationName = "";
        public string m_BackToIdleAnimationName = "";
        public string m_AddAnimationName = "";
    }

    static int m_IngredientsOnAnchor;

    public bool m_IsEnabled = true;
    public List<Vector3> m_AnchorPositionOffsets = [];
    public List<AnimationNames> m_AnimationNames = [];
    protected IngredientObject? m_IngredientObject;
    protected IngredientAnimation? m_IngredientAnimation;
    /// <summary>
    /// Whether this instance is included in the shared count.
    /// </summary>
    protected bool m_IngredientIsOnAnchor;

    protected override void OnWake()
    {
        (m_IngredientObject, m_IngredientAnimation) = (GetInChildren<IngredientObject>(true), GetInChildren<IngredientAnimation>(true));
        m_IngredientObject.Live?.RegisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        if (!m_IsEnabled || !ReferenceEquals(subject, m_IngredientObject) || argument is not IngredientObject.eIngredientObjectEvent what)
            return;
        // Read before this one is counted: the first ingredient gets index 0, and a second one,
        // dragged while the first is there, gets index 1.
        if (what == IngredientObject.eIngredientObjectEvent.DRAG_BEGAN)
            UpdateAnchorSettings(m_IngredientsOnAnchor);
        else if (what == IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL)
            Count(true);
        else if (what == IngredientObject.eIngredientObjectEvent.SEQUENCE_FINISHED)
            Count(false);
    }

    void Count(bool isThere)
    {
        // A repeated notification changes nothing, so the count cannot go up or down twice for one
        // ingredient.
        if (isThere == m_IngredientIsOnAnchor)
            return;
        m_IngredientIsOnAnchor = isThere;
        m_IngredientsOnAnchor += isThere ? 1 : -1;
    }

    public void UpdateAnchorSettings(int index)
    {
        if (index < 0)
            return;
        // The two lists are checked separately: with one offset and two sets of names, index 1
        // keeps the present offset but still changes the names.
        if (index < m_AnchorPositionOffsets.Count)
            m_IngredientObject!.m_AnchorPositionOffset = m_AnchorPositionOffsets[index];
        if (index >= m_AnimationNames.Count || m_IngredientAnimation is not { IsDestroyed: false } animation)
            return;
        static string Either(string name, string otherwise) => name.Length > 0 ? name : otherwise;
        var names = m_AnimationNames[index];
        // An empty name keeps whatever the animation has now, which may come from an earlier call.
        animation.m_InAnimationName = Either(names.m_InAnimationName, animation.m_InAnimationName);
        animation.m_BackToIdleAnimationName = Either(names.m_BackToIdleAnimationName, animation.m_BackToIdleAnimationName);
        animation.m_AddAnimationName = Either(names.m_AddAnimationName, animation.m_AddAnimationName);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // One destroyed while at the anchor gives its place back; otherwise later ingredients
        // would be given too high an index.
        Count(false);
    }
}
