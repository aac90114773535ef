using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Initialization;

namespace Corvel.Hardware.Initialization;

/// <summary>Tells a parent that the disk is full or refused. The child plays on: what can't be saved is lost, not the afternoon.</summary>
public sealed class StorageInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => CoreServices.Get<IHardwareService>() is not null;

    protected override void InitializeModule()
    {
        if (CoreServices.Get<IHardwareService>() is not { } service)
        {
            Fail();
            return;
        }
        if (Paths.Refusal is { } refusal && !SafeFile.IsFull(refusal))
            Warn("The data folder is refused.", "ERROR_SAVING_01", "ERROR_SAVING_02");
        else if (Paths.Refusal is not null || service.TryGetDevice<IStorage>(out var storage) && !storage!.HasDiskSpace)
            ShowInsufficientFreeSpaceDialog();
        else
            Succeed();
    }

    public void ShowInsufficientFreeSpaceDialog() => Warn("Insufficient disk space.", "ERROR_STORAGE_01", "ERROR_STORAGE_02");

    /// <summary>The game waits for the answer: behind the dialog it would take the same touches.</summary>
    void Warn(string reason, string title, string message)
    {
        if (CoreServices.Get<Corvel.Platforms.IPlatformService>()?.CreateNativeDialog() is not { } dialog)
            Fail(reason);
        else
        {
            Log.Warning(reason, this);
            dialog.IsLocalized = true;
            dialog.Title = title;
            dialog.Message = message;
            dialog.IsCancellable = false;
            dialog.AddButton(new(0, "OK", () =>
                {
                    dialog.Hide();
                    OnFailure();
                }));
            dialog.Show();
        }
    }
}
