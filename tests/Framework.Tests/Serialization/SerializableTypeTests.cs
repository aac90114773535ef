/*
 * Checks the conversion between a Type and its storable pair of type name and assembly name, and
 * how two such pairs compare. A known type must survive the way there and back, while a name that
 * cannot or may not be resolved has to become null without an exception.
 */
using Corvel.Serialization;

namespace Corvel.Framework.Tests.Serialization;

public class SerializableTypeTests
{
    [Theory]
    [InlineData(typeof(Vector2))]
    [InlineData(typeof(string[]))]
    [InlineData(typeof(Dictionary<string, List<Vector2>>))]
    public void A_known_type_comes_back(Type type)
    {
        // The assignment converts implicitly, and the cast below looks the type up again from the
        // two names. An array and a nested generic are included because their parts have to be
        // resolved as well.
        SerializableType reference = type;
        Assert.Equal($"{type.FullName}, {type.Assembly.FullName}", reference.ToString());
        Assert.Equal(type, (Type?)reference);
    }

    /// <summary>
    /// Several rows name things that do exist. FileInfo is a real type but not a registered one,
    /// and it must not slip in as the argument of a permitted List either. The last bracketed rows
    /// make the runtime itself object: a broken name, an array with more dimensions than it
    /// supports and a Nullable of a class.
    /// </summary>
    [Theory]
    [InlineData(null, "System.Private.CoreLib")]
    [InlineData("", "System.Private.CoreLib")]
    [InlineData("System.String", null)]
    [InlineData("System.String", "")]
    [InlineData("System.Nothing", "System.Private.CoreLib")]
    [InlineData("System.IO.FileInfo", "System.Private.CoreLib")]
    [InlineData("System.String", "Nowhere")]
    [InlineData("System.String[[[", "System.Private.CoreLib")]
    [InlineData("System.String[,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,]", "System.Private.CoreLib")]
    [InlineData("System.Nullable`1[[System.String, System.Private.CoreLib]]", "System.Private.CoreLib")]
    [InlineData("System.Collections.Generic.List`1[[System.IO.FileInfo, System.Private.CoreLib]]", "System.Private.CoreLib")]
    public void Everything_else_leads_to_none(string? type, string? assembly) =>
        Assert.Null((Type?)new SerializableType { TypeName = type, AssemblyName = assembly });

    /// <summary>
    /// Null and the empty string count as different, although neither leads to a type.
    /// </summary>
    [Theory]
    [InlineData("A", "B", "a", "b", true)]
    [InlineData("A", "B", "A", "C", false)]
    [InlineData("A", null, "A", null, true)]
    [InlineData("A", null, "A", "", false)]
    public void Letter_case_does_not_matter(string? type, string? assembly, string? otherType, string? otherAssembly, bool equal)
    {
        var a = new SerializableType { TypeName = type, AssemblyName = assembly };
        var b = new SerializableType { TypeName = otherType, AssemblyName = otherAssembly };
        Assert.Equal(equal, a == b);
        Assert.Equal(equal, a.Equals((object)b));
        Assert.Equal(equal, !(a != b));
        // Equal pairs need equal hash codes, so the hash has to ignore letter case just as the
        // comparison does; otherwise dictionaries would miss entries.
        if (equal)
            Assert.Equal(a.GetHashCode(), b.GetHashCode());
        Assert.False(a == null);
        Assert.False(a.Equals(null));
        // Null is simply unequal, but an object of another type throws, so these pairs should not
        // be mixed with other types in a collection of objects.
        Assert.Throws<InvalidCastException>(() => a.Equals("text"));
    }
}
