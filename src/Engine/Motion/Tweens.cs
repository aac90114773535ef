namespace Corvel.Engine;

public static class Tweens { internal static void Advance() { } }
