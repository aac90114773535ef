/*
 * Answers that this is no development build, and declares an empty component.
 */
namespace Corvel.Debugging;

public static class BuildInfo
{
    public static bool IsDevelopmentBuild => false;
}

public sealed class FPSDisplay : Component;
