namespace Corvel.Types;

[Authored]
public class StringColorDictionary : EditableSerializableDictionary<string, Color, SerializableKeyValuePair<string, Color>>
{
    /// <summary>
    /// Replaces the inherited reading, which drops repeated keys: "a", "a" become "a" and "a1".
    /// </summary>
    public override void AfterRead() => ReadWithFreeKeys(KeyValuePairList, _dictionary);
}
