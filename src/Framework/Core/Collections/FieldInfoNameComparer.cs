/*
 * Sorts reflected fields by name under the given StringComparison, with nulls first.
 */
using System.Reflection;

namespace Corvel.Collections;

public class FieldInfoNameComparer(StringComparison comparison) : IComparer<FieldInfo>
{
    readonly StringComparison _comparison = comparison;

    /// <summary>
    /// Two different fields with equal names compare as 0.
    /// </summary>
    public int Compare(FieldInfo? x, FieldInfo? y) =>
        x == y ? 0
        : x is null ? -1
        : y is null ? 1
        : string.Compare(x.Name, y.Name, _comparison);
}
