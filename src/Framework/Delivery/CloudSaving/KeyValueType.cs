namespace Corvel.Saving.Cloud;

public enum KeyValueType
{
    Int,
    Float,
    String,
}
