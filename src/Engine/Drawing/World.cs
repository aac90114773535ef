namespace Corvel.Engine;

/// <summary>World-wide constants of falling things.</summary>
public static class World
{
    /// <summary>Units per second squared.</summary>
    public const float GravityY = -981;
}
