/*
 * Stores a Curve as an array of three, the Before end, the After end and the keys, or as nil for
 * null. Both methods must keep this order, since the data holds no names.
 */
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Formatters;

sealed class CurveFormatter : IMessagePackFormatter<Curve?>
{
    public void Serialize(ref MessagePackWriter writer, Curve? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteArrayHeader(3);
        writer.Write((int)value.Before);
        writer.Write((int)value.After);
        options.Resolver.GetFormatterWithVerify<CurveKey[]>().Serialize(ref writer, value.Keys, options);
    }

    public Curve? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil())
            return null;
        // The count is tested before the entries are read, so an array of 2 or 4 throws.
        if (reader.ReadArrayHeader() != 3)
            throw new MessagePackSerializationException("A curve has two ends and its keys.");
        var before = (Curve.Ends)reader.ReadInt32();
        var after = (Curve.Ends)reader.ReadInt32();
        var keys = options.Resolver.GetFormatterWithVerify<CurveKey[]?>().Deserialize(ref reader, options);
        // Nil in place of the keys gives a curve without keys.
        return new Curve(keys ?? []) { Before = before, After = after };
    }
}
