using System.Reflection;

namespace Corvel.Extensions;

public static class ListExtensions
{
    /// <summary>The list's own storage; writing into it changes the list.</summary>
    public static T[]? GetBackingArray<T>(this List<T> self)
    {
        ArgumentNullException.ThrowIfNull(self);
        return typeof(List<T>).GetField("_items", BindingFlags.Instance | BindingFlags.NonPublic)?.GetValue(self) as T[];
    }
}
