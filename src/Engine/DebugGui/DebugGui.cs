namespace Corvel.Engine;

public static class DebugGui { internal static void Draw() { } }
