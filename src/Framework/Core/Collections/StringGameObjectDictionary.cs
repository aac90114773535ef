/*
 * Maps strings to scene objects through a named, non-generic row type.
 */
namespace Corvel.Types;

[Authored]
public class StringGameObjectPair : SerializableKeyValuePair<string, SceneObject>;

[Authored]
public class StringGameObjectDictionary : EditableSerializableDictionary<string, SceneObject, StringGameObjectPair>
{
    /// <summary>
    /// Keeps rows whose key is empty or repeated: an empty key in row 0 becomes "0" if free.
    /// </summary>
    public override void AfterRead() => ReadWithFreeKeys(KeyValuePairList, _dictionary);
}
