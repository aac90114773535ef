/*
 * Lets textures be authored by string key, and fills the dictionary from the pair list after
 * reading.
 */
namespace Corvel.QZB.Utilities;

[Authored]
public class StringTexturePair : SerializableKeyValuePair<string, Texture>;

[Authored]
public class StringTextureDictionary : EditableSerializableDictionary<string, Texture, StringTexturePair>
{
    public override void AfterRead() => ReadWithFreeKeys(KeyValuePairList, _dictionary);
}
