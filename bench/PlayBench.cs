using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>
/// Whole dishes with their lunch, at normal speed, in the build that ships: names every picture that a child saw late and what it waited for.
/// </summary>
static class PlayBench
{
    const string Limit = "25"; // milliseconds
    static readonly string Game = $"build/ship/{RuntimeInformation.RuntimeIdentifier}/YuzettesKitchen";

    static readonly string[] s_dishes = ["tests/Play/cupcake.touches", "tests/Play/sandwich.touches"];

    public static int Run(string[] scripts)
    {
        if (!File.Exists(Game))
        {
            Console.Error.WriteLine($"There is no {Game}. Make it as the README says under \"Ship\".");
            return 1;
        }
        int bad = 0;
        foreach (string script in scripts.Length > 0 ? scripts : s_dishes)
        {
            string data = Directory.CreateTempSubdirectory("play").FullName;
            using var game = Process.Start(Game, ["--touches", script, "--slow", Limit, "--data", data, "--seed", "1"]);
            game.WaitForExit();
            bad += game.ExitCode == 0 ? 0 : 1;
            Directory.Delete(data, true);
        }
        return bad;
    }
}
