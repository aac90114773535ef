/*
 * Checks the JSON serializer by its exact text and by round trips. Write and Read turn objects
 * into text and back through one serializer, and Dish, with a member declared as object, carries
 * whatever a test puts inside. The tests go from ids and type names over collections, shared
 * references and engine values to the types that may be made while reading, and end with null
 * arguments and closed streams.
 */
using System.Collections;
using System.Collections.ObjectModel;
using System.Text;
using Corvel.Serialization;
using Corvel.Serialization.Json;
using Newtonsoft.Json;
using JsonSerializer = Corvel.Serialization.Json.JsonSerializer;

namespace Corvel.Framework.Tests.Serialization;

public class JsonSerializerTests
{
    readonly JsonSerializer serializer = new();

    public class Dish
    {
        public string? Name { get; set; }
        public object? Inside { get; set; }
    }

    /// <summary>
    /// Counts its constructions in a static field, so a test can tell whether reading ever got as
    /// far as making one.
    /// </summary>
    public class Loaded
    {
        public static int Made;

        public Loaded() => Made++;
    }

    /// <summary>
    /// Passes the run-time type, so the value must not be null.
    /// </summary>
    string Write(object value) => Encoding.UTF8.GetString(serializer.ToBytes(value.GetType(), value));

    T? Read<T>(string text) => serializer.FromBytes<T>(Encoding.UTF8.GetBytes(text));

    [Fact]
    public void Objects_carry_their_id_and_type()
    {
        const string text = """
            {
              "$id": "1",
              "$type": "Corvel.Framework.Tests.Serialization.JsonSerializerTests+Dish, Framework.Tests",
              "Name": "cake",
              "Inside": {
                "$id": "2",
                "$type": "System.Collections.Generic.List`1[[System.Int32, System.Private.CoreLib]], System.Private.CoreLib",
                "$values": [
                  1
                ]
              }
            }
            """;
        // The literal takes its line ends from the source file, while the serializer writes a
        // plain line feed, so they are made alike first.
        Assert.Equal(
            text.ReplaceLineEndings("\n"),
            Write(
                new Dish
                {
                    Name = "cake",
                    Inside = new List<int> { 1 },
                }
            )
        );
        // Puts in a member that Dish does not have, which must be skipped without losing those
        // after it.
        var read = Read<Dish>(text.Replace("\"Name\"", "\"Unknown\": 3, \"Name\""))!;
        Assert.Equal("cake", read.Name);
        Assert.Equal([1], Assert.IsType<List<int>>(read.Inside));
    }

    public static TheoryData<IEnumerable> Collections =>
        [
            new[] { 1, 2, 3 },
            new[,]
            {
                { 1, 2 },
                { 3, 4 },
            },
            new Queue<int>([1, 2, 3]),
            new Stack<int>([1, 2, 3]),
            new ReadOnlyCollection<int>([1, 2, 3]),
            new ReadOnlyDictionary<string, int>(new Dictionary<string, int> { ["cake"] = 1 }),
        ];

    [Theory]
    [MemberData(nameof(Collections))]
    public void Collections_of_every_kind_come_back(IEnumerable items)
    {
        var type = items.GetType();
        // The stack is the delicate one: it yields 3, 2, 1, and pushing those back in that order
        // would turn it round. A grid is compared row by row as 1, 2, 3, 4.
        var read = (IEnumerable)serializer.FromBytes(type, serializer.ToBytes(type, items))!;
        Assert.Equal(items.Cast<object>(), read.Cast<object>());
    }

    [Fact]
    public void One_object_stays_one()
    {
        var dish = new Dish { Name = "cake" };
        // The dish contains itself, so writing must refer back to an id and not descend again
        // without end.
        dish.Inside = dish;
        var read = serializer.FromBytes<List<Dish>>(serializer.ToBytes(new List<Dish> { dish, dish }))!;
        Assert.Same(read[0], read[1]);
        Assert.Same(read[0], read[0].Inside);
        Assert.Contains("\"$id\": \"1\"", Write(dish)); // each text counts afresh
    }

    [Fact]
    public void Type_references_are_written_by_their_two_names()
    {
        // Properties come in the order of the text, so the check fixes the order as well as the
        // names.
        string text = Write(new SerializableType(typeof(Vector2)));
        Assert.Equal(
            ["$id", "$type", "AssemblyName", "TypeName"],
            Newtonsoft.Json.Linq.JObject.Parse(text).Properties().Select(p => p.Name)
        );
        Assert.Equal(typeof(Vector2), (Type?)Read<SerializableType>(text));
    }

    [Fact]
    public void Engine_values_are_written_by_their_fields_and_come_back()
    {
        // Unlike Dish, a vector gets no id: it is a value, so there is no shared object to refer
        // back to.
        const string text = """
            {
              "$type": "Corvel.Engine.Vector2, Corvel.Engine",
              "X": 3.0,
              "Y": 4.0
            }
            """;
        Assert.Equal(text.ReplaceLineEndings("\n"), Write(new Vector2(3, 4)));
        object[] values =
        [
            new Vector2(3, 4),
            new Color(1, 0.5f, 0),
            new Color32(1, 2, 3),
            new Box(Vector3.One, Vector3.Up),
            Matrix.Identity,
        ];
        foreach (object value in values)
            Assert.Equal(value, serializer.FromBytes(value.GetType(), serializer.ToBytes(value.GetType(), value)));
        // Compared by its key, not as a whole like the values above.
        Assert.Equal("cake", serializer.FromBytes<AssetKey>(serializer.ToBytes(new AssetKey("cake")))!.Key);
    }

    [Fact]
    public void Only_registered_types_are_made_where_any_would_fit()
    {
        // Inside is declared as object, so the declared type rules nothing out and the
        // registration has to decide.
        string hostile = Write(new Dish { Inside = new Loaded() });
        // Building the text has already made one Loaded, so the count starts again from here.
        Loaded.Made = 0;
        Assert.Throws<JsonSerializationException>(() => Read<Dish>(hostile));
        // The refusal must come before the constructor runs, not after it.
        Assert.Equal(0, Loaded.Made);
        // Changes just the type name, to show that an array is refused when its element type is
        // not registered.
        string array = hostile.Replace("+Loaded, Framework.Tests", "+Loaded[], Framework.Tests");
        Assert.Throws<JsonSerializationException>(() => Read<Dish>(array));

        // Comes last because the registration is static and would let the earlier reads succeed.
        SerializableTypes.Register<Loaded>();
        Assert.IsType<Loaded>(Read<Dish>(hostile)!.Inside);
    }

    [Fact]
    public void Missing_graphs_and_closed_streams()
    {
        Assert.Throws<ArgumentNullException>("graph", () => serializer.ToBytes<string>(null!));
        Assert.Throws<ArgumentNullException>("settings", () => new JsonSerializer(null!));
        var stream = new MemoryStream();
        // A null graph is allowed here, unlike in ToBytes: it is written as the word null, and the
        // stream is closed. ToArray still works on a closed MemoryStream.
        serializer.WriteObject<Dish>(stream, null);
        Assert.False(stream.CanWrite);
        Assert.Equal("null"u8, stream.ToArray());
        var asset = DataAsset.Create<JsonSerializerAsset>();
        // Both arguments are null and the stream is the one named, so it is checked before the
        // type.
        Assert.Throws<ArgumentNullException>("stream", () => asset.WriteObject(null!, null!, 1));
        Assert.Throws<ArgumentNullException>("type", () => asset.WriteObject(null!, Stream.Null, 1));
    }
}
