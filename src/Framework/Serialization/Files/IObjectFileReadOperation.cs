namespace Corvel.Serialization.IO;

/// <summary>Reads an object from a file while the game goes on.</summary>
public interface IObjectFileReadOperation<T>
{
    event Action<IObjectFileReadOperation<T>>? Completed;

    /// <summary>What was read last.</summary>
    T? Result { get; }

    void Execute(string path, CancellationToken cancellationToken = default);
}
