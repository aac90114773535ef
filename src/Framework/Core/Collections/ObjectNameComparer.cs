/*
 * Sorts engine objects by name under the given StringComparison, with nulls first and equal names
 * tied.
 */
namespace Corvel.Collections;

public class ObjectNameComparer(StringComparison comparison) : IComparer<EngineObject>
{
    readonly StringComparison _comparison = comparison;

    public int Compare(EngineObject? x, EngineObject? y) =>
        x == y ? 0
        : x == null ? -1
        : y == null ? 1
        : string.Compare(x.Name, y.Name, _comparison);
}
