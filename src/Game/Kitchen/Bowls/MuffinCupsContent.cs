/*
 * Turns the fill ratio into a number of filled cups, scales each cup's batter by it, and gives the
 * stream the place of the cup now being filled.
 */
namespace Corvel.QZB;

/// <summary>Batter in many cups, one after the other: it spreads from the middle of each.</summary>
public class MuffinCupsContent : BowlContent
{
    [Authored]
    List<MixtureLayer> _batter = [];

    float _filledCups;

    /// <summary>
    /// The clamp keeps a full tray, where the count equals the number of cups, on the last cup.
    /// </summary>
    public override Vector3? UnderStream =>
        _batter.Count == 0 ? null : _batter[Math.Clamp((int)_filledCups, 0, _batter.Count - 1)].Transform.Position;

    public override float? LandingHeight => UnderStream?.Y;

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        _filledCups = MathF.Max(liquidRatio, solidRatio) * _batter.Count;
        for (int i = 0; i < _batter.Count; i++)
        {
            var cup = _batter[i];
            // With 6 cups and a ratio of 0.4, 2.4 are filled: two at size 1, the third at 0.4, the
            // rest hidden.
            float size = Numbers.Clamp01(_filledCups - i);
            cup.Transform.LocalScale = new Vector3(size, size, 1);
            cup.Painter?.Enabled = size > 0;
            cup.Tint = averageTint;
        }
    }
}
