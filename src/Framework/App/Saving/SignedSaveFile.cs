/*
 * Keeps keyed values in memory and stores them as one JSON document with a SHA-256 signature. The
 * document is a table with Signature beside Signed, and Signed holds Data and Version. The keyed
 * Load, Save and Remove work on Data in memory only, while Load and Save without a key read and
 * write the whole file. Reading checks the signature, upgrades certain version 1 files, or throws
 * InvalidSignatureException. HasChanges tells whether memory has moved away from the file, and
 * IsTrusted holds the outcome of the last check or write.
 */
using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Saving.FileStorage;

public interface ISaveFile
{
    string FilePath { get; }
    bool ContainsKey(string key);
    void Load();
    float Load(string key, float defaultValue);
    int Load(string key, int defaultValue);
    string? Load(string key, string? defaultValue);
    void Remove(string key);
    bool Save();
    void Save(string key, object? value);
}

/// <summary>What a save file holds is not what was signed.</summary>
public sealed class InvalidSignatureException(byte[]? signature, byte[]? expected, string? signedData) : Exception
{
    public byte[]? Signature { get; } = signature;
    public byte[]? ExpectedSignature { get; } = expected;
    public string? SignedData { get; } = signedData;
    public override string Message =>
        $"Signature=\"{Text(Signature)}\", Expected=\"{Text(ExpectedSignature)}\", SignedData=\"{SignedData}\"";

    static string Text(byte[]? bytes) => bytes is null ? "" : Convert.ToBase64String(bytes);
}

/// <summary>One document of values with a signature that binds it to this device. Values change in memory; `Save` writes all of them.</summary>
public sealed class SignedSaveFile : ISaveFile
{
    const string SignatureKey = "Signature";
    const string SignedKey = "Signed";
    const string DataKey = "Data";
    const string VersionKey = "Version";
    const int CurrentVersion = 2;
    static readonly Encoding s_characterEncoding = new UTF8Encoding(true);

    readonly List<string> _salts;
    Hashtable _content;

    public SignedSaveFile(string filePath, List<string> salts)
    {
        FilePath = filePath;
        _salts = salts;
        // A new file starts with an empty Data table at the current version, so keyed calls work
        // before any Load.
        _content = new Hashtable
        {
            [SignedKey] = new Hashtable { [DataKey] = new Hashtable(), [VersionKey] = CurrentVersion },
        };
    }

    public event Action<SignedSaveFile>? FileLoaded;
    public event Action<SignedSaveFile>? FileSaved;
    public event Action<SignedSaveFile, string>? KeyRemoved;
    public event Action<SignedSaveFile, string>? ValueSet;

    public string FilePath { get; }
    public bool IsTrusted { get; set; }

    /// <summary>Something differs from what stands on the disk.</summary>
    public bool HasChanges { get; private set; } = true;
    public int Version => GetVersion(_content);
    public int Count => Data?.Count ?? 0;
    internal Hashtable? Data => GetSignedDataHashtable(_content);

    /// <summary>
    /// Gives -1 when there is no Signed table, and 0 when that table has no version.
    /// </summary>
    public static int GetVersion(Hashtable? document) =>
        document?[SignedKey] is Hashtable signed ? Convert.ToInt32(signed[VersionKey] ?? 0, CultureInfo.InvariantCulture) : -1;

    public static Hashtable? GetSignedDataHashtable(Hashtable? document) => (document?[SignedKey] as Hashtable)?[DataKey] as Hashtable;

    public static string? GetSignedDataJson(Hashtable? document) => GetSignedDataHashtable(document)?.ToJson();

    public static byte[]? GetEmbeddedSignature(Hashtable? document)
    {
        if (document?[SignatureKey] is not string { Length: > 0 } text)
            return null;
        // Base64 decodes to fewer bytes than it has characters (44 characters give 32 bytes), so
        // this buffer is large enough and is then cut to the decoded length. Text that is not
        // Base64 gives null.
        var bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out int length) ? bytes[..length] : null;
    }

    /// <summary>
    /// Hashes prefix, version, each key with its value, salts and suffix as one string. With
    /// version 2, data b=1 and a="x", and the salt "s", the middle reads "2axb1s". The salts go in
    /// as listed, so reordering them invalidates existing signatures.
    /// </summary>
    public static byte[]? ComputeSignature(Hashtable? document, List<string> salts)
    {
        if (document is null)
            return null;
        var text = new StringBuilder(SaltTokens.Prefix);
        if (document[SignedKey] is Hashtable signed)
        {
            text.Append(GetVersion(document).ToString(CultureInfo.InvariantCulture));
            // A Hashtable has no dependable order, so keys are sorted ordinally; otherwise equal
            // data could hash differently. Doubles use the round-trip format so that no digits are
            // lost.
            if (signed[DataKey] is Hashtable data)
                foreach (string key in data.Keys.Cast<string>().Order(StringComparer.Ordinal))
                    text.Append(key)
                        .Append(data[key] is double d ? d.ToString("R", CultureInfo.InvariantCulture) : data[key].ToStringInvariant());
        }
        foreach (string salt in salts)
            text.Append(salt);
        return SHA256.HashData(Encoding.UTF8.GetBytes(text.Append(SaltTokens.Suffix).ToString()));
    }

    /// <summary>
    /// A missing or undecodable signature is invalid before anything is hashed. FixedTimeEquals
    /// also returns false when the lengths differ.
    /// </summary>
    public static bool IsSignatureValid(Hashtable? document, List<string> salts) =>
        GetEmbeddedSignature(document) is { } embedded
        && CryptographicOperations.FixedTimeEquals(ComputeSignature(document, salts), embedded);

    /// <summary>
    /// Replaces the values in memory with those of the file. FileLoaded is raised only when the
    /// signature matches; an upgraded file raises FileSaved instead, through Save.
    /// </summary>
    public void Load()
    {
        // A missing file, or JSON whose root is not an object, leaves the content in memory and
        // IsTrusted as they were.
        if (ReadDocument() is not { } document)
            return;
        IsTrusted = IsSignatureValid(document, _salts);
        if (IsTrusted)
        {
            _content = document;
            HasChanges = false;
            FileLoaded?.Invoke(this);
        }
        else if (!Upgrade(document))
            throw new InvalidSignatureException(
                ComputeSignature(document, _salts),
                GetEmbeddedSignature(document),
                GetSignedDataJson(document)
            );
    }

    /// <summary>
    /// Read and decode errors come out as an IOException that names the path and keeps the cause as
    /// its inner exception.
    /// </summary>
    Hashtable? ReadDocument()
    {
        if (!File.Exists(FilePath))
            return null;
        try
        {
            return CorvelJson.JSONDecode(File.ReadAllText(FilePath, s_characterEncoding)) as Hashtable;
        }
        catch (Exception e)
        {
            throw new IOException($"Failed to read content from file (\"{FilePath}\")", e);
        }
    }

    /// <summary>The first format signed numbers in a way that can't be repeated: its files are taken as they are, once.</summary>
    bool Upgrade(Hashtable document)
    {
        if (
            GetVersion(document) != 1
            || GetSignedDataHashtable(document) is not { } data
            || !data.Values.Cast<object?>().Any(v => v is double or float)
        )
            return false;
        ((Hashtable)document[SignedKey]!)[VersionKey] = CurrentVersion;
        // The version is raised before this Save, so the new signature covers version 2 and the
        // next Load takes the ordinary path.
        _content = document;
        Save();
        return true;
    }

    /// <summary>
    /// Signs and writes the whole document. It returns true or throws an IOException, never false.
    /// </summary>
    public bool Save()
    {
        try
        {
            string json;
            lock (_content)
            {
                var asRead = CorvelJson.JSONDecode(_content.ToJson() ?? "") as Hashtable; // no number, for one, comes back as nothing
                // Load checks the values as decoded from JSON, so the signature is computed from
                // that same decoded form. An older signature still in the content does no harm,
                // since only Signed is hashed.
                _content[SignatureKey] = Convert.ToBase64String(ComputeSignature(asRead, _salts)!);
                json = _content.ToJson() ?? "";
                // Cleared before the write, so that a value changed while the file is being
                // written marks the document as changed again.
                HasChanges = false;
            }
            // Must come before the write: if the keys cannot be stored, the existing file is left
            // untouched.
            if (!DeviceStore.Complete())
                throw new IOException("The keys of this computer cannot be stored.");
            // GetBytes does not emit the byte order mark, so the preamble is put in front by hand.
            if (FilePath.Length > 0 && json.Length > 0)
                SafeFile.Write(FilePath, [.. s_characterEncoding.Preamble, .. s_characterEncoding.GetBytes(json)]);
        }
        catch (Exception e)
        {
            IsTrusted = false;
            // The content did not reach the disk, so the early reset above is undone.
            HasChanges = true;
            throw new IOException($"Failed to write content to file (\"{FilePath}\")", e);
        }
        IsTrusted = true;
        FileSaved?.Invoke(this);
        return true;
    }

    public bool ContainsKey(string key) => Data?.ContainsKey(key) ?? false;

    public float Load(string key, float defaultValue) => Load<float>(key, defaultValue);

    public int Load(string key, int defaultValue) => Load<int>(key, defaultValue);

    /// <summary>
    /// A key stored with null returns null here, not the default; the number overloads return the
    /// default in that case.
    /// </summary>
    public string? Load(string key, string? defaultValue) =>
        Data is { } data && data.ContainsKey(key) ? data[key]?.ToStringInvariant() : defaultValue;

    T Load<T>(string key, T defaultValue)
    {
        if (Data?[key] is not { } value)
            return defaultValue;
        try
        {
            // Converts between stored and requested types: a stored 12.7 read as int gives 13,
            // while 1e10 overflows and gives the default, as does text that is not a number.
            return (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException)
        {
            return defaultValue;
        }
    }

    /// <summary>
    /// Changes memory only and raises ValueSet even when the value is the same as before.
    /// </summary>
    public void Save(string key, object? value)
    {
        if (Data is not { } data)
            return;
        // Boxed values of different types are never equal, so a float is widened to double before
        // the comparison below and is stored in that form.
        if (value is float f)
            value = (double)f;
        lock (_content)
        {
            HasChanges |= !data.ContainsKey(key) || !Equals(data[key], value);
            data[key] = value;
        }
        ValueSet?.Invoke(this, key);
    }

    public void Remove(string key)
    {
        if (Data is not { } data || !data.ContainsKey(key))
            return;
        lock (_content)
        {
            data.Remove(key);
            HasChanges = true;
        }
        KeyRemoved?.Invoke(this, key);
    }

    public void Clear() => SetSignedData([]);

    /// <summary>
    /// Copies the entries and keeps the version. The table must not be Data itself, which is
    /// emptied before the copy. ValueSet and KeyRemoved are not raised.
    /// </summary>
    public void SetSignedData(Hashtable table)
    {
        if (Data is not { } data)
            return;
        lock (_content)
        {
            data.Clear();
            foreach (DictionaryEntry e in table)
                data[e.Key] = e.Value;
            HasChanges = true;
        }
    }
}
