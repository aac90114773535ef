/*
 * Loads the switches that decide whether the news pop-up opens, for whom, and whether its cross is
 * delayed. The cafeteria state and the pop-up view both read them.
 */
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.QZB.WhatsHot;

/// <summary>Whether news are shown, and to whom.</summary>
public sealed class WhatsHotPopupConfiguration : FilterableConfiguration
{
    WhatsHotPopupData? _popupData;
    public override string Key => "WhatsHotPopup";
    protected override bool IsCacheEnabled => false;
    /// <summary>
    /// Until a document is read, the news are shown, but not to updaters, and the cross has no
    /// delay.
    /// </summary>
    public bool ShowForPaidUsers => _popupData?.ShowForPaidUsers ?? true;
    public bool ShowToUpdater => _popupData?.ShowToUpdater ?? false;
    public bool HasCloseButtonDelayPaid => _popupData?.HasCloseButtonDelayPaid ?? false;

    protected override void LoadFromJsonFile(JsonFile document)
    {
        // Without a document the earlier values, or these defaults, stay in force.
        if (document == null)
            return;
        _popupData = new WhatsHotPopupData
        {
            ShowForPaidUsers = document.GetBoolValue("ShowForPaidUsers"),
            ShowToUpdater = document.GetBoolValue("ShowToUpdater"),
            HasCloseButtonDelayPaid = document.GetBoolValue("HasCloseButtonDelayPaid"),
        };
    }
}
