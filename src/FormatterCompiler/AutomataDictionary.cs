using System.Reflection.Emit;
using System.Text;
using MessagePack.Internal;

namespace Corvel.FormatterCompiler;

/// <summary>Finds the member of a key eight bytes at a time. It exists only while a formatter is made: what remains are comparisons.</summary>
public sealed class AutomataDictionary
{
    readonly AutomataNode root = new(0);

    /// <summary>The later of two equal keys wins; an empty one is never found.</summary>
    public void Add(string key, int value)
    {
        ReadOnlySpan<byte> rest = Encoding.UTF8.GetBytes(key);
        var node = root;
        while (rest.Length > 0)
        {
            ulong chunk = AutomataKeyGen.GetKey(ref rest);
            node = rest.Length > 0 ? node.Add(chunk) : node.Add(chunk, value, key);
        }
    }

    public void EmitSearchNext(ILGenerator il, LocalBuilder rest, LocalBuilder chunk, Action<string, int> onFound, Action onNotFound) =>
        root.EmitSearchNext(il, rest, chunk, onFound, onNotFound);
}
