namespace Corvel.Engine;

public static class Layout { internal static void Advance() { } }
