/*
 * Forms a tree of keys cut into chunks of up to eight bytes, and emits the IL that searches it.
 * Add grows the tree and keeps the children of a node sorted. EmitSearchNext then walks it and
 * emits, for each level, a read of the next chunk, a binary split of the candidates and plain
 * comparisons. Both actions must emit code that leaves the search, by a jump or a return, because
 * nothing emitted here jumps past what follows them.
 */
using System.Reflection.Emit;
using MessagePack.Internal;

namespace Corvel.FormatterCompiler;

/// <summary>A place in the tree of keys: the eight bytes that lead to it, the member whose key ends here, and what follows.</summary>
public sealed class AutomataNode(ulong key)
{
    /// <summary>
    /// Marks a node where no key ends, so it cannot serve as the value of a key.
    /// </summary>
    const int None = -1;
    /// <summary>
    /// The two arrays run in parallel. Only the first count places are in use, sorted by key
    /// without sign.
    /// </summary>
    AutomataNode[] nexts = [];
    ulong[] nextKeys = [];
    int count;

    public ulong Key { get; } = key;
    public int Value { get; private set; } = None;
    public string? OriginalKey { get; private set; }
    public bool HasChildren => count > 0;

    /// <summary>
    /// Returns the child for this chunk and makes it if there is none, so keys with the same
    /// beginning share nodes.
    /// </summary>
    public AutomataNode Add(ulong chunk)
    {
        int place = Array.BinarySearch(nextKeys, 0, count, chunk);
        if (place >= 0)
            return nexts[place];
        if (count == nextKeys.Length)
        {
            // Room grows from 0 to 4, 8, 16.
            int size = Math.Max(4, count * 2);
            Array.Resize(ref nexts, size);
            Array.Resize(ref nextKeys, size);
        }
        var next = new AutomataNode(chunk);
        nexts[count] = next;
        nextKeys[count] = chunk;
        count++;
        // Sorts the keys and moves the nodes along with them. Both the binary search above and the
        // split in EmitSearch need this order.
        Array.Sort(nextKeys, nexts, 0, count);
        return next;
    }

    /// <summary>
    /// A node can end one key and lead on to another: "Position" fills one chunk, and "PositionX"
    /// goes on below it. An existing node keeps its children and takes the new value.
    /// </summary>
    public AutomataNode Add(ulong chunk, int value, string originalKey)
    {
        var next = Add(chunk);
        next.Value = value;
        next.OriginalKey = originalKey;
        return next;
    }

    /// <summary>Emits the search for the rest of a key below this node. Each way through it ends in one of the two actions.</summary>
    public void EmitSearchNext(ILGenerator il, LocalBuilder rest, LocalBuilder chunk, Action<string, int> onFound, Action onNotFound)
    {
        // GetKey takes the span by reference and moves it past the bytes it has read, so rest then
        // holds what follows the chunk.
        il.Emit(OpCodes.Ldloca, rest);
        il.Emit(OpCodes.Call, AutomataKeyGen.GetKeyMethod);
        il.Emit(OpCodes.Stloc, chunk);
        EmitSearch(il, nexts.AsSpan(0, count), rest, chunk, onFound, onNotFound);
    }

    static void EmitSearch(
        ILGenerator il,
        ReadOnlySpan<AutomataNode> candidates,
        LocalBuilder rest,
        LocalBuilder chunk,
        Action<string, int> onFound,
        Action onNotFound
    )
    {
        // Up to three candidates are compared one after the other. None at all leads straight to
        // "not found".
        if (candidates.Length < 4)
        {
            EmitComparisons(il, candidates, rest, chunk, onFound, onNotFound);
            return;
        }
        // Five candidates give half = 2: chunks below the third key go to the first two, the
        // others to the last three.
        int half = candidates.Length / 2;
        var upper = il.DefineLabel();
        il.Emit(OpCodes.Ldloc, chunk);
        il.EmitNumber(candidates[half].Key);
        // Compares without sign, as the keys are sorted. A signed jump would misplace chunks whose
        // top bit is set.
        il.Emit(OpCodes.Bge_Un, upper);
        EmitSearch(il, candidates[..half], rest, chunk, onFound, onNotFound);
        il.MarkLabel(upper);
        EmitSearch(il, candidates[half..], rest, chunk, onFound, onNotFound);
    }

    static void EmitComparisons(
        ILGenerator il,
        ReadOnlySpan<AutomataNode> candidates,
        LocalBuilder rest,
        LocalBuilder chunk,
        Action<string, int> onFound,
        Action onNotFound
    )
    {
        // A candidate may be in both lists, once as an end and once as a way.
        AutomataNode[] ends = [.. candidates.ToArray().Where(c => c.Value != None)];
        AutomataNode[] ways = [.. candidates.ToArray().Where(c => c.HasChildren)];
        var notFound = il.DefineLabel();
        var goOn = il.DefineLabel();

        // The length left decides: 0 means that the key ended with this chunk, so only ends can
        // match; otherwise only ways can.
        il.Emit(OpCodes.Ldloca, rest);
        il.Emit(OpCodes.Call, typeof(ReadOnlySpan<byte>).GetProperty(nameof(ReadOnlySpan<>.Length))!.GetMethod!);
        if (ways.Length > 0 && ends.Length == 0)
            il.Emit(OpCodes.Brfalse, notFound);
        else
            il.Emit(OpCodes.Brtrue, goOn);

        foreach (var end in ends)
            EmitWhenEqual(il, chunk, end.Key, () => onFound(end.OriginalKey!, end.Value));
        // Keeps a finished key that matched no end from running on into the ways. The action is
        // thus called several times for one search and must allow that.
        if (ends.Length > 0)
            onNotFound();

        il.MarkLabel(goOn);
        foreach (var way in ways)
            EmitWhenEqual(il, chunk, way.Key, () => way.EmitSearchNext(il, rest, chunk, onFound, onNotFound));

        il.MarkLabel(notFound);
        onNotFound();
    }

    /// <summary>
    /// The code of the action runs only when the chunk equals the key; otherwise control goes on
    /// behind it to the next comparison.
    /// </summary>
    static void EmitWhenEqual(ILGenerator il, LocalBuilder chunk, ulong key, Action then)
    {
        var other = il.DefineLabel();
        il.Emit(OpCodes.Ldloc, chunk);
        il.EmitNumber(key);
        il.Emit(OpCodes.Bne_Un, other);
        then();
        il.MarkLabel(other);
    }
}
