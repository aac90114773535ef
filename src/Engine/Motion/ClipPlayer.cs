namespace Corvel.Engine;

public sealed class ClipPlayer : Component { internal static void AdvanceAll() { } }
