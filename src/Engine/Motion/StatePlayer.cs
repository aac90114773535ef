namespace Corvel.Engine;

public sealed class StatePlayer : Component { internal static void AdvanceAll() { } }
