/*
 * Shows one checkmark at a time and tells the caller when it has gone. Instance creates the
 * component on first use, and OnWake records it for later calls. Both the end of the mark's own
 * show and the arrival of a new mark go through OnCheckmarkDisappeared, which clears up and then
 * calls back.
 */
namespace Corvel.QZB;

/// <summary>Shows the mark of success, wherever it is wanted.</summary>
public class BakingCommonFunctions : Component
{
    static BakingCommonFunctions? m_Instance;

    OnCheckMarkDisappeared? m_OnCheckMarkDisappeared;
    Checkmark? m_Checkmark;

    public static BakingCommonFunctions Instance =>
        m_Instance == null ? new SceneObject("BakingCommonFunctions").Add<BakingCommonFunctions>() : m_Instance;
    /// <summary>
    /// Lets a caller ask without creating the instance, which reading Instance would do.
    /// </summary>
    public static bool IsInstanceNull => m_Instance == null;

    protected override void OnWake() => m_Instance = this;

    protected override void OnDestroyed()
    {
        // An older instance that goes late must not wipe out a newer one.
        if (ReferenceEquals(m_Instance, this))
            m_Instance = null;
        m_OnCheckMarkDisappeared = null;
    }

    /// <summary>One at a time: who waits for the mark before hears of its end when another one comes.</summary>
    public void ShowCheckmark(Vector3 position, OnCheckMarkDisappeared? callback, string nameSuffix = "")
    {
        if (m_Checkmark != null)
            OnCheckmarkDisappeared();
        m_Checkmark = RecipeAssetsLoader.LoadAssetItem<Checkmark>("Checkmark" + nameSuffix);
        if (m_Checkmark == null)
        {
            Log.Error("m_Checkmark is null.");
            // No mark will ever end here, so the caller is released at once instead of waiting for
            // good.
            callback?.Invoke();
            return;
        }
        m_OnCheckMarkDisappeared = callback;
        m_Checkmark.Transform.Position = position;
        m_Checkmark.Show(OnCheckmarkDisappeared);
    }

    void OnCheckmarkDisappeared()
    {
        // Callback and mark are both cleared before the call, so a callback may show another mark
        // without being called twice itself.
        var call = m_OnCheckMarkDisappeared;
        m_OnCheckMarkDisappeared = null;
        Destroy(m_Checkmark.Live?.Owner);
        m_Checkmark = null;
        call?.Invoke();
    }
}
