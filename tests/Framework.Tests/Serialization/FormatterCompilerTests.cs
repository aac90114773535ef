/*
 * Compiles MessagePack formatters into modules on disk, loads them and holds them against the
 * library's own behaviour. Compile writes and loads a module, Resolver fetches one of its two
 * resolvers by name, and Options puts the compiled one ahead of the standard one for the
 * serializer. The tests cover equal bytes, key matching, absent and surplus members, refusals,
 * callbacks, and the layout and repeatability of the module. Files live in a folder made for each
 * test and deleted after it.
 */
using System.Reflection;
using System.Runtime.Loader;
using Corvel.FormatterCompiler;
using Corvel.Serialization;
using Corvel.Serialization.MessagePack;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;
using Library = MessagePack.MessagePackSerializer;

namespace Corvel.Framework.Tests.Serialization;

public sealed class FormatterCompilerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("formatters").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>One object of each way to describe data.</summary>
    public static TheoryData<object> Samples =>
        [
            new Named
            {
                // TitleOfA is exactly the first eight letters of TitleOfAuthor, so comparing eight
                // bytes without the length could not tell the two names apart.
                Title = "cake",
                TitleOfAuthor = "Yuzette",
                TitleOfA = 3,
                Id = long.MinValue,
                Small = -7,
                Letter = 'x',
                Bytes = [1, 2],
                Tags = ["a", "b"],
                Next = new Named { Title = "pie" },
            },
            new Named { Bytes = [] },
            new Numbered { First = 1, Third = "three" },
            new Point(3, 4),
            new Hidden(5, "secret"),
            new Built(6, "six") { Later = 2.5, Initial = "i" },
            new BuiltFromNumbers(7, 8) { Last = [1, 2, 3] },
            new Empty(),
            new OwnFormatter { When = new DateTime(2026, 5, 4, 3, 2, 1, DateTimeKind.Utc) },
            new Watcher { Value = 1 },
        ];

    [Theory]
    [MemberData(nameof(Samples))]
    public void Compiled_formatters_write_and_read_what_the_library_does(object sample)
    {
        // Samples arrive as plain objects, so the real type is taken at run time and the overloads
        // that accept a Type are used.
        var type = sample.GetType();
        var compiled = Options(Compile(type));
        // Lets the library reach members that are not public, so the reference bytes include them.
        var library = MessagePackSerializerOptions.Standard.WithResolver(StandardResolverAllowPrivate.Instance);

        byte[] bytes = Library.Serialize(type, sample, compiled);
        Assert.Equal(Convert.ToHexString(Library.Serialize(type, sample, library)), Convert.ToHexString(bytes));
        object read = Library.Deserialize(type, bytes, compiled)!;
        // What was read is written once more by the library and compared as bytes, so the samples
        // need no equality of their own. Hex text makes a difference readable.
        Assert.Equal(Convert.ToHexString(bytes), Convert.ToHexString(Library.Serialize(type, read, library)));
    }

    [Fact]
    public void Keys_match_whole_or_not_at_all()
    {
        // Lengths of 8, 9 and 12 with a common beginning, more than three with different ones, and each cut or longer by one letter.
        string[] keys = ["Abcdefgh", "Abcdefghi", "Abcdefghijkl", "B", "Cc", "Dddddddddd", "Eee", "Ffffffff"];
        var options = Options(Compile(typeof(ManyKeys)));
        // Gives 24 spellings, less the empty one that B leaves when cut. Cutting Abcdefghi gives
        // Abcdefgh, which is a key itself and so is expected to be found.
        foreach (string key in keys)
        foreach (string written in (string[])[key, key[..^1], key + "x"])
        {
            if (written.Length == 0)
                continue;
            // Abcdefghij belongs to no property, so its 8 must turn up nowhere, while Eee must be
            // read whatever stands beside it. Assigning by index lets Eee replace an equal written
            // key where Add would throw.
            byte[] bytes = Library.Serialize(
                new Dictionary<string, int>
                {
                    [written] = 9,
                    ["Abcdefghij"] = 8,
                    ["Eee"] = 7,
                }
            );
            var read = Library.Deserialize<ManyKeys>(bytes, options);
            foreach (string other in keys)
            {
                // Eee is asked first because its 7 overwrites the 9 when it is also the written
                // key. For Abcdefghi that property holds 9, while Abcdefgh and Abcdefghijkl stay
                // 0.
                int expected =
                    other == "Eee" ? 7
                    : other == written ? 9
                    : 0;
                Assert.Equal(expected, typeof(ManyKeys).GetProperty(other)!.GetValue(read));
            }
        }
        // An empty key is refused, not passed over like other unknown ones.
        byte[] emptyKey = Library.Serialize(new Dictionary<string, int> { [""] = 1 });
        Assert.Throws<MessagePackSerializationException>(() => Library.Deserialize<ManyKeys>(emptyKey, options));
    }

    [Fact]
    public void Numbered_members_take_what_the_data_have()
    {
        var options = Options(Compile(typeof(Numbered), typeof(BuiltFromNumbers)));

        // Members are found by their place in the array. Place 1 belongs to no member and is
        // skipped; the data end before place 5, so Sixth keeps its 5.
        var shorter = Library.Deserialize<Numbered>(Library.Serialize(new object[] { 1, "skipped", "three" }), options);
        Assert.Equal((1, "three", 5), (shorter.First, shorter.Third, shorter.Sixth));

        // Here place 5 does exist and gives Sixth its 6, while the two elements after it are read
        // past.
        var longer = Library.Deserialize<Numbered>(Library.Serialize(new object?[] { 1, null, "t", null, null, 6, "more", 8 }), options);
        Assert.Equal((1, "t", 6), (longer.First, longer.Third, longer.Sixth));

        // With one element, A takes the 4, B falls back to 0 and Last keeps the 9 that the type
        // itself provides.
        var built = Library.Deserialize<BuiltFromNumbers>(Library.Serialize(new object[] { 4 }), options);
        Assert.Equal((4, 0), (built.A, built.B));
        Assert.Equal([9], built.Last);
    }

    [Fact]
    public void Missing_structures_and_endless_depth_are_refused()
    {
        var options = Options(Compile(typeof(Point), typeof(Named)));
        // The byte 0xC0 is nil, which a struct cannot represent. The library wraps the formatter's
        // exception, hence the look at the inner one.
        var missing = Assert.Throws<MessagePackSerializationException>(() => Library.Deserialize<Point>(new byte[] { 0xC0 }, options));
        Assert.Equal("typecode is null, struct not supported", missing.InnerException!.Message);

        // One level is a map with a single entry (0x81) whose key is a string of four bytes
        // (0xA4), Next. Its value is the following level, and a nil closes the last of the 600.
        byte[] level = [0x81, 0xA4, .. "Next"u8];
        byte[] deep = [.. Enumerable.Repeat(level, 600).SelectMany(b => b), 0xC0];
        // This setting limits how deep objects may nest, so the compiled formatter has to count
        // its depth and give up with an exception before the stack runs out.
        var careful = options.WithSecurity(MessagePackSecurity.UntrustedData);
        Assert.Throws<MessagePackSerializationException>(() => Library.Deserialize<Named>(deep, careful));
    }

    [Fact]
    public void Objects_hear_when_they_are_written_and_read()
    {
        var options = Options(Compile(typeof(Watcher)));
        var watcher = new Watcher { Value = 1 };
        // The round trip involves two objects: the one written hears of the writing, and the new
        // one of the reading.
        var read = Library.Deserialize<Watcher>(Library.Serialize(watcher, options), options);
        Assert.Equal("written", watcher.Heard);
        Assert.Equal("read", read.Heard);
    }

    [Fact]
    public void The_same_types_give_the_same_module()
    {
        Type[] types = [typeof(Named), typeof(MessagePackSerializerTestsDataContract), typeof(Point)];
        string first = Path.Combine(folder, "Same.dll");
        // The same file name in another folder: a path or a random identifier that found its way
        // into the module or its symbols would make the bytes differ.
        string second = Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "again")).FullName, "Same.dll");
        foreach (string file in (string[])[first, second])
            AotMessagePackCompiler.CreateAssembly("Same.dll", new Version(1, 2), types, file, true);
        Assert.Equal(File.ReadAllBytes(first), File.ReadAllBytes(second));
        Assert.Equal(File.ReadAllBytes(Path.ChangeExtension(first, "pdb")), File.ReadAllBytes(Path.ChangeExtension(second, "pdb")));
    }

    [Fact]
    public void The_module_holds_formatters_then_helpers_and_resolvers()
    {
        // The test class is passed in as well but gets no formatter, as the expected names show.
        var module = Compile(typeof(MessagePackSerializerTestsDataContract), typeof(FormatterCompilerTests), typeof(SerializableType));
        string name = module.GetName().Name!;
        Assert.Equal(
            [
                AotFormatterCompiler.ToFormatterTypeName(typeof(MessagePackSerializerTestsDataContract)),
                AotFormatterCompiler.ToFormatterTypeName(typeof(SerializableType)),
                "AotResolverGetFormatterHelper",
                "AotResolver",
                "AotGenericResolverGetFormatterHelper",
                "AotGenericResolver",
            ],
            module.GetTypes().Where(t => !t.IsNested).Select(t => t.FullName![(name.Length + 1)..])
        );
        // Numbers in the lookup follow the order in which the types were passed.
        Assert.Equal([typeof(MessagePackSerializerTestsDataContract), typeof(SerializableType)], Lookup(module, "AotResolver"));
        // No collection was passed in, so these types were found by way of the ones that were.
        Assert.Equal(
            [typeof(IDictionary<int, float>), typeof(float[]), typeof(int[]), typeof(List<string>)],
            Lookup(module, "AotGenericResolver")
        );
        var resolver = Resolver(module, "AotResolver");
        Assert.Same(resolver.GetFormatter<SerializableType>(), resolver.GetFormatter<SerializableType>());
        Assert.Null(resolver.GetFormatter<int>());
        var generic = Resolver(module, "AotGenericResolver");
        Assert.IsType<ArrayFormatter<float>>(generic.GetFormatter<float[]>());
        // The match is by exact type: IDictionary of int and float is known, but the Dictionary
        // that implements it is not.
        Assert.Null(generic.GetFormatter<Dictionary<int, float>>());
    }

    /// <summary>
    /// An empty list is valid input: both resolvers still exist, and answer null.
    /// </summary>
    [Fact]
    public void No_types_give_a_module_without_answers() =>
        Assert.All(["AotResolver", "AotGenericResolver"], name => Assert.Null(Resolver(Compile(), name).GetFormatter<string>()));

    /// <summary>
    /// The number must be the same in every process, which string.GetHashCode does not offer, as
    /// .NET seeds it anew each time.
    /// </summary>
    [Fact]
    public void Formatters_keep_their_names() =>
        Assert.Equal("PointFormatter2510246424", AotFormatterCompiler.ToFormatterTypeName(typeof(Demo.Point)));

    /// <summary>
    /// Static because loaded modules outlive the test instance, and the default context does not
    /// take two assemblies of one name. Tests of one class run in turn, so a plain increment is
    /// enough.
    /// </summary>
    static int made;

    Assembly Compile(params Type[] types)
    {
        string file = Path.Combine(folder, $"Compiled{++made}.dll");
        AotMessagePackCompiler.CreateAssembly(Path.GetFileName(file), new Version(1, 0), types, file, false);
        // Loaded from a copy in memory, so the file is not kept open and Dispose can delete the
        // folder.
        return AssemblyLoadContext.Default.LoadFromStream(new MemoryStream(File.ReadAllBytes(file)));
    }

    /// <summary>
    /// Types in a module carry its name as their namespace. A wrong name throws here and does not
    /// come back as null.
    /// </summary>
    static IFormatterResolver Resolver(Assembly module, string name) =>
        (IFormatterResolver)module.GetType($"{module.GetName().Name}.{name}", true)!.GetField("Instance")!.GetValue(null)!;

    /// <summary>
    /// The compiled resolver has to come first, or the library could answer for the samples itself.
    /// The standard one serves what the module does not know, such as int.
    /// </summary>
    static MessagePackSerializerOptions Options(Assembly module) =>
        MessagePackSerializerOptions.Standard.WithResolver(
            CompositeResolver.Create(Resolver(module, "AotResolver"), StandardResolver.Instance)
        );

    /// <summary>
    /// Reads the helper's private table from type to number and returns the types by rising number,
    /// so that the order can be compared too.
    /// </summary>
    static IEnumerable<Type> Lookup(Assembly module, string name)
    {
        var helper = module.GetType($"{module.GetName().Name}.{name}GetFormatterHelper", true)!;
        var lookup = (Dictionary<Type, int>)helper.GetField("lookup", BindingFlags.NonPublic | BindingFlags.Static)!.GetValue(null)!;
        return lookup.OrderBy(entry => entry.Value).Select(entry => entry.Key);
    }
}
