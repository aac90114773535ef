/*
 * Guards CopyTo in the asset collections: the target must exist and hold count elements from
 * arrayIndex on.
 */
namespace Corvel.Collections.Assets;

static class Checks
{
    public static void Room<T>(T[] array, int arrayIndex, int count)
    {
        ArgumentNullException.ThrowIfNull(array);
        // A negative index is refused first, so the subtraction can't overflow; length 5 from
        // index 3 leaves room for 2.
        if (arrayIndex < 0 || array.Length - arrayIndex < count)
            throw new ArgumentOutOfRangeException(nameof(arrayIndex));
    }
}
