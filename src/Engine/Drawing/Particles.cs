namespace Corvel.Engine;

public sealed class Particles : Component { internal static void AdvanceAll() { } }
