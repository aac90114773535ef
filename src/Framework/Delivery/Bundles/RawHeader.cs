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
        byte _first;
    }

    HeaderText.Eight _fileSignature;
    int _fileType;
    FourCells _format;
    HeaderText.Six _playerVersion;
    HeaderText.Eight _engineVersion;
    int _fileSize;
    short _unused;

    public string FileSignature
    {
        readonly get => HeaderText.Read(_fileSignature);
        set => HeaderText.Write(value, _fileSignature);
    }
    public byte FileType
    {
        readonly get => (byte)(IPAddress.NetworkToHostOrder(_fileType) >> 24);
        set => _fileType = IPAddress.HostToNetworkOrder(value << 24);
    }
    public int Format
    {
        readonly get =>
            BinaryPrimitives.ReadInt32BigEndian([_format[0], _format[CellLength], _format[2 * CellLength], _format[3 * CellLength]]);
        set
        {
            for (int i = 0; i < CellLength; i++)
                _format[i * CellLength] = (byte)(value >> (8 * (CellLength - 1 - i)));
        }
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
    public int FileSize
    {
        readonly get => IPAddress.NetworkToHostOrder(_fileSize);
        set => _fileSize = IPAddress.HostToNetworkOrder(value);
    }
}
