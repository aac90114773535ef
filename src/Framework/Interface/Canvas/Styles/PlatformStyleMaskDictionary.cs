namespace Corvel.UI;

[Authored]
public class PlatformStyleMaskDictionary : EditableSerializableDictionary<Platform, CUIStyleMask, PlatformStyleMaskPair>
{
    /// <summary>A second row of one platform survives under a number that no platform has.</summary>
    public override void AfterRead()
    {
        _dictionary.Clear();
        for (int i = 0; i < KeyValuePairList.Count; i++)
        {
            var (platform, mask) = KeyValuePairList[i];
            while (!_dictionary.TryAdd(platform, mask))
                platform += Math.Max(i, 1);
        }
    }

    public CUIStyleMask GetMask(CUIStyleMask otherwise) =>
        TryGetValue(PlatformUtility.GetTargetPlatform(), out var mask) ? mask : otherwise;
}
