namespace Corvel.Engine;

/// <summary>Takes a body piece by piece, on the thread that reads it: disk and digest never hold up a frame.</summary>
public interface IWebReceiver
{
    /// <summary>The request is about to be sent, and may still get headers. False takes it back.</summary>
    bool Prepare(Dictionary<string, string> headers);

    /// <summary>The answer begins. The length is -1 when the server does not tell it. False stops the transfer.</summary>
    bool Begin(int responseCode, long length, IReadOnlyDictionary<string, string> headers);

    /// <summary>False stops the transfer.</summary>
    bool Take(byte[] bytes, int count);

    /// <summary>The whole body has come.</summary>
    void Complete();
}
