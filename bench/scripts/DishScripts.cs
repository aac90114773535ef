/// <summary>The dishes that are made by a script of `tests/Play`.</summary>
static class DishScripts
{
    const string Folder = "tests/Play/";

    static readonly string[] s_all = ["Burger", "Cake", "Cookie", "Cupcake", "Kebabs", "Milkshake", "Pizza", "Sandwich", "Soup", "Sushi"];

    public static string[] AllOr(string[] named) => named.Length > 0 ? named : s_all;

    /// <summary>
    /// "Burger" gives tests/Play/burger.touches, a relative path, so the working directory must be
    /// the one that holds tests.
    /// </summary>
    public static string FileOf(string name) => $"{Folder}{name.ToLowerInvariant()}.touches";

    /// <summary>
    /// One list is passed on from name to name, so the order of the names matters.
    /// </summary>
    public static List<ScriptLine> Read(params string[] names)
    {
        List<ScriptLine> lines = [];
        foreach (string name in names)
            ScriptLine.Read(FileOf(name), lines);
        return lines;
    }
}
