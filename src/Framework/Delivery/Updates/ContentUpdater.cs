using System.Collections;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Settings;
using Corvel.Downloads.Utilities;

namespace Corvel.Downloads.Updates;

/// <summary>
/// Takes up what the host offers beyond the content that came with the game, while the child plays. The game shows it from its
/// next start on, and only when all of it has come.
/// </summary>
public sealed class ContentUpdater : SingletonComponent<ContentUpdater>
{
    const string Tag = "ContentUpdater";

    /// <summary>For what comes, its installed copy, and then plenty for what the child makes.</summary>
    const long RoomNeeded = 500_000_000;

    Task _installing = Task.CompletedTask;

    public bool IsUpToDate { get; private set; }

    /// <summary>Asks the host that is given, or that of the settings. Without one nobody is asked.</summary>
    public static void Begin(string? host = null)
    {
        if (host is not null && AssetDownloaderConfiguration.Instance is { } settings)
            settings.RemoteHost = host;
        if (AssetLocator.RemoteHost.Length == 0)
            return;
        ScriptQuestions.Add("content", _ => Instance.IsUpToDate ? null : "new content is still on its way");
        Instance.StartRoutine(Instance.Update());
    }

    /// <summary>The pause has aborted what was on its way.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (isPaused || IsUpToDate)
            return;
        StopAllRoutines();
        StartRoutine(Update());
    }

    IEnumerator Update()
    {
        yield return Wait.Until(() => _installing.IsCompleted); // a pause does not end it
        ManifestManager.InitializeManifest();
        yield return Wait.While(() => ManifestManager.IsInitializing);
        var offered = ManifestManager.ServerManifest!;
        if (!ManifestManager.IsServerAvailable || !offered.Any())
            yield break;
        string version = CryptographyHelper.Md5(offered.FilePath);
        if (version != InstalledContent.Version)
        {
            if (WhyRefused(version) is { } reason)
            {
                Zizorada.Log(Tag, reason);
                yield break;
            }
            yield return Install(version, offered);
        }
        IsUpToDate = version == InstalledContent.Version;
        if (IsUpToDate)
            Zizorada.Log(Tag, $"The content is that of {offered.FilePath}, {version}.");
    }

    static string? WhyRefused(string version) =>
        version == InstalledContent.Refused ? "The host still offers the content that did not start."
        : Drives.Data is { FreeBytes: < RoomNeeded } ? "There is new content, but too little room for it."
        : null;

    IEnumerator Install(string version, ServerManifest offered)
    {
        var comparing = Task.Run(() => InstalledContent.FindChanges(offered));
        yield return Wait.Until(() => comparing.IsCompleted);
        var changed = comparing.Result;
        yield return Fetch(changed);
        if (ManifestManager.OutdatedFiles.Count > 0)
        {
            Zizorada.Log(Tag, "Some files have not come. The next start asks for them again.");
            yield break;
        }
        _installing = Task.Run(() => InstalledContent.Install(version, changed));
        yield return Wait.Until(() => _installing.IsCompleted);
        if (_installing.Exception is { } fault)
            Zizorada.LogException(Tag, fault);
    }

    static IEnumerator Fetch(List<string> paths)
    {
        var local = ManifestManager.LocalManifest!;
        foreach (string path in local.Except(paths))
            local.Remove(path, false);
        foreach (string path in paths)
            if (!local.Contains(path))
                local.AddFromServerManifest(path, false);
        ManifestManager.UpdateAllOutdated();
        yield return Wait.While(() => ManifestManager.BulkRequest is { IsDownloading: true });
    }
}
