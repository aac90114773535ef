/*
 * Declares a component that adds no behaviour to `Component`.
 */
namespace Corvel.Debugging;

public sealed class FPSDisplay : Component;
