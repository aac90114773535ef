/*
 * Serves as a cloud store that drops what is saved, finds no key and returns the caller's default
 * from each `Load`. `Sync` still answers true, so a caller sees no failure.
 */
namespace Corvel.Saving.Cloud;

/// <summary>No cloud: keeps nothing and answers every default.</summary>
public class DefaultCloudStorageService : ICloudStorageService
{
    public virtual void Init() { }

    public virtual bool Sync() => true;

    public virtual bool ContainsKey(string key) => false;

    public virtual void Save(string key, bool value) { }

    public virtual void Save(string key, int value) { }

    public virtual void Save(string key, float value) { }

    public virtual void Save(string key, string value) { }

    public virtual bool Load(string key, bool defaultValue) => defaultValue;

    public virtual int Load(string key, int defaultValue) => defaultValue;

    public virtual float Load(string key, float defaultValue) => defaultValue;

    public virtual string Load(string key, string defaultValue) => defaultValue;

    public virtual void ClearCloudAccount() { }

    /// <summary>
    /// Neither virtual nor part of `ICloudStorageService`, so a derived service cannot override it
    /// and a caller needs the class to ask.
    /// </summary>
    public bool IsCloudAvailable() => true;
}
