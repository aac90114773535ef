/*
 * Binds the generic SerializerAsset to this namespace's JsonSerializer and adds no members.
 */
namespace Corvel.Serialization.Json;

public sealed class JsonSerializerAsset : SerializerAsset<JsonSerializer>;
