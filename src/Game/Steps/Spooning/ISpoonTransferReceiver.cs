namespace Corvel.QZB;

/// <summary>Takes spoonfuls, one in each of its places.</summary>
public interface ISpoonTransferReceiver
{
    void Init();
    SpoonTransferAnchor? IsToolInDraggingZone(Vector3 toolPosition);
    SpoonTransferAnchor? GetCurrentAnchor();
    void OnTransferStarted();
    void OnTransferCompleted();
    int GetNumberOfRecipientsUnfilled();
}
