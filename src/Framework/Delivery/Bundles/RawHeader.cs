using System.Buffers.Binary;
using System.Net;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvel.Downloads;

/// <summary>The beginning of a bundle in the format before the present one, which wasted four bytes on each of some.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct RawHeader
{
    const int CellLength = 4;

    [InlineArray(4 * CellLength)]
    struct FourCells
    {
        byte first;
    }

    HeaderText.Eight fileSignature;
    int fileType;
    FourCells format;
    HeaderText.Six playerVersion;
    HeaderText.Eight engineVersion;
    int fileSize;
    short unused;

    public string FileSignature
    {
        readonly get => HeaderText.Read(fileSignature);
        set => HeaderText.Write(value, fileSignature);
    }
    public byte FileType
    {
        readonly get => (byte)(IPAddress.NetworkToHostOrder(fileType) >> 24);
        set => fileType = IPAddress.HostToNetworkOrder(value << 24);
    }
    public int Format
    {
        readonly get =>
            BinaryPrimitives.ReadInt32BigEndian([format[0], format[CellLength], format[2 * CellLength], format[3 * CellLength]]);
        set
        {
            for (int i = 0; i < CellLength; i++)
                format[i * CellLength] = (byte)(value >> (8 * (CellLength - 1 - i)));
        }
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
    public int FileSize
    {
        readonly get => IPAddress.NetworkToHostOrder(fileSize);
        set => fileSize = IPAddress.HostToNetworkOrder(value);
    }
}
