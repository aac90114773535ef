namespace Corvel.Downloads.Debug;

static class ProgressBar
{
    const float LargestShare = 0.96875f;
    const float HeightShare = 1 / 25f;

    static readonly DebugStyle s_caption = new() { FontSize = 16, Anchor = TextAnchor.MiddleCenter };

    public static float HeightIn(float screenHeight) => screenHeight * HeightShare;

    public static void Draw(Area row, float ratio, string text, float screenWidth)
    {
        DebugGui.Fill(row, Color.Black);
        float width = MathF.Min(row.Width, screenWidth * LargestShare) * Numbers.Clamp01(ratio);
        DebugGui.Fill(new Area(row.X, row.Y, width, row.Height), Color.Blue);
        DebugGui.Label(row, text, s_caption);
    }
}
