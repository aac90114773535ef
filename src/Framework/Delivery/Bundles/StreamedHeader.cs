using System.Net;
using System.Runtime.InteropServices;

namespace Corvel.Downloads;

/// <summary>The beginning of a content bundle. In the file the highest byte of a number comes first.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct StreamedHeader
{
    HeaderText.Eight fileSignature;
    int format;
    HeaderText.Six playerVersion;
    HeaderText.Eight engineVersion;
    long fileSize;

    public string FileSignature
    {
        readonly get => HeaderText.Read(fileSignature);
        set => HeaderText.Write(value, fileSignature);
    }
    public int Format
    {
        readonly get => IPAddress.NetworkToHostOrder(format);
        set => format = IPAddress.HostToNetworkOrder(value);
    }
    public string PlayerVersion
    {
        readonly get => HeaderText.Read(playerVersion);
        set => HeaderText.Write(value, playerVersion);
    }
    public string EngineVersion
    {
        readonly get => HeaderText.Read(engineVersion);
        set => HeaderText.Write(value, engineVersion);
    }
    public long FileSize
    {
        readonly get => IPAddress.NetworkToHostOrder(fileSize);
        set => fileSize = IPAddress.HostToNetworkOrder(value);
    }
}
