/*
 * Takes its whole behaviour from `DefaultCloudStorageService`, which keeps nothing.
 */
namespace Corvel.Saving.Cloud;

public sealed class CloudStorage : DefaultCloudStorageService;
