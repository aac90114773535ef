namespace Corvel.Engine;

/// <summary>A rule of the game that its documents have to keep; the content check asks all of them.</summary>
public interface IContentCheck
{
    void Check(Action<string> fault);
}

/// <summary>A component that knows what its document may get wrong; the content check asks it when the whole document stands.</summary>
public interface IChecked
{
    IEnumerable<string> FindFaults();
}

public static class ContentRules
{
    /// <summary>All rules of the engine, the framework and the game, in a fixed order.</summary>
    public static IEnumerable<IContentCheck> All =>
        AppDomain
            .CurrentDomain.GetAssemblies()
            .Where(a => a.GetName().Name is "Corvel.Engine" or "Corvel.Framework" or "Corvel.Game")
            .SelectMany(a => a.GetTypes())
            .Where(t => t is { IsAbstract: false } && typeof(IContentCheck).IsAssignableFrom(t))
            .OrderBy(t => t.FullName, StringComparer.Ordinal)
            .Select(t => (IContentCheck)Activator.CreateInstance(t)!);

    /// <summary>Reads the names of the layers from `layers.txt`.</summary>
    public static void ReadLayers()
    {
        if (Assets.ByPath<TextAsset>("layers") is { } layers)
            Layers.Read(layers.Text);
    }
}
