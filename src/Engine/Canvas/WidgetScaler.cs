namespace Corvel.Engine;

/// <summary>Gives the canvas beside it the same size on every screen: its shorter side is the shorter side of the reference.</summary>
public sealed class WidgetScaler : Component
{
    public Vector2 Reference = new(1920, 1080);

    internal float ScaleFor(Vector2 screen)
    {
        float shorter = MathF.Min(Reference.X, Reference.Y);
        return shorter > 0 ? MathF.Min(screen.X, screen.Y) / shorter : 1;
    }
}
