namespace Corvel.Engine;

/// <summary>Adds values to every report.</summary>
public interface ICrashAttributes
{
    void Add(IDictionary<string, string> attributes);
}

/// <summary>Writes one file for each report, with the steps that led there. Nothing leaves the machine.</summary>
public sealed class CrashClient
{
    const int MostSteps = 60;
    const int MostReports = 200;
    readonly Queue<string> steps = new();
    readonly Dictionary<string, string> attributes;

    static CrashClient() => Statics.OnReset(() => Current = null);

    public static CrashClient? Current { get; private set; }
    public string Name { get; }
    public string Folder { get; }
    public List<ICrashAttributes> Providers { get; } = [];
    public bool RecordsSteps { get; set; } = true;

    /// <summary>One bit for each level, the lowest for errors: steps of other levels are left out.</summary>
    public int StepLevels { get; set; } = -1;
    public bool ReportsFullMemory { get; set; } = true;

    CrashClient(string name, string folder, IDictionary<string, string> first)
    {
        Name = name;
        Folder = folder;
        attributes = new(first);
    }

    /// <summary>A second set-up replaces the first and takes over what it knew.</summary>
    public static CrashClient SetUp(string name, string folder, IDictionary<string, string> first)
    {
        var client = new CrashClient(name, folder, first);
        foreach (var (key, value) in Current?.attributes ?? [])
            client.attributes.TryAdd(key, value);
        foreach (string step in Current?.steps ?? [])
            client.steps.Enqueue(step);
        Log.Written -= OnWritten;
        Log.Written += OnWritten;
        return Current = client;
    }

    public int ReportsPerMinute { get; set; } = 5;
    int made;
    double minute;

    static void OnWritten(string text, string trace, LogLevel level)
    {
        if (level != LogLevel.Exception || Current is not { } client)
            return;
        if (!client.ReportsFullMemory && trace.Contains(nameof(OutOfMemoryException)))
            return;
        if (Time.ExactRealNow - client.minute >= 60)
        {
            client.minute = Time.ExactRealNow;
            client.made = 0;
        }
        if (client.made++ < client.ReportsPerMinute)
            client.Report($"{text}\n{trace}");
    }

    public string? this[string key]
    {
        get => attributes.GetValueOrDefault(key);
        set => attributes[key] = value ?? "";
    }

    public bool AddStep(string message, LogLevel level = LogLevel.Information, IDictionary<string, string>? values = null)
    {
        if (!RecordsSteps)
            return false;
        if ((StepLevels & 1 << (int)level) == 0)
            return true;
        steps.Enqueue(
            $"{Time.UtcNow:HH:mm:ss} {level} {message}{(values is { Count: > 0 } ? " " + string.Join(", ", values.Select(v => $"{v.Key}={v.Value}")) : "")}"
        );
        while (steps.Count > MostSteps)
            steps.Dequeue();
        return true;
    }

    public void Report(string text, IDictionary<string, string>? values = null)
    {
        var all = new Dictionary<string, string>(attributes);
        foreach (var provider in Providers)
            provider.Add(all);
        if (values is not null)
            foreach (var (key, value) in values)
                all[key] = value;
        try
        {
            Directory.CreateDirectory(Folder);
            foreach (string old in Directory.GetFiles(Folder, "report-*.txt").OrderDescending().Skip(MostReports - 1))
                File.Delete(old);
            File.WriteAllText(
                Path.Combine(Folder, $"report-{Time.UtcNow:yyyyMMdd-HHmmss-fff}.txt"),
                $"{text}\n\n{string.Join("\n", all.Select(a => $"{a.Key}: {a.Value}"))}\n\n{string.Join("\n", steps)}\n"
            );
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
