namespace Corvel.Serialization.IO;

/// <summary>Writes an object to a file while the game goes on.</summary>
public interface IObjectFileWriteOperation<T>
{
    event Action<IObjectFileWriteOperation<T>>? Completed;

    void Execute(string path, T graph, CancellationToken cancellationToken = default);
}
