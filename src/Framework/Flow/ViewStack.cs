/*
 * Treats the end of a list as the top of a stack of views. Pop and Peek give null when it is
 * empty, and IndexOf gives the lowest match or -1.
 */
namespace Corvel.Flow;

public sealed class ViewStack : List<View>
{
    public void Push(View view) => Add(view);

    public View? Pop()
    {
        if (Count == 0)
            return null;
        var top = this[^1];
        RemoveAt(Count - 1);
        return top;
    }

    public View? Peek() => Count == 0 ? null : this[^1];

    public int IndexOf(string? viewKey) => FindIndex(v => v.Key == viewKey);
}
