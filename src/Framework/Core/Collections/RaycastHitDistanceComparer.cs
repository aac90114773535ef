/*
 * Sorts hits by their Distance, smallest first, with equal distances tied.
 */
namespace Corvel.Collections;

public class RaycastHitDistanceComparer : IComparer<Hit>
{
    public int Compare(Hit x, Hit y) => x.Distance.CompareTo(y.Distance);
}
