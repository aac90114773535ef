/*
 * Chooses at random how a finger meets a thing, and writes that as one line of touch script. Make
 * picks a touch, a short pull or a long one; the constructor parses the line into Script and takes
 * a first Picture of the thing. How, IsDown and Before can then be set from outside.
 */
using System.Globalization;
using Corvel.Engine;
using Corvel.QZB;

/// <summary>A hasty touch: what it aims at, and the line of a script that does it.</summary>
sealed class Reach(FreeThing aim, string kind, string line, Vector2? goal = null)
{
    const string Long = "long pull";
    const float LegTime = 1.5f;
    const float SamePlace = 2;

    /// <summary>Where most things belong.</summary>
    public static readonly Vector2 Middle = new(500, 400);
    static readonly Vector2 s_around = new(400, 300);

    public FreeThing Aim => aim;
    public string Kind => kind;
    public string Line => line;

    /// <summary>Where the thing belongs, if that is where it is pulled.</summary>
    public Vector2? Goal => goal;
    public bool IsLong => kind == Long;
    public string How { get; set; } = "";
    public TouchScript Script { get; } = TouchScript.FromText(line);
    public bool IsDown { get; set; }

    /// <summary>The last look at the thing before the finger came down.</summary>
    public Picture Before { get; set; } = Picture.Of(aim.Owner);

    public bool IsAt(Vector2 finger) => Vector2.Distance(finger, aim.At) < SamePlace;

    public static Reach Make(FreeThing aim, System.Random chance)
    {
        string from = Text(aim.At);
        // 0 to 2 give a touch, 3 to 5 a short pull, 6 to 9 a long one.
        int what = chance.Next(10);
        if (what < 3)
            return new Reach(aim, "touch", $"touch {from}");
        // Null too where the thing knows no way; the pull then ends at random between 300 and 700
        // across, 250 and 550 up.
        Vector2? goal = chance.Next(2) == 0 ? FindGoal(aim) : null;
        string to = Text(
            goal ?? Middle + new Vector2((chance.NextSingle() - 0.5f) * s_around.X, (chance.NextSingle() - 0.5f) * s_around.Y)
        );
        if (what < 6)
            return new Reach(aim, "short pull", $"drag {from} to {to} in 0.3", goal);
        // The same target is repeated, so three legs read "to X to X to X in 4.5"; the invariant
        // culture keeps the point in that number.
        int legs = 2 + chance.Next(3);
        string rest = string.Concat(Enumerable.Repeat($" to {to}", legs - 1));
        return new Reach(
            aim,
            Long,
            string.Create(CultureInfo.InvariantCulture, $"drag {from} to {to}{rest} in {legs * LegTime:0.0}"),
            goal
        );
    }

    static Vector2? FindGoal(FreeThing aim) =>
        aim.Owner.GetInParents<IKnowsWay>() is { } thing && thing.TryFindWay(out _, out var goal)
            ? (Vector2)Camera.Main!.WorldToScreen(goal)
            : null;

    public static string Text(Vector2 at) => $"{at.X:0},{at.Y:0}";
}
