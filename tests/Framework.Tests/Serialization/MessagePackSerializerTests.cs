using System.Text;
using Corvel.Serialization;
using Corvel.Serialization.Extensions;
using Corvel.Serialization.MessagePack;
using MessagePack;
using MessagePackSerializer = Corvel.Serialization.MessagePack.MessagePackSerializer;

namespace Corvel.Framework.Tests.Serialization;

public class MessagePackSerializerTests
{
    readonly MessagePackSerializer serializer = new();

    /// <summary>Stored files hold these bytes.</summary>
    public static TheoryData<object, string> Layouts =>
        new()
        {
            { new[] { 1f, 2f }, "C70A2608C30000803F00000040" },
            { new[] { 7 }, "C7062504C307000000" },
            { new[] { new Vector2(1, 2) }, "C70A1E08C30000803F00000040" },
            { new Guid("00112233-4455-6677-8899-aabbccddeeff"), "C41033221100554477668899AABBCCDDEEFF" },
            { new SerializableType(), "82AC417373656D626C794E616D65C0A8547970654E616D65C0" },
            { new AssetKey(), "81A9417373657447554944C0" },
            {
                new MessagePackSerializerTestsDataContract(),
                "85" + Nil("IDictionaryIntFloat") + Nil("FloatArray") + Nil("IntArray") + Nil("ListString") + Nil("_dictionaryIntFloat")
            },
        };

    static string Nil(string key) => $"{0xA0 + key.Length:X2}{Convert.ToHexString(Encoding.UTF8.GetBytes(key))}C0";

    [Theory]
    [MemberData(nameof(Layouts))]
    public void Stored_layouts_stay(object value, string bytes)
    {
        Assert.Equal(bytes, Convert.ToHexString(serializer.ToBytes(value.GetType(), value)));
        object read = serializer.FromBytes(value.GetType(), Convert.FromHexString(bytes))!;
        Assert.Equal(bytes, Convert.ToHexString(serializer.ToBytes(value.GetType(), read)));
    }
}
