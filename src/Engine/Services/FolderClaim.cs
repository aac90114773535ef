using System.IO.Pipes;

namespace Corvel.Engine;

/// <summary>
/// A data folder belongs to one running game: two would write over each other's files. Who finds it taken can call its owner.
/// </summary>
public sealed class FolderClaim : IDisposable
{
    readonly FileStream? file;
    readonly CancellationTokenSource end = new();

    FolderClaim(FileStream? file, string folder)
    {
        this.file = file;
        _ = Task.Run(() => Listen(NameOf(folder)));
    }

    /// <summary>Another start wants to see this game. Raised on a thread of its own.</summary>
    public event Action? Called;

    /// <summary>None when another game has it.</summary>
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

    /// <summary>False when the owner does not answer.</summary>
    public static bool CallOwner(string folder)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", NameOf(folder), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(2000);
            return true;
        }
        catch (Exception e) when (e is IOException or TimeoutException or UnauthorizedAccessException)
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
                    PipeDirection.In,
                    1,
                    PipeTransmissionMode.Byte,
                    PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
                );
                await pipe.WaitForConnectionAsync(end.Token).ConfigureAwait(false);
                Called?.Invoke();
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
