namespace Corvel.Serialization;

/// <summary>
/// Brings stored data of an older version up to date. A class with a constructor without arguments is found by itself and runs
/// once after each update of the app.
/// </summary>
public interface ISerializationUpgrade
{
    /// <summary>True when it succeeded. It is not tried again after false, but after an error.</summary>
    bool TryUpgrade();
}
