namespace Corvel.Engine;

public static class Inputs { internal static void Advance() { } public static void CancelAll() { } }
