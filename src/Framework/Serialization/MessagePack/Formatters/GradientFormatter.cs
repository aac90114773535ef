/*
 * Stores a Gradient by position as mode, colours and alphas, with the two key arrays left to the
 * resolver's formatters; a null gradient becomes nil.
 */
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Formatters;

sealed class GradientFormatter : IMessagePackFormatter<Gradient?>
{
    public void Serialize(ref MessagePackWriter writer, Gradient? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteArrayHeader(3);
        // The mode travels as its number, so renumbering Gradient.Blend would change the meaning
        // of stored data.
        writer.Write((int)value.Mode);
        options.Resolver.GetFormatterWithVerify<ColorKey[]>().Serialize(ref writer, value.Colors, options);
        options.Resolver.GetFormatterWithVerify<AlphaKey[]>().Serialize(ref writer, value.Alphas, options);
    }

    public Gradient? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil())
            return null;
        // A further field needs a new count here and in WriteArrayHeader; stored data with 3
        // entries would then no longer pass.
        if (reader.ReadArrayHeader() != 3)
            throw new MessagePackSerializationException("A gradient has a mode, colours and alphas.");
        var mode = (Gradient.Blend)reader.ReadInt32();
        var colors = options.Resolver.GetFormatterWithVerify<ColorKey[]?>().Deserialize(ref reader, options);
        var alphas = options.Resolver.GetFormatterWithVerify<AlphaKey[]?>().Deserialize(ref reader, options);
        return new Gradient
        {
            Mode = mode,
            Colors = colors ?? [],
            Alphas = alphas ?? [],
        };
    }
}
