/*
 * Throws ArgumentNullException under the caller's parameter name when x == null.
 */
namespace Corvel.Extensions;

static class Need
{
    public static void Alive(EngineObject? x, string name)
    {
        if (x == null)
            throw new ArgumentNullException(name);
    }
}
