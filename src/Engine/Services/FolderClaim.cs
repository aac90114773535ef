using System.Diagnostics;
using System.IO.Pipes;

namespace Corvel.Engine;

/// <summary>
/// A data folder belongs to one running game: two would write over each other's files. Who finds it taken can call its owner.
/// </summary>
public sealed class FolderClaim : IDisposable
{
    const int LongestWait = 6000;
    const int LongestCall = 200;
    const byte Heard = 1;

    readonly FileStream? file;
    readonly CancellationTokenSource end = new();

    FolderClaim(FileStream? file, string folder)
    {
        this.file = file;
        _ = Task.Run(() => Listen(NameOf(folder)));
    }

    /// <summary>Another start wants to see this game. Raised on a thread of its own.</summary>
    public event Action? Called;

    /// <summary>Claims a folder for this game; null when another one has it.</summary>
    public static FolderClaim? Take(string folder)
    {
        try
        {
            string path = Path.Combine(folder, "running");
            return new FolderClaim(new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), folder);
        }
        catch (IOException)
        {
            return null;
        }
        catch (UnauthorizedAccessException) // the file is another user's: nobody can tell, so the child may play
        {
            return new FolderClaim(null, folder);
        }
    }

    /// <summary>While another game has the folder: one that is closing is waited for, any other is called, and then there is no claim.</summary>
    public static FolderClaim? Await(string folder, out bool isCalled)
    {
        isCalled = false;
        for (var waited = Stopwatch.StartNew(); !isCalled && waited.ElapsedMilliseconds < LongestWait; isCalled = Call(NameOf(folder)))
            if (Take(folder) is { } claim)
                return claim;
        return null;
    }

    static bool Call(string name)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(
                ".",
                name,
                PipeDirection.InOut,
                PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
            );
            pipe.Connect(LongestCall);
            byte[] answer = new byte[1];
            return pipe.ReadAsync(answer).AsTask().Wait(LongestWait) && answer[0] == Heard;
        }
        catch (Exception e) when (e is IOException or TimeoutException or UnauthorizedAccessException or AggregateException)
        {
            return false;
        }
    }

    /// <summary>Short, since systems limit it.</summary>
    static string NameOf(string folder) =>
        $"{App.FolderName}-{Numbers.Hash(Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder))):x8}";

    async Task Listen(string name)
    {
        try
        {
            while (!end.IsCancellationRequested)
            {
                using var pipe = new NamedPipeServerStream(
                    name,
                    PipeDirection.InOut,
                    1,
                    PipeTransmissionMode.Byte,
                    PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
                );
                await pipe.WaitForConnectionAsync(end.Token).ConfigureAwait(false);
                if (App.IsQuitAsked)
                    return; // who wants to see the game shall wait for the folder
                Called?.Invoke();
                try
                {
                    await pipe.WriteAsync(new[] { Heard }, end.Token).ConfigureAwait(false);
                    if (OperatingSystem.IsWindows())
                        pipe.WaitForPipeDrain();
                }
                catch (IOException) { } // the caller did not wait
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or OperationCanceledException) { }
    }

    public void Dispose()
    {
        end.Cancel();
        file?.Dispose();
    }
}
