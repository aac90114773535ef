/*
 * Cuts the marked pixels of a picture into groups that touch by their sides, not by their corners.
 * Callers mark each pixel and then search, which uses the marks up. All groups of a search are
 * slices of one shared buffer, so the next search of the same object overwrites them.
 */
using System.Runtime.CompilerServices;

namespace Corvel.QZB;

/// <summary>Pixels that hang together. The picture has an empty margin.</summary>
public sealed class PixelGroups(int width, int count)
{
    readonly bool[] _isOpen = new bool[count];
    readonly int[] _found = new int[count];
    int _end;

    public static List<List<int>> Find(int width, int count, Func<int, bool> isMeant)
    {
        PixelGroups groups = new(width, count);
        for (int i = 0; i < count; i++)
            groups.Mark(i, isMeant(i));
        return groups.Find().ConvertAll(group => group.ToList());
    }

    /// <summary>Whether the next search is for this one.</summary>
    public void Mark(int pixel, bool isMeant) => _isOpen[pixel] = isMeant;

    /// <summary>They stay until the next search.</summary>
    public List<ArraySegment<int>> Find()
    {
        List<ArraySegment<int>> groups = [];
        _end = 0;
        // All before first is closed already, so each group begins with its lowest pixel number.
        for (int first = 0; _isOpen.AsSpan(first).IndexOf(true) is >= 0 and var way; )
        {
            first += way;
            int start = _end;
            Add(first);
            // The buffer is also the queue: _end moves on while this loop runs.
            for (int i = start; i < _end; i++)
            {
                int pixel = _found[i];
                Add(pixel - 1);
                Add(pixel + 1);
                Add(pixel - width);
                Add(pixel + width);
            }
            groups.Add(new ArraySegment<int>(_found, start, _end - start));
        }
        return groups;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Add(int pixel)
    {
        // As uint a negative number is huge, so one comparison covers both ends.
        if ((uint)pixel >= (uint)_isOpen.Length || !_isOpen[pixel])
            return;
        _isOpen[pixel] = false;
        _found[_end++] = pixel;
    }
}
