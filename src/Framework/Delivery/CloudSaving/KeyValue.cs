using Corvel.Extensions;

namespace Corvel.Saving.Cloud;

/// <summary>A mirrored value. Its fields are those of the server's tables, in their order.</summary>
[Authored]
public sealed class KeyValue
{
    public const string Int = "INT";
    public const string Float = "FLOAT";
    public const string String = "STRING";
    public const string Unknown = "UNKNOWN";

    /// <summary>The key of the save data, or a pattern for many.</summary>
    public string KeyName = "";
    public string Type = Int;

    /// <summary>As last sent, loaded or received.</summary>
    [NotAuthored]
    public object? Value;

    public bool IsEncrypted;

    /// <summary>Goes up even when the value seems unchanged.</summary>
    public bool ForceSend;

    /// <summary>Once changed before the account is known, it keeps the server's values from replacing those of this computer.</summary>
    public bool CancelRead = true;

    /// <summary>This computer has never saved it.</summary>
    public bool Undeclared = true;
    public bool IsWildcard;
    public bool CanBeUploaded = true;
    public bool HasICloudPair;

    public KeyValue() { }

    public KeyValue(
        string keyName,
        string type,
        object? value,
        bool isEncrypted,
        bool forceSend,
        bool cancelRead,
        bool undeclared,
        bool isWildcard,
        bool canBeUploaded
    )
    {
        KeyName = keyName;
        Type = type;
        Value = value;
        IsEncrypted = isEncrypted;
        ForceSend = forceSend;
        CancelRead = cancelRead;
        Undeclared = undeclared;
        IsWildcard = isWildcard;
        CanBeUploaded = canBeUploaded;
    }

    public KeyValue(KeyValue other)
        : this(
            other.KeyName,
            other.Type,
            other.Value,
            other.IsEncrypted,
            other.ForceSend,
            other.CancelRead,
            other.Undeclared,
            other.IsWildcard,
            other.CanBeUploaded
        ) { }

    public bool IsDifferent(object? value) => ForceSend || Undeclared || !Equals(Value, value);

    public override string ToString() =>
        $"\"{KeyName}\", \"{Type}\", \"{Value.ToStringInvariant()}\", \"IsEncrypted\": \"{(IsEncrypted ? "True" : "False")}\"";

    public static implicit operator string(KeyValue value) => value.ToString();
}
