/*
 * Pins down the bytes, types and errors of Corvel's MessagePack serializer through one shared
 * instance. Two theories feed it fixed layouts and engine values, and the facts cover what a table
 * cannot hold, such as records in a stream, damaged input and cancellation. Tests that read from a
 * stream write to it first and then set its position back to zero, because reading starts where
 * the stream stands.
 */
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

    /// <summary>
    /// Unlike the layouts, these values are compared by equality after the round trip, so a type
    /// added here needs an Equals that compares content. Their bytes are not fixed.
    /// </summary>
    public static TheoryData<object> EngineValues =>
        [
            new Vector3(1, 2, 3),
            new Vector3Int(1, -2, 3),
            Quaternion.Identity,
            Matrix.Rotate(Quaternion.Euler(0, 0, 30)),
            new Color32(1, 2, 3),
            new Box(Vector3.One, Vector3.Up),
            new AreaInt(1, 2, 3, 4),
            new LayerMask(5),
            new List<Vector2?> { null, Vector2.One },
        ];

    /// <summary>
    /// Builds the hex of one map entry whose value is null: a length byte, the key in UTF-8 and C0
    /// for nil. "IntArray" has 8 letters, so it starts with A8. The sum is a valid MessagePack
    /// header only for ASCII keys of at most 31 characters.
    /// </summary>
    static string Nil(string key) => $"{0xA0 + key.Length:X2}{Convert.ToHexString(Encoding.UTF8.GetBytes(key))}C0";

    [Theory]
    [MemberData(nameof(Layouts))]
    public void Stored_layouts_stay(object value, string bytes)
    {
        // Writing, reading and writing again compares bytes with bytes, so it also works for types
        // without value equality. The first assertion catches a changed writer, the other a reader
        // that loses something.
        Assert.Equal(bytes, Convert.ToHexString(serializer.ToBytes(value.GetType(), value)));
        object read = serializer.FromBytes(value.GetType(), Convert.FromHexString(bytes))!;
        Assert.Equal(bytes, Convert.ToHexString(serializer.ToBytes(value.GetType(), read)));
    }

    [Theory]
    [MemberData(nameof(EngineValues))]
    public void Engine_values_come_back(object value)
    {
        byte[] bytes = serializer.ToBytes(value.GetType(), value);
        Assert.Equal(value, serializer.FromBytes(value.GetType(), bytes));
    }

    [Fact]
    public void Curves_gradients_and_lists_of_references_come_back()
    {
        // The curve is sampled instead of compared: once between its keys at 0 and 2, and once at
        // 3, past the last key, where the looping end has to have survived too.
        var curve = new Curve(new CurveKey(0, 1), new CurveKey(2, 3, 4, 5)) { After = Curve.Ends.Loop };
        var readCurve = serializer.FromBytes<Curve>(serializer.ToBytes(curve))!;
        Assert.Equal((curve.At(1), curve.At(3)), (readCurve.At(1), readCurve.At(3)));

        var gradient = new Gradient { Mode = Gradient.Blend.Fixed, Colors = [new(Color.Red, 0.5f), new(Color.Blue, 1)] };
        Assert.Equal(gradient.At(0.7f), serializer.FromBytes<Gradient>(serializer.ToBytes(gradient))!.At(0.7f));

        // A reference without a key is stored with nil, yet it reads back with an empty key, not
        // null.
        var keys = new List<AssetKey> { new("cake"), new() };
        Assert.Equal(["cake", ""], serializer.FromBytes<List<AssetKey>>(serializer.ToBytes(keys))!.Select(k => k.Key));
    }

    [Fact]
    public void The_build_has_compiled_the_formatters()
    {
        serializer.ToBytes(new SerializableType());
        // The global prefix is needed because the alias at the top gives the short name to
        // Corvel's class, while the resolver belongs to the library's own. The namespace of the
        // formatter it returns tells which code handles the type.
        string? module = global::MessagePack
            .MessagePackSerializer.DefaultOptions.Resolver.GetFormatter<SerializableType>()!
            .GetType()
            .Namespace;
        Assert.Equal("Corvel.Serialization.MessagePack.AOT", module);
    }

    [Fact]
    public void Members_may_come_in_any_order_and_with_unknown_ones()
    {
        // The unknown entry stands between the two known ones and holds an array. The reader must
        // skip that whole value, or it would take "?" for the next key and miss AssemblyName.
        byte[] bytes = serializer.ToBytes(
            new Dictionary<string, object?>
            {
                ["TypeName"] = "T",
                ["New"] = new[] { "?" },
                ["AssemblyName"] = "A",
            }
        );
        Assert.Equal("T, A", serializer.FromBytes<SerializableType>(bytes)!.ToString());
    }

    [Fact]
    public void An_asset_reference_has_one_entry()
    {
        // A single unknown entry is tolerated and gives an invalid reference. A second entry is an
        // error even when the first is the right one, and the library wraps the formatter's
        // exception in its own.
        byte[] other = serializer.ToBytes(new Dictionary<string, string> { ["Other"] = "x" });
        Assert.False(serializer.FromBytes<AssetKey>(other)!.IsValid);
        byte[] two = serializer.ToBytes(new Dictionary<string, string> { ["AssetGUID"] = "x", ["Other"] = "y" });
        Assert.IsType<IndexOutOfRangeException>(
            Assert.Throws<MessagePackSerializationException>(() => serializer.FromBytes<AssetKey>(two)).InnerException
        );
    }

    [Fact]
    public void Records_follow_each_other_with_their_types()
    {
        using var stream = new MemoryStream();
        serializer.WriteTypeless(stream, new List<string> { "cake" });
        serializer.WriteTypeless(stream, Vector2.One);
        // A null type makes up a whole record: reading it gives null and takes no value after it.
        // The byte 1 behind it shows that no reader has consumed more of the stream than its own
        // record.
        serializer.WriteObject<Type>(stream, null);
        stream.WriteByte(1);
        stream.Position = 0;
        Assert.Equal(["cake"], Assert.IsType<List<string>>(serializer.ReadTypeless(stream)));
        Assert.Equal(Vector2.One, serializer.ReadTypeless(stream));
        Assert.Null(serializer.ReadTypeless(stream));
        Assert.Equal(1, stream.ReadByte());
    }

    [Fact]
    public void Data_cannot_name_a_type_that_nobody_registered()
    {
        using var stream = new MemoryStream();
        // Puts a typeless record together by hand, the type name first and the value after it. The
        // type exists in the runtime, so the refusal comes from its not being registered and not
        // from a failed lookup.
        serializer.WriteObject(stream, typeof(FileInfo).AssemblyQualifiedName);
        serializer.WriteObject(stream, "/etc/passwd");
        stream.Position = 0;
        var refused = Assert.Throws<MessagePackSerializationException>(() => serializer.ReadTypeless(stream));
        Assert.Contains("unknown", refused.InnerException!.Message);
    }

    [Fact]
    public void Damaged_data_are_refused_before_they_cost_anything()
    {
        // Each 0x91 opens an array with one element, so this is 100,000 arrays inside each other
        // around a nil. Without a depth limit the recursion could overflow the stack, which ends
        // the process and cannot be caught.
        byte[] deep = [.. Enumerable.Repeat((byte)0x91, 100_000), 0xC0];
        Assert.Throws<MessagePackSerializationException>(() => serializer.FromBytes<object>(deep));
        // The extension announces 6 bytes, which the length field (CE and four bytes) and the flag
        // C3 use up. The length inside claims 2,147,483,644 more, so it must be checked before an
        // array of that size is allocated.
        byte[] endless = Convert.FromHexString("C70626CE7FFFFFFCC3"); // two gigabytes of floats, it says
        Assert.Throws<MessagePackSerializationException>(() => serializer.FromBytes<float[]>(endless));
    }

    [Fact]
    public async Task Reading_and_writing_can_be_awaited_and_cancelled()
    {
        using var stream = new MemoryStream();
        await serializer.WriteObjectAsync(stream, "cake");
        await serializer.WriteObjectAsync(typeof(int), stream, 3);
        stream.Position = 0;
        Assert.Equal("cake", await serializer.ReadObjectAsync<string>(stream));
        Assert.Equal(3, await serializer.ReadObjectAsync(typeof(int), stream));
        // The stream is at its end by now, but the token is cancelled beforehand, so the
        // cancellation has to be noticed before the lack of data.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => serializer.ReadObjectAsync<int>(stream, new CancellationToken(true)));
    }

    [Fact]
    public void Missing_arguments_are_named()
    {
        // The first argument of each assertion is the parameter name the exception must carry.
        // ToBytes refuses a null graph, whereas WriteObject below accepts null and writes the
        // single byte C0.
        Assert.Throws<ArgumentNullException>("graph", () => serializer.ToBytes(typeof(string), null!));
        Assert.Throws<ArgumentNullException>("type", () => serializer.WriteObject(null!, Stream.Null, 1));
        Assert.Throws<ArgumentNullException>("stream", () => serializer.ReadObject<int>(null!));
        using var stream = new MemoryStream();
        serializer.WriteObject(typeof(string), stream, null);
        Assert.Equal([0xC0], stream.ToArray());
    }

    [Fact]
    public void Sample_contracts_compare_keys_and_values_apart()
    {
        static MessagePackSerializerTestsDataContract Sample(float first, float second) =>
            new()
            {
                DictionaryIntFloat = new() { [1] = first, [2] = second },
                IDictionaryIntFloat = new Dictionary<int, float> { [3] = 1 },
                FloatArray = [1],
                IntArray = [2],
                ListString = ["a"],
            };
        var sample = Sample(1, 2);
        Assert.True(
            MessagePackSerializerTestsDataContract.Equals(
                sample,
                serializer.FromBytes<MessagePackSerializerTestsDataContract>(serializer.ToBytes(sample))!
            )
        );
        // Keys are compared with keys and values with values, regardless of their pairing: {1: 1,
        // 2: 2} equals {1: 2, 2: 1}, but not {1: 1, 2: 3}. A null collection on one side throws
        // instead of counting as a difference.
        Assert.True(MessagePackSerializerTestsDataContract.Equals(sample, Sample(2, 1)));
        Assert.False(MessagePackSerializerTestsDataContract.Equals(sample, Sample(1, 3)));
        var without = Sample(1, 2);
        without.FloatArray = null;
        Assert.Throws<ArgumentNullException>(() => MessagePackSerializerTestsDataContract.Equals(sample, without));
    }
}
