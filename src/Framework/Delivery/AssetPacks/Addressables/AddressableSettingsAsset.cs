namespace Corvel.Addressables;

/// <summary>Labels that the content build adds to what is loaded by key.</summary>
public sealed class AddressableSettingsAsset : DataAsset
{
    [Authored]
    List<string> _labels = [];

    public List<string> Labels => _labels;
}
