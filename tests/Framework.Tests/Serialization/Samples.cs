/*
 * Supplies small types for serialization, each with a different shape of contract: named keys,
 * numbered keys with gaps, private members, constructors, callbacks and a formatter of its own.
 * The attributes decide what is stored, so names, key numbers and default values are part of what
 * each type is there to exercise. Nothing here calls the serializer itself.
 */
using System.Runtime.Serialization;
using MessagePack;
using MessagePack.Formatters;

#pragma warning disable MsgPack // the rules for the library's own source generator

namespace Corvel.Framework.Tests.Serialization
{
    [DataContract]
    public class Named
    {
        [DataMember]
        public string? Title { get; set; }

        [DataMember]
        public string? TitleOfAuthor { get; set; }

        /// <summary>
        /// Its eight letters are also the start of TitleOfAuthor, so a reader has to compare whole
        /// keys and not just their beginning. It is a field, while the other members are
        /// properties.
        /// </summary>
        [DataMember]
        public uint TitleOfA;

        [DataMember(Name = "number")]
        public long Id { get; set; }

        [DataMember]
        public sbyte Small { get; set; }

        [DataMember]
        public char Letter { get; set; }

        [DataMember]
        public byte[]? Bytes { get; set; }

        [DataMember]
        public List<string>? Tags { get; set; }

        [DataMember]
        public Named? Next { get; set; }

        /// <summary>
        /// A data contract stores marked members only, so this one keeps its initial value after
        /// reading.
        /// </summary>
        public string NotData { get; set; } = "";
    }

    /// <summary>
    /// Number keys are positions in an array. The highest is 5, so six slots are written, and 1, 3
    /// and 4 hold nil.
    /// </summary>
    [MessagePackObject]
    public class Numbered
    {
        [Key(0)]
        public int First { get; set; }

        [Key(2)]
        public string? Third { get; set; }

        [Key(5)]
        public int Sixth { get; set; } = 5;
    }

    [MessagePackObject]
    public struct Point(int x, int y)
    {
        [Key("x")]
        public int X { get; set; } = x;

        [Key("y")]
        public int Y { get; set; } = y;
    }

    /// <summary>Everything about it is private.</summary>
    [DataContract]
    public class Hidden
    {
        /// <summary>
        /// Both members and the constructor without parameters are private, so a formatter needs
        /// access to non-public members. ToString is the only public way to see what was read.
        /// </summary>
        [DataMember]
        int number;

        [DataMember]
        string? Text { get; set; }

        Hidden() { }

        public Hidden(int number, string text)
        {
            this.number = number;
            Text = text;
        }

        public override string ToString() => $"{number} {Text}";
    }

    [MessagePackObject]
    public class Built
    {
        /// <summary>
        /// Id and Name have no setter and can only arrive through this constructor, whose
        /// parameters are matched to the members by name. Later and Initial are not among them and
        /// have to be set separately.
        /// </summary>
        [SerializationConstructor]
        public Built(int id, string name)
        {
            Id = id;
            Name = name;
        }

        [Key("id")]
        public int Id { get; }

        [Key("name")]
        public string Name { get; }

        [Key("later")]
        public double Later { get; set; } = 1;

        [Key("initial")]
        public string? Initial { get; init; }
    }

    /// <summary>
    /// Here the constructor parameters are matched by position, a to key 0 and b to key 1. Key 2 is
    /// a gap, and Last starts as [9], which tells an untouched default from a value that was read.
    /// </summary>
    [MessagePackObject]
    public class BuiltFromNumbers(int a, int b)
    {
        [Key(0)]
        public int A { get; } = a;

        [Key(1)]
        public int B { get; } = b;

        [Key(3)]
        public List<int> Last { get; set; } = [9];
    }

    [DataContract]
    public class Empty;

    [MessagePackObject]
    public class OwnFormatter
    {
        [Key(0)]
        [MessagePackFormatter(typeof(NativeDateTimeFormatter))]
        public DateTime When { get; set; }
    }

    [MessagePackObject]
    public class Watcher : IMessagePackSerializationCallbackReceiver
    {
        [Key(0)]
        public int Value { get; set; }

        /// <summary>
        /// With explicit keys, the library demands a key or this mark on a public member. Since it
        /// is not stored, "read" can only come from the callback, and writing changes the written
        /// object itself.
        /// </summary>
        [IgnoreMember]
        public string Heard { get; private set; } = "";

        public void OnBeforeSerialize() => Heard = "written";

        public void OnAfterDeserialize() => Heard = "read";
    }

    /// <summary>
    /// The key lengths run from 1 to 12, and the first three keys share their first eight letters.
    /// A lookup that takes keys in blocks of eight bytes has to tell these apart by what follows.
    /// </summary>
    [DataContract]
    public class ManyKeys
    {
        [DataMember]
        public int Abcdefgh { get; set; }

        [DataMember]
        public int Abcdefghi { get; set; }

        [DataMember]
        public int Abcdefghijkl { get; set; }

        [DataMember]
        public int B { get; set; }

        [DataMember]
        public int Cc { get; set; }

        [DataMember]
        public int Dddddddddd { get; set; }

        [DataMember]
        public int Eee { get; set; }

        [DataMember]
        public int Ffffffff { get; set; }
    }
}

namespace Demo
{
    /// <summary>
    /// Shares its short name with the struct in the namespace above, so anything named after a type
    /// must include the namespace to stay unique.
    /// </summary>
    public class Point;
}
