/*
 * Opens a bundle by its path, at once or later, and hands the result to OnLoaded; the editor reads
 * the location's EditorPath, a build its InternalId.
 */
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Addressables;

/// <summary>From a plain file.</summary>
public sealed class FileProvider(bool isAsync) : BundleProvider
{
    readonly bool _isAsync = isAsync;

    protected override void Load(AssetDeliveryLocation location)
    {
        string path = App.IsEditor ? location.EditorPath : location.InternalId;
        if (_isAsync)
            FileLoadAsync(path);
        else
            FileLoad(path);
    }

    public void FileLoad(string path) => OnLoaded(Bundle.Open(path));

    public void FileLoadAsync(string path) => Bundle.OpenLater(path).Completed += OnCompleted;

    void OnCompleted(Operation operation)
    {
        // The event passes a plain Operation, so the cast is what gives access to the bundle.
        if (operation is Operation<Bundle> loading)
            OnLoaded(loading.Result);
    }
}
