/*
 * Decides from a permission's status whether an action may run. An unknown status opens an age
 * gate whose outcome picks the success or failure callback, a restricted one shows an explaining
 * dialog, and the rest succeed at once.
 */
using Corvel.AgeGates;
using Corvel.Permissions;
using Corvel.UI.Dialogs;

namespace Corvel.QZB;

/// <summary>Lets a grown-up answer before the system asks for a permission.</summary>
public sealed class PermissionsAgeGateBuilder(Action? onSuccess, Action? onFailure, PermissionMediaType permission)
{
    public const string PhotosNote = "PHOTOS_RESTRICTION_TEXT_ANDROID";
    const string OtherNote = "PERMISSION_DENIED_POPUP_TITLE";

    readonly PermissionMediaType m_Permissions = permission;
    Action? m_OnAgeGateSuccess = onSuccess;
    Action? m_OnAgeGateFailure = onFailure;

    public void TryGetPermissions() => TryGetPermissions(Corvel.Permissions.Permissions.GetDeviceStatus(m_Permissions));

    /// <summary>
    /// Restricted calls neither callback, so a caller must not wait for an answer in that case.
    /// </summary>
    public void TryGetPermissions(PermissionStatusType status)
    {
        if (status == PermissionStatusType.Unknown)
            AskGrownUp();
        else if (status == PermissionStatusType.Restricted)
            Explain();
        else
            m_OnAgeGateSuccess?.Invoke();
    }

    void AskGrownUp()
    {
        var gate = new AgeGateBuilder
        {
            ShowLeavingAgeGate = true,
            NoteMessage = m_Permissions == PermissionMediaType.Photo ? PhotosNote : OtherNote,
        };
        // The field is read when the event comes, not when it is hooked up, so an event after the
        // first answer finds null here.
        gate.Succeeded += () => AnswerOnce(m_OnAgeGateSuccess);
        gate.Failed += () => AnswerOnce(m_OnAgeGateFailure);
        gate.ShowAgeGate();
    }

    /// <summary>
    /// Both callbacks are cleared before the answer runs: if Succeeded is followed by Failed, only
    /// the first does anything. It also means that a builder whose gate has answered is spent, and
    /// a new request needs a new one.
    /// </summary>
    void AnswerOnce(Action? answer)
    {
        m_OnAgeGateSuccess = null;
        m_OnAgeGateFailure = null;
        answer?.Invoke();
    }

    static void Explain()
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            MessageText = OtherNote,
            ConfirmButtonText = DialogBuilder.ConfirmText,
        };
        dialog.Confirmed += DialogBuilder.Close;
        dialog.ShowDialog();
    }
}
