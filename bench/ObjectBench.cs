/*
 * Writes and reads two sample objects with MessagePack, once with formatters compiled ahead into
 * an assembly and once with the library's own. Compare first demands equal bytes from both, then
 * Best times the two sides in turn. CompiledFirst compiles and loads that assembly at its first
 * use and falls back on the library for other types. The exit code is 0 only if the compiled side
 * is no slower than the library, within Noise, for both samples and both directions.
 */
using System.Diagnostics;
using System.Runtime.Loader;
using System.Runtime.Serialization;
using Corvel.FormatterCompiler;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;

/// <summary>Compiled formatters against those that the library makes itself while the program runs, for the same classes.</summary>
public static class ObjectBench
{
    const int Rounds = 1000;
    const int Objects = 200;
    const double Noise = 1.05; // two runs of the same code differ by this much

    public static int Run()
    {
        var compiled = Options(new CompiledFirst());
        var library = Options(StandardResolver.Instance);
        // Recipe is written by member names and Place by numbers, which take different paths
        // through a formatter. The second comparison runs even if the first has failed.
        bool good = Compare("named members", Recipe.Sample(), library, compiled);
        good &= Compare("numbered members", Place.Sample(), library, compiled);
        return good ? 0 : 1;
    }

    static MessagePackSerializerOptions Options(IFormatterResolver resolver) =>
        MessagePackSerializerOptions.Standard.WithResolver(resolver);

    static bool Compare<T>(string what, T sample, MessagePackSerializerOptions library, MessagePackSerializerOptions compiled)
    {
        // The library's bytes are the measure, and both readers get them later. These two calls
        // also make each side build its formatters before any timing starts.
        byte[] bytes = MessagePackSerializer.Serialize(sample, library);
        if (!bytes.AsSpan().SequenceEqual(MessagePackSerializer.Serialize(sample, compiled)))
            throw new InvalidOperationException($"{what}: the bytes differ.");
        var write = Best(Write(sample, library), Write(sample, compiled));
        var read = Best(Read<T>(bytes, library), Read<T>(bytes, compiled));
        Console.WriteLine($"{what}, written: {write.Compiled:0} ns, by the library {write.Library:0} ns");
        Console.WriteLine($"{what}, read: {read.Compiled:0} ns, by the library {read.Library:0} ns");
        // Writing and reading must each pass: against 100 ns of the library, 104 ns are good and
        // 106 ns are not.
        return write.Compiled <= write.Library * Noise && read.Compiled <= read.Library * Noise;
    }

    static Action Write<T>(T sample, MessagePackSerializerOptions options)
    {
        // 65,536 bytes are set aside once and only rewound for each call, so that growing the
        // buffer does not enter the time.
        var buffer = new System.Buffers.ArrayBufferWriter<byte>(1 << 16);
        return () =>
        {
            buffer.ResetWrittenCount();
            MessagePackSerializer.Serialize(buffer, sample, options);
        };
    }

    /// <summary>
    /// Each call builds a new object, so the time includes its allocation.
    /// </summary>
    static Action Read<T>(byte[] bytes, MessagePackSerializerOptions options) => () => MessagePackSerializer.Deserialize<T>(bytes, options);

    /// <summary>Nanoseconds of the best round each; they take turns, so that both meet the same machine.</summary>
    static (double Library, double Compiled) Best(Action library, Action compiled)
    {
        double bestLibrary = double.MaxValue;
        double bestCompiled = double.MaxValue;
        // Each side gets 1000 rounds of 200 calls. The minimum leaves out rounds that were
        // disturbed by collections, other programs or code not yet optimized.
        for (int round = 0; round < Rounds; round++)
        {
            bestLibrary = Math.Min(bestLibrary, Time(library));
            bestCompiled = Math.Min(bestCompiled, Time(compiled));
        }
        return (bestLibrary, bestCompiled);
    }

    /// <summary>
    /// Mean nanoseconds of one call. A single call is too short for the clock, so 200 share one
    /// reading.
    /// </summary>
    static double Time(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Objects; i++)
            action();
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds / Objects;
    }

    /// <summary>What the game does: compiled formatters first, the library's for the rest, one look-up for each type.</summary>
    sealed class CompiledFirst : IFormatterResolver
    {
        /// <summary>
        /// Set once for the whole program, so compiling happens a single time, and before Compare
        /// starts its clock.
        /// </summary>
        static readonly IFormatterResolver compiled = Compile();

        public IMessagePackFormatter<T>? GetFormatter<T>() => Cache<T>.Formatter;

        static IFormatterResolver Compile()
        {
            string folder = Directory.CreateTempSubdirectory("objects").FullName;
            string file = Path.Combine(folder, "Bench.Formatters.dll");
            // Ingredient stands beside Recipe because Recipe holds a list of them. A type added to
            // the comparison belongs in this list too, or the library would be measured against
            // itself.
            AotMessagePackCompiler.CreateAssembly(
                Path.GetFileName(file),
                new Version(1, 0),
                [typeof(Recipe), typeof(Ingredient), typeof(Place)],
                file,
                false
            );
            // Loading from memory leaves the file free, so that the folder can be deleted right
            // after.
            var module = AssemblyLoadContext.Default.LoadFromStream(new MemoryStream(File.ReadAllBytes(file)));
            Directory.Delete(folder, true);
            // The resolver's type exists only in the assembly just made, so it is found by name; a
            // missing type throws here. Its name begins with the assembly's name, so the two
            // change together.
            return (IFormatterResolver)module.GetType("Bench.Formatters.AotResolver", true)!.GetField("Instance")!.GetValue(null)!;
        }

        /// <summary>
        /// The runtime keeps a separate copy of this class for each T. Its field is filled at the
        /// first request for that type, and later requests only read it.
        /// </summary>
        static class Cache<T>
        {
            /// <summary>
            /// The compiled resolver answers null for a type it does not know, and then the library
            /// is asked.
            /// </summary>
            public static readonly IMessagePackFormatter<T>? Formatter = compiled.GetFormatter<T>()
                ?? StandardResolver.Instance.GetFormatter<T>();
        }
    }

    /// <summary>
    /// Members without an order are written as a map with their names as keys, so renaming a
    /// property changes the bytes.
    /// </summary>
    [DataContract]
    public sealed class Recipe
    {
        [DataMember]
        public string? Name { get; set; }

        [DataMember]
        public string? NameOfPicture { get; set; }

        [DataMember]
        public int TimesCooked { get; set; }

        [DataMember]
        public float BestTime { get; set; }

        [DataMember]
        public bool IsUnlocked { get; set; }

        [DataMember]
        public DateTime LastCooked { get; set; }

        [DataMember]
        public List<Ingredient> Ingredients { get; set; } = [];

        /// <summary>
        /// Amounts from 0 to 19 take one byte each, while the colour is above 65,535 and takes
        /// five, so short and long numbers both occur.
        /// </summary>
        public static Recipe Sample() =>
            new()
            {
                Name = "Cupcake",
                NameOfPicture = "Cupcake/Card",
                TimesCooked = 12,
                BestTime = 61.5f,
                IsUnlocked = true,
                LastCooked = new DateTime(2026, 1, 2, 3, 4, 5, DateTimeKind.Utc),
                Ingredients =
                [
                    .. Enumerable
                        .Range(0, 20)
                        .Select(i => new Ingredient
                        {
                            Name = "Ingredient" + i,
                            Amount = i,
                            Colour = 0xFFEEDDu,
                        }),
                ],
            };
    }

    [DataContract]
    public sealed class Ingredient
    {
        [DataMember]
        public string? Name { get; set; }

        [DataMember]
        public int Amount { get; set; }

        [DataMember]
        public uint Colour { get; set; }
    }

    /// <summary>
    /// Numbered keys make an array: a value is known by its position and no names are written.
    /// </summary>
    [MessagePackObject]
    public sealed class Place
    {
        [Key(0)]
        public int Id { get; set; }

        [Key(1)]
        public float X { get; set; }

        [Key(2)]
        public float Y { get; set; }

        [Key(3)]
        public double Seconds { get; set; }

        /// <summary>
        /// Key 4 is left out, so the array has six slots with nil in the fifth. Both sides must
        /// write that gap alike.
        /// </summary>
        [Key(5)]
        public List<Place>? Next { get; set; }

        /// <summary>
        /// The root has Id 1 and thirty children with Ids 2 to 31. Their Next stays null, which
        /// ends the nesting at the second level.
        /// </summary>
        public static Place Sample() =>
            new()
            {
                Id = 1,
                Next =
                [
                    .. Enumerable
                        .Range(2, 30)
                        .Select(i => new Place
                        {
                            Id = i,
                            X = i,
                            Y = -i,
                        }),
                ],
            };
    }
}
