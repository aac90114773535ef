namespace Corvel.QZB;

/// <summary>For the content check: the narrator must say everything in each of her languages.</summary>
public static class VoiceFiles
{
    static IEnumerable<string> Languages =>
        Assets
            .Roots.SelectMany(r => r.Files)
            .Where(f => f.Path.StartsWith(AudioManager.DefaultVOPath, StringComparison.Ordinal))
            .Select(f => f.Path[AudioManager.DefaultVOPath.Length..].Split('/')[0])
            .Distinct();

    public static IEnumerable<string> FindFaults(string path) =>
        Languages
            .Where(language => path.Length > 0 && !Assets.Exists($"{AudioManager.DefaultVOPath}{language}/{path}"))
            .Select(language => $"the narrator does not say '{path}' in '{language}'");
}
