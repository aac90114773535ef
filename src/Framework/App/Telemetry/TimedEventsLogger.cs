using System.Globalization;

namespace Corvel.Analytics.TimedEvents;

/// <summary>One line for each timing, in a table that stays on the computer.</summary>
public sealed class TimedEventsLogger(string fileName)
{
    readonly string _fileName = Path.ChangeExtension(fileName, ".csv");
    public bool IsEnabled { get; set; } = true;
    public string LogFilePath => Path.Combine(Paths.Data, _fileName);

    public void DeleteLogFile() => File.Delete(LogFilePath);

    public void LogEvent(TelemetryTimer? timer)
    {
        if (!IsEnabled || _fileName.Length == 0 || timer is null)
            return;
        string line = string.Format(
            CultureInfo.InvariantCulture,
            "\"{0:yyyy/MM/dd}\",\"{0:hh:mm:ss}\",\"{1}\",\"{2}\",\"{3}\",\"{4}\"\n",
            Time.LocalNow,
            timer.EventName,
            timer.AccumulatedTime,
            timer.EventId,
            timer.ParametersString
        );
        try
        {
            File.AppendAllText(LogFilePath, line);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // a full disk must not hurt the game
    }
}
