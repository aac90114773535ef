using System.Globalization;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;

namespace Corvel.Downloads.Debug;

public sealed partial class DebugWindow
{
    const float LineHeight = 24;
    const float Indent = 7;
    const float SecondsToConfirm = 3;
    const float OverviewHeight = 200;
    const int LinesOfEntry = 3;
    const int LinesOfLocalEntry = 4;

    static float BarHeight => ProgressBar.HeightIn(ScreenHeight);

    static float HeightOfTab() =>
        s_activeTab switch
        {
            TabType.Overview => OverviewHeight,
            TabType.Console => LineHeight * (ConsoleText().Count(c => c == '\n') + 1),
            TabType.Server => HeightOf(ManifestManager.ServerManifest),
            _ => HeightOf(ManifestManager.LocalManifest),
        };

    void DrawTab(Area area)
    {
        if (s_activeTab == TabType.Overview)
            DrawOverview(area);
        else if (s_activeTab == TabType.Console)
            DebugGui.Label(area, ConsoleText(), LabelStyle with { Anchor = TextAnchor.UpperLeft, FontSize = 16 });
        else if (s_activeTab == TabType.Server)
            DrawManifest(area, ManifestManager.ServerManifest);
        else
            DrawManifest(area, ManifestManager.LocalManifest);
    }

    static string ConsoleText()
    {
        if (s_consoleText.Length != s_consoleLog.Length)
            s_consoleText = s_consoleLog.ToString();
        return s_consoleText;
    }

    static string Format(string format, params object?[] values) => string.Format(CultureInfo.InvariantCulture, format, values);

    // ---- overview ----

    static void DrawOverview(Area area)
    {
        var column = new DebugGui.Line(area, false, Gap);
        if (ManifestManager.BulkRequest is { } bulk)
            DrawBulkRequest(ref column, bulk);
        column.Next(10);
        var row = new DebugGui.Line(column.Next(ButtonHeight), true, Gap);
        bool isPaused = PauseManager.Instance.IsPaused;
        if (Button(row.Share(3), isPaused ? Labels.Resume : Labels.Pause, ManifestManager.BulkRequest is not null))
            SetPaused(!isPaused);
        if (Button(row.Share(2), Labels.ClearAll, Directory.Exists(ManifestManager.PersistentDataPath)))
            ClearAllDownloadedAssets();
        if (Button(row.Share(1), Labels.Refresh, !ManifestManager.IsUpdating))
            ManifestManager.InitializeManifest();
    }

    static void DrawBulkRequest(ref DebugGui.Line column, BulkRequest bulk)
    {
        int count = bulk.ChildRequestCount;
        int active = ManifestManager.LocalManifest?.ActiveDownloadCount ?? 0;
        string caption = active == 0 ? Labels.Complete : Format(Labels.DownloadingFormat, count - active + 1, count);
        ProgressBar.Draw(column.Next(BarHeight), ManifestManager.UpdateProgress, caption, ScreenWidth);
        column.Next(10);
        var file = bulk.ActiveRequest as AssetDownloadRequest;
        string name = active == 0 || file is null ? Labels.None : file.RelativePath;
        ProgressBar.Draw(column.Next(BarHeight), file?.Progress ?? 0, name, ScreenWidth);
        column.Next(2);
    }

    static void SetPaused(bool isPaused)
    {
        if (isPaused)
            PauseManager.Instance.Pause();
        else
            PauseManager.Instance.Resume();
    }

    static void ClearAllDownloadedAssets()
    {
        if (ManifestManager.LocalManifest is { } local)
            foreach (string path in local)
                local.Remove(path, false);
        Directory.Delete(ManifestManager.PersistentDataPath, true);
    }

    // ---- manifests ----

    static float HeightOfEntry(Manifest.Manifest manifest) =>
        (LineHeight + Gap) * (manifest is LocalManifest ? LinesOfLocalEntry : LinesOfEntry) + ButtonHeight + 2 * Gap;

    static float HeightOf(Manifest.Manifest? manifest) => manifest is null ? 0 : HeightOfEntry(manifest) * manifest.Count();

    void DrawManifest(Area area, Manifest.Manifest? manifest)
    {
        if (manifest is null)
            return;
        float height = HeightOfEntry(manifest);
        float top = area.MaxY;
        var outdated = manifest is LocalManifest ? ManifestManager.OutdatedFiles : [];
        foreach (string path in manifest)
        {
            top -= height;
            if (manifest[path] is not { } data || top > ScreenHeight || top + height < 0)
                continue; // thousands may lie outside the view
            bool isForUs = manifest is LocalManifest || ManifestManager.IsFileForCurrentPlatform(path);
            DebugGui.Enabled = isForUs;
            DrawEntry(new Area(area.X, top + Gap, area.Width, height - Gap), path, data, outdated.Contains(path));
            DebugGui.Enabled = true;
        }
    }

    void DrawEntry(Area area, string path, ManifestData data, bool isOutdated)
    {
        DebugGui.Box(area);
        var column = new DebugGui.Line(area, false, Gap);
        DebugGui.Label(column.Next(LineHeight), Format(Labels.BoldLabelFormat, path), LabelStyle);
        DebugGui.Label(Inside(column.Next(LineHeight)), Format(Labels.BoldPrefixFormat, Labels.Hash, data.Hash), LabelStyle);
        DebugGui.Label(Inside(column.Next(LineHeight)), Format(Labels.BoldPrefixFormat, Labels.Date, data.Date), LabelStyle);
        if (data is LocalManifestData own)
            DrawStatus(Inside(column.Next(LineHeight)), path, own, isOutdated);
        if (DebugGui.Enabled)
            DrawMembership(Inside(column.Next(ButtonHeight)), path);
    }

    static Area Inside(Area line) => new(line.X + Indent, line.Y, line.Width - Indent, line.Height);

    static void DrawStatus(Area line, string path, LocalManifestData own, bool isOutdated)
    {
        var row = new DebugGui.Line(line, true, Gap);
        string status =
            own.Downloading ? Labels.StatusDownloading
            : isOutdated ? Labels.StatusOutdated
            : own.Exists ? Labels.StatusUpToDate
            : Labels.StatusWaiting;
        DebugGui.Label(row.Share(2), Format(Labels.BoldPrefixFormat, Labels.Status, status), LabelStyle);
        var rest = row.Share(1);
        if (isOutdated && Button(rest, Labels.Update))
            ManifestManager.UpdateFile(path);
        else if (own.Downloading && ManifestManager.BulkRequest is { } bulk)
        {
            float ratio = RatioOf(path, bulk);
            ProgressBar.Draw(rest, ratio, Format("{0}%", MathF.Round(ratio * 100)), rest.Width);
        }
    }

    static float RatioOf(string path, BulkRequest bulk) =>
        bulk.ActiveRequest is AssetDownloadRequest file && file.RelativePath == path ? file.Progress
        : bulk.GetRelativeBundlePaths().Contains(path) ? 0
        : 1;

    void DrawMembership(Area area, string path)
    {
        if (ManifestManager.LocalManifest is not { } local)
            return;
        if (!local.Contains(path))
        {
            if (Button(area, Labels.AddToLocal))
                local.AddFromServerManifest(path, true);
        }
        else if (s_pendingDelete.Contains(path))
        {
            if (!Button(area, Labels.ConfirmRemove))
                return;
            s_pendingDelete.Remove(path);
            local.Remove(path, true);
        }
        else if (Button(area, Labels.RemoveFromLocal))
        {
            s_pendingDelete.Add(path);
            After(SecondsToConfirm, () => s_pendingDelete.Remove(path));
        }
    }
}
