using Corvel.Engine;
using Corvel.QZB;
using Corvel.UI.Scrollers;

/// <summary>
/// What is chosen anew takes the place of what was there: that leaves behind the new thing, and with all that runs out of it.
/// </summary>
sealed class Exchange
{
    const float Beside = 80;
    const int Moment = 8; // frames

    readonly List<SlicingSequence> onBoard = []; // in the order in which it came
    readonly Dictionary<Particles, (int Frames, int Drops)> leftBehind = [];

    /// <summary>The thing that does not leave whole now, and how that shows.</summary>
    public (SceneObject Thing, string Fault)? Find() =>
        FindJet() is { } source ? (source, "leaves its jet in the air")
        : FindCovering() is { } old ? (old, "is drawn over what takes its place")
        : null;

    /// <summary>The last drops may still fall when their source is on its way: they become fewer.</summary>
    SceneObject? FindJet()
    {
        SceneObject? found = null;
        foreach (var jet in SceneObject.FindAll<Particles>())
        {
            var (frames, drops) = leftBehind.GetValueOrDefault(jet);
            if (jet is { IsPaused: true } or { Count: 0 } || jet.GetInParents<RecipeItem>() is not { } source || !IsBeside(jet, source))
            {
                leftBehind.Remove(jet);
                continue;
            }
            leftBehind[jet] = (jet.Count < drops ? 0 : frames + 1, jet.Count);
            if (frames > Moment)
                found = source.Owner;
        }
        return found;
    }

    static bool IsBeside(Particles jet, RecipeItem source)
    {
        var seen = Picture.Of(source.Owner);
        float left = Camera.Main!.WorldToScreen(jet.Bounds.Min).X;
        float right = Camera.Main!.WorldToScreen(jet.Bounds.Max).X;
        return seen.IsEmpty || left < seen.Low.X - Beside || right > seen.High.X + Beside;
    }

    SceneObject? FindCovering()
    {
        onBoard.RemoveAll(food => food.IsDestroyed);
        foreach (var food in SceneObject.FindAll<SlicingSequence>())
            if (food.Enabled && !onBoard.Contains(food) && food.GetInParents<ItemContainer>() is null)
                onBoard.Add(food);
        return onBoard is [.., var old, var chosen] && Picture.Of(old.Owner).Covers(Picture.Of(chosen.Owner)) ? old.Owner : null;
    }
}
