/*
 * Makes the MessagePack serializer selectable as a data asset, through SerializerAsset's
 * forwarding.
 */
namespace Corvel.Serialization.MessagePack;

public sealed class MessagePackSerializerAsset : SerializerAsset<MessagePackSerializer>;
