using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>Steps that no dish uses, in the game's own scenes.</summary>
public abstract class Workshop : IDisposable
{
    private protected CookingGame? game;

    public void Dispose() => game?.Dispose();

    protected TestHost Start(string components, string steps, params (string File, string Text)[] more)
    {
        string recipe = $"""<recipe exitAction="HOME"><Components>{components}</Components><steps>{steps}</steps></recipe>""";
        game = new CookingGame([("XML/Recipes/Bench.xml", recipe), .. more]);
        Assert.True(RecipeManager.Instance.LoadRecipe("Bench"));
        return game.Host;
    }

    /// <summary>A document of the game with something else in it.</summary>
    protected static (string File, string Text) Changed(string file, string old, string now)
    {
        string text = File.ReadAllText(Path.Combine(WholeGame.Content, file));
        Assert.Contains(old, text);
        return (file, text.Replace(old, now));
    }
}
