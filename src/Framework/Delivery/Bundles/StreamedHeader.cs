using System.Net;
using System.Runtime.InteropServices;

namespace Corvel.Downloads;

/// <summary>The beginning of a content bundle. In the file the highest byte of a number comes first.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct StreamedHeader
{
    HeaderText.Eight _fileSignature;
    int _format;
    HeaderText.Six _playerVersion;
    HeaderText.Eight _engineVersion;
    long _fileSize;

    public string FileSignature
    {
        readonly get => HeaderText.Read(_fileSignature);
        set => HeaderText.Write(value, _fileSignature);
    }
    public int Format
    {
        readonly get => IPAddress.NetworkToHostOrder(_format);
        set => _format = IPAddress.HostToNetworkOrder(value);
    }
    public string PlayerVersion
    {
        readonly get => HeaderText.Read(_playerVersion);
        set => HeaderText.Write(value, _playerVersion);
    }
    public string EngineVersion
    {
        readonly get => HeaderText.Read(_engineVersion);
        set => HeaderText.Write(value, _engineVersion);
    }
    public long FileSize
    {
        readonly get => IPAddress.NetworkToHostOrder(_fileSize);
        set => _fileSize = IPAddress.HostToNetworkOrder(value);
    }
}
