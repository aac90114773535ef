/*
 * Holds a table of values in memory, backed by a JSON text and a second file with that text's
 * SHA-256 digest. `Load` fills the table from the text and then compares the digest; `Save` writes
 * both files, and each changed or removed entry calls it at once. Failed reads and writes are
 * logged and become null or false, while a digest that does not match is thrown. For a migration
 * `SaveManager` takes the table through `CopyData` and then calls `Retire`.
 */
using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Saving.Analytics;

namespace Corvel.Saving.FileStorage;

/// <summary>The save file of early versions, with its digest in a second file. It is read once, moved into the signed file and retired.</summary>
public class EncryptedSaveFile : ISaveFile
{
    const string LogType = "EncryptedSaveFile";
    readonly string _filename;
    readonly string _filePath;
    readonly string _hashname;
    /// <summary>
    /// Copied at construction, so a later change of the setting does not alter the digests of this
    /// object.
    /// </summary>
    readonly bool _useUniqueIdentifier = SaveManager.UseUniqueIdentifierInEncryption;
    Hashtable _hashtable = [];

    /// <summary>
    /// The base name "appSaveFile" gives "appSaveFile.cvesf" and "appSaveFile.sfh", both in this
    /// folder below `Paths.Data`.
    /// </summary>
    public EncryptedSaveFile(string folder, string baseName)
    {
        _filePath = folder;
        _filename = baseName + ".cvesf";
        _hashname = baseName + ".sfh";
    }

    public EncryptedSaveFile(string baseName)
        : this("AppSaveFile", baseName) { }

    public string FilePath => Path.Combine(Paths.Data, _filePath, _filename);
    string HashPath => Path.Combine(Paths.Data, _filePath, _hashname);
    public bool UseUniqueIdentifier => _useUniqueIdentifier;

    public virtual string GetDeviceUniqueIdentifier() => Device.Identifier;

    public bool ContainsKey(string key) => _hashtable.ContainsKey(key);

    /// <summary>
    /// A shallow copy: entries can be added or removed without touching this table, but nested
    /// tables are shared.
    /// </summary>
    public Hashtable? CopyData() => new(_hashtable);

    /// <summary>
    /// Goes through text, so a stored 7 becomes "7" and is parsed again; a missing or unreadable
    /// entry gives the default.
    /// </summary>
    public int Load(string key, int defaultValue) =>
        int.TryParse(Load(key, null), NumberStyles.Any, CultureInfo.InvariantCulture, out int value) ? value : defaultValue;

    public float Load(string key, float defaultValue) =>
        float.TryParse(Load(key, null), NumberStyles.Any, CultureInfo.InvariantCulture, out float value) ? value : defaultValue;

    /// <summary>
    /// Asks for the key and not for the value, so only a missing key gives the default and a stored
    /// null does not.
    /// </summary>
    public string? Load(string key, string? defaultValue) =>
        _hashtable.ContainsKey(key) ? _hashtable[key].ToStringInvariant() : defaultValue;

    public void Load()
    {
        _hashtable = [];
        // A missing file and a failed read both end as an empty text, which leaves the table empty
        // and throws nothing.
        string text = Read(FilePath, SavingTelemetryEventType.SaveFileReadException, File.ReadAllText) ?? "";
        if (text.Length == 0)
            return;
        // A text that decodes to null counts as an empty table; a list or a bare value is refused.
        _hashtable = CorvelJson.JSONDecode(text) switch
        {
            null => [],
            Hashtable table => table,
            _ => throw new InvalidDataException("The save file holds no table."),
        };
        // The table is filled by now, so a caller that catches `InvalidSignatureException` can
        // still take the values, as `SaveManager.MigrateLegacyFile` does. A missing digest counts
        // as a wrong one.
        byte[]? onDisk = Read(HashPath, SavingTelemetryEventType.HashReadException, File.ReadAllBytes);
        byte[] computed = Digest(text);
        if (onDisk is null || !onDisk.AsSpan().SequenceEqual(computed))
            throw new InvalidSignatureException(computed, onDisk, text);
    }

    static T? Read<T>(string path, SavingTelemetryEventType failure, Func<string, T> read)
        where T : class
    {
        try
        {
            return File.Exists(path) ? read(path) : null;
        }
        catch (Exception e)
        {
            SaveManagerTelemetry.LogException(LogType, failure, e);
            return null;
        }
    }

    /// <summary>
    /// Loading and saving must build this text alike, down to the UTF-16 encoding, or files already
    /// written would no longer match.
    /// </summary>
    byte[] Digest(string text) =>
        SHA256.HashData(
            Encoding.Unicode.GetBytes(
                SaltTokens.Prefix + (_useUniqueIdentifier ? GetDeviceUniqueIdentifier() : "") + text + SaltTokens.Suffix
            )
        );

    public bool Save()
    {
        if (_filename.Length == 0 || _hashtable.Count == 0)
            return false;
        string text = _hashtable.ToJson() ?? "";
        // A single `&` runs the second write even when the first has failed; the answer is true
        // only if neither fails.
        return Write(SavingTelemetryEventType.HashWriteException, () => SafeFile.Write(HashPath, Digest(text)))
            & (text.Length == 0 || Write(SavingTelemetryEventType.SaveFileWriteException, () => SafeFile.Write(FilePath, text)));
    }

    static bool Write(SavingTelemetryEventType failure, Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception e)
        {
            SaveManagerTelemetry.LogException(LogType, failure, e);
            return false;
        }
    }

    public void Save(string key, object? value)
    {
        _hashtable[key] = value;
        Save();
    }

    public void Remove(string key)
    {
        _hashtable.Remove(key);
        Save();
    }

    /// <summary>For people to read: "0A FF".</summary>
    public static string BytesToString(byte[] bytes) => BitConverter.ToString(bytes).Replace('-', ' ');

    public void Delete()
    {
        // `File.Delete` passes over a missing file but throws when the folder is missing.
        File.Delete(FilePath);
        File.Delete(HashPath);
        _hashtable = [];
    }

    /// <summary>Out of the way, not gone: the values could still be wanted.</summary>
    internal void Retire()
    {
        // The save file goes first, because its presence under the old name is what makes
        // `SaveManager` start a migration. An older ".migrated" file is overwritten.
        File.Move(FilePath, FilePath + ".migrated", true);
        if (File.Exists(HashPath))
            File.Move(HashPath, HashPath + ".migrated", true);
        _hashtable = [];
    }
}
