namespace Corvel.QZB;

/// <summary>Batter in many cups at once: it spreads from the middle of each.</summary>
public class MuffinCupsContent : BowlContent
{
    [Authored]
    List<MixtureLayer> _batter = [];

    public override float? LandingHeight => Transform.Position.Y;

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        float size = MathF.Max(liquidRatio, solidRatio);
        foreach (var cup in _batter)
        {
            cup.Transform.LocalScale = new Vector3(size, size, 1);
            if (cup.Painter is { } painter)
                painter.Enabled = size > 0;
            cup.Tint = averageTint;
        }
    }
}
