using System.Collections;
using System.Text;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.Configurations;

/// <summary>The server's signed answers on disk: one file for each version, key, country and region.</summary>
public sealed class DataServerClientCache
{
    const string Tag = "DataServerClientCache";
    const long Megabyte = 1048576;
    readonly DataServerClientLocale _locale;
    readonly string _path;
    readonly Hashtable _cachedConfigurations = [];

    public DataServerClientCache(string path, DataServerClientLocale locale)
    {
        ArgumentException.ThrowIfNullOrEmpty(path);
        _locale = locale ?? throw new ArgumentNullException(nameof(locale));
        _path = path;
        Create(path);
    }

    public string? GetFilePath(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return null;
        string name = Path.ChangeExtension(key, ".json");
        return Paths.TryJoin(
            _path,
            string.Join('/', App.Version, key, _locale.GetCountryCode(), _locale.GetRegionCode(), name),
            out string path
        )
            ? path
            : null;
    }

    public string GetLegacyFilePath(string key) => Path.Combine(_path, key);

    public string Read(string key)
    {
        if (_cachedConfigurations[key] is string known)
            return known;
        if (GetFilePath(key) is not { } path || !File.Exists(path))
            return "";
        try
        {
            string text = File.ReadAllText(path);
            _cachedConfigurations[key] = text;
            return text;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogException(new IOException($"Unable to read config from disk: {e.Message}"));
            return "";
        }
    }

    public void Write(string key, string content)
    {
        _cachedConfigurations[key] = content;
        if (
            CoreServices.Get<IHardwareService>() is not { } hardware
            || Encoding.UTF8.GetByteCount(content) >= GetAvailableFreeSpace(hardware)
            || GetFilePath(key) is not { } path
        )
            return;
        try
        {
            if (File.Exists(GetLegacyFilePath(key)))
                File.Delete(GetLegacyFilePath(key));
            SafeFile.Write(path, content);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Zizorada.LogErrorFormat(Tag, "Unable to save config to disk: {0}", e.Message);
        }
    }

    public void Delete(string key)
    {
        if (GetFilePath(key) is not { } path)
        {
            Zizorada.LogErrorFormat(Tag, "Unable to delete config from disk. Key: {0}", key);
            return;
        }
        try
        {
            foreach (string file in (string[])[GetLegacyFilePath(key), path])
                if (File.Exists(file))
                    File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogException(new IOException($"Unable to delete config from disk: {e.Message}"));
        }
    }

    public void Delete()
    {
        try
        {
            if (Directory.Exists(_path))
                Directory.Delete(_path, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogException(e);
        }
    }

    public List<string> GetAllFilePaths(string key)
    {
        string folder = Path.Combine(_path, key);
        return Directory.Exists(folder) ? [.. Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories)] : [];
    }

    public IEnumerable<string> GetUsedCountryCodes(string key) =>
        GetAllFilePaths(key).Select(p => Path.GetFileName(Path.GetDirectoryName(p)!));

    public static long GetAvailableFreeSpace(IHardwareService service)
    {
        ArgumentNullException.ThrowIfNull(service);
        return service.GetDevice<IStorage>()?.AvailableFreeSpace ?? -1;
    }

    public static void Create(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            const string Message = "Could not create new directory.";
            long free = CoreServices.Get<IHardwareService>() is { } hardware ? GetAvailableFreeSpace(hardware) : -1;
            bool isFull = free is >= 0 and < 6 * Megabyte;
            LogException(new IOException(isFull ? $"{Message} Available disk space: {free / Megabyte} MB." : Message));
        }
    }

    public static void LogException(Exception exception) => Zizorada.LogException(Tag, exception);
}
