/*
 * Sorts by a list of yes-or-no tests, where the first test that tells two items apart decides.
 */
namespace Corvel.Collections;

/// <summary>What satisfies an earlier predicate goes first; later ones break ties.</summary>
public class PredicateComparer<T> : IComparer<T>
{
    readonly List<Predicate<T>?> _criteria = [];

    public PredicateComparer() { }

    /// <summary>
    /// The predicates are copied, so later changes to the caller's list have no effect here.
    /// </summary>
    public PredicateComparer(IList<Predicate<T>?> predicates) =>
        _criteria.AddRange(predicates ?? throw new ArgumentNullException(nameof(predicates)));

    public int Compare(T? x, T? y)
    {
        // Nulls of reference types are settled here; a nullable value type skips this, so its
        // predicates can receive null.
        if (!typeof(T).IsValueType)
        {
            if (ReferenceEquals(x, y))
                return 0;
            if (x is null)
                return -1;
            if (y is null)
                return 1;
        }
        foreach (var criterion in _criteria)
        {
            if (criterion is null)
                continue;
            bool first = criterion(x!);
            bool second = criterion(y!);
            if (first && !second)
                return -1;
            if (!first && second && !criterion(x!))
                return 1;
        }
        // No test separated the two, so they tie.
        return 0;
    }
}
