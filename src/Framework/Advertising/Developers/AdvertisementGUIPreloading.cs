/*
 * Opens a developer window whose two buttons store the outcome of a preload in `CurrentState`,
 * then close the window and raise the inherited clicked event.
 */
namespace Corvel.Advertising.GUI;

/// <summary>Stands for the preparation of a promotion: a developer says whether it succeeds.</summary>
public sealed class AdvertisementGUIPreloading : AdvertisementGUIInterstitial
{
    /// <summary>
    /// Separate from the base class's field, so a preloading window and an interstitial can be open
    /// at once.
    /// </summary>
    static AdvertisementGUIPreloading? s_instance;

    public static new bool IsInstanceNull => s_instance is not { IsDoomed: false };

    public static new AdvertisementGUIPreloading? CreateInstance(AdConfig.AdEntry entry) => s_instance = Open(s_instance, entry);

    public void SetPreloadState(eAdsDebugState state)
    {
        // Set before the event, whose listeners are handed this window and can read it.
        CurrentState = state;
        Destroy(Owner);
        InvokeGUIClicked();
    }

    protected override (string Text, Action? Press)[] Rows =>
        [
            (Subject, null),
            ("Preloading Console", null),
            ("Preload Success", () => SetPreloadState(eAdsDebugState.PRELOAD_SUCCESS)),
            ("Preload Failed", () => SetPreloadState(eAdsDebugState.PRELOAD_FAILED)),
        ];
}
