namespace Corvel.UI;

[Authored]
public struct SerializeableKeyValuePair
{
    [Authored]
    string _key;

    [Authored]
    string _value;
    public readonly string Key => _key;
    public readonly string Value => _value;
}
