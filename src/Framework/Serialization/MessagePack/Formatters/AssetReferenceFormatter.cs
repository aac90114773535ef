/*
 * Stores an AssetKey as a MessagePack map with the one entry AssetGUID, and a null reference as
 * nil. The constructor prepares the key in two forms: encoded bytes that Serialize copies out, and
 * a number that Deserialize compares.
 */
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Internal;

namespace Corvel.Serialization.MessagePack.Formatters;

public sealed class AssetReferenceFormatter : IMessagePackFormatter<AssetKey?>
{
    readonly string[] _keys = ["AssetGUID"];
    readonly ulong[] _automataKeys;
    readonly byte[][] _stringByteKeys;

    public AssetReferenceFormatter()
    {
        _automataKeys = Array.ConvertAll(_keys, key => FirstBytes(System.Text.Encoding.UTF8.GetBytes(key)));
        _stringByteKeys = Array.ConvertAll(_keys, CodeGenHelpers.GetEncodedStringBytes);
    }

    public void Serialize(ref MessagePackWriter writer, AssetKey? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteMapHeader(1);
        writer.WriteRaw(_stringByteKeys[0]);
        // An invalid key is written as nil and comes back as an AssetKey made from an empty text,
        // not as null.
        options.Resolver.GetFormatterWithVerify<string?>().Serialize(ref writer, value.IsValid ? value.Key : null, options);
    }

    public AssetKey? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil())
            return null;
        // Counts one level of nesting against the limit; the Depth-- below takes it back.
        options.Security.DepthStep(ref reader);
        int count = reader.ReadMapHeader();
        var texts = options.Resolver.GetFormatterWithVerify<string?>();
        string? guid = null;
        for (int i = 0; i < count; i++)
        {
            // Each entry stands at the place of its key; more entries than keys are an error.
            if (FirstBytes(CodeGenHelpers.ReadStringSpan(ref reader)) == _automataKeys[i])
                guid = texts.Deserialize(ref reader, options);
            else
                reader.Skip();
        }
        reader.Depth--;
        return new AssetKey(guid ?? "");
    }

    /// <summary>
    /// Packs at most eight bytes into the number, so of the nine in AssetGUID it holds AssetGUI, in
    /// the table as in the comparison.
    /// </summary>
    static ulong FirstBytes(ReadOnlySpan<byte> key) => AutomataKeyGen.GetKey(ref key);
}
