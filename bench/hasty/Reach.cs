using System.Globalization;
using Corvel.Engine;

/// <summary>A hasty touch: what it aims at, and the line of a script that does it.</summary>
sealed class Reach(FreeThing aim, string kind, string line)
{
    public FreeThing Aim => aim;
    public string Kind => kind;
    public string Line => line;
    public bool IsLong => kind == Long;

    /// <summary>The last look at the thing before the finger came down.</summary>
    public Picture Before { get; set; } = Picture.Of(aim.Owner);

    public bool IsDown { get; set; }

    public TouchScript Script { get; } = TouchScript.FromText(line);

    const string Long = "long pull";

    public static Reach Make(FreeThing aim, Vector2 goal, System.Random chance)
    {
        string from = Text(aim.At);
        string to = Text(goal);
        int what = chance.Next(10);
        if (what < 2)
            return new Reach(aim, "touch", $"touch {from}");
        if (what < 6)
            return new Reach(aim, "short pull", $"drag {from} to {to} in 0.3");
        int legs = 2 + chance.Next(3);
        string rest = string.Concat(Enumerable.Repeat($" to {to}", legs - 1));
        return new Reach(aim, Long, string.Create(CultureInfo.InvariantCulture, $"drag {from} to {to}{rest} in {legs * 1.5f:0.0}"));
    }

    static string Text(Vector2 at) => $"{at.X:0},{at.Y:0}";
}
