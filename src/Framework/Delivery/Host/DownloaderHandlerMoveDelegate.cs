namespace Corvel.Downloads;

/// <summary>Brings a finished working file to its place. Runs on the thread that received it.</summary>
public delegate void DownloaderHandlerMoveDelegate(string source, string destination);
