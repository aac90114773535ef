namespace Corvel.Engine;

static class DrawOrder
{
    [Flags] public enum News : byte { None, Moved = 1, Looks = 2 }
    public static void Report(int slot, News what) { }
}
