using Corvel.Hardware.Devices;
using Corvel.Initialization;

namespace Corvel.Hardware.Initialization
{
    using Corvel.Hardware.Services;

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
            if (Paths.Refusal is not null)
            {
                ShowDialog("ERROR_SAVING_01", "ERROR_SAVING_02");
                Fail("The data folder is refused.");
            }
            if (service.TryGetDevice<IStorage>(out var storage) && !storage!.HasDiskSpace)
            {
                ShowInsufficientFreeSpaceDialog();
                Fail("Insufficient disk space.");
            }
            Succeed();
        }

        public static void ShowInsufficientFreeSpaceDialog() => ShowDialog("ERROR_STORAGE_01", "ERROR_STORAGE_02");

        static void ShowDialog(string title, string message)
        {
            if (CoreServices.Get<Corvel.Platforms.IPlatformService>()?.CreateNativeDialog() is not { } dialog)
                return;
            dialog.IsLocalized = true;
            dialog.Title = title;
            dialog.Message = message;
            dialog.IsCancellable = false;
            dialog.AddButton(new(0, "OK", dialog.Hide));
            dialog.Show();
        }
    }
}
