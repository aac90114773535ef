namespace Corvel.Engine;

/// <summary>Brings static state back to its beginning between two games in one process, which only tests have.</summary>
public static class Statics
{
    static readonly List<Action> resets = [];

    /// <summary>Registered once, from a static constructor or initializer of the class that holds the state.</summary>
    public static void OnReset(Action reset)
    {
        lock (resets)
            resets.Add(reset);
    }

    public static void Reset()
    {
        Action[] all;
        lock (resets)
            all = [.. resets];
        for (int i = all.Length - 1; i >= 0; i--)
            all[i]();
    }
}
