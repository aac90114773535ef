/*
 * Wraps the 48 bytes of an NTP packet and reads or writes its fields in place. One constructor
 * makes a zeroed packet and fills in its first byte; the other keeps the array it is given, so
 * changes to that array show here too. Fields of several bytes are big-endian.
 */
using System.Buffers.Binary;

namespace Corvel.Ntp;

public enum NtpMode
{
    Reserved,
    SymmetricActive,
    SymmetricPassive,
    Client,
    Server,
    Broadcast,
    NtpControlMessage,
    ReservedForPrivateUse,
}

public enum NtpVersion
{
    Unspecified,
    V1,
    V2,
    V3,
    V4,
}

public enum LeapSecondIndicator
{
    NoWarning,
    PlusOneSecond,
    MinusOneSecond,
    Reserved,
}

/// <summary>A packet of the network time protocol (RFC 5905).</summary>
public readonly struct NtpDatagram
{
    public const int Length = 48;
    readonly byte[] _bytes;

    public NtpDatagram(NtpMode mode, NtpVersion version, LeapSecondIndicator leapIndicator)
    {
        // Must come before the setters, which write into it.
        _bytes = new byte[Length];
        LeapIndicator = leapIndicator;
        CurrentMode = mode;
        CurrentVersion = version;
    }

    public NtpDatagram(byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(bytes);
        if (bytes.Length != Length)
            throw new ArgumentException("A datagram has 48 bytes.", nameof(bytes));
        _bytes = bytes;
    }

    public byte[] Bytes => _bytes;
    /// <summary>
    /// Byte 0 holds the leap indicator in its top two bits, the version in the next three and the
    /// mode in the lowest three. NoWarning, V4 and Client together give 0x23.
    /// </summary>
    public LeapSecondIndicator LeapIndicator
    {
        get => (LeapSecondIndicator)(_bytes[0] >> 6);
        set => _bytes[0] = (byte)((_bytes[0] & 0x3F) | ((int)value << 6));
    }
    public NtpVersion CurrentVersion
    {
        get => (NtpVersion)((_bytes[0] >> 3) & 7);
        // 0xC7 clears only bits 3 to 5, so the leap indicator and the mode survive.
        set => _bytes[0] = (byte)((_bytes[0] & 0xC7) | (((int)value & 7) << 3));
    }
    public NtpMode CurrentMode
    {
        get => (NtpMode)(_bytes[0] & 7);
        set => _bytes[0] = (byte)((_bytes[0] & 0xF8) | ((int)value & 7));
    }
    public int Stratum
    {
        get => _bytes[1];
        set => _bytes[1] = (byte)value;
    }
    public int Poll
    {
        // The cast keeps the sign: 0xFA reads as -6, not 250.
        get => (sbyte)_bytes[2];
        set => _bytes[2] = (byte)value;
    }
    public int Precision
    {
        get => (sbyte)_bytes[3];
        set => _bytes[3] = (byte)value;
    }
    public uint RootDelay => BinaryPrimitives.ReadUInt32BigEndian(_bytes.AsSpan(4));
    public uint RootDispersion => BinaryPrimitives.ReadUInt32BigEndian(_bytes.AsSpan(8));
    public uint ReferenceID => BinaryPrimitives.ReadUInt32BigEndian(_bytes.AsSpan(12));
    public ulong ReferenceTimestamp => ToTimestamp(_bytes, 16);
    public ulong OriginTimestamp => ToTimestamp(_bytes, 24);
    public ulong ReceiveTimestamp => ToTimestamp(_bytes, 32);
    public ulong TransmitTimestamp => ToTimestamp(_bytes, 40);

    /// <summary>Milliseconds since 1900.</summary>
    public static ulong ToTimestamp(byte[] data, int offset)
    {
        ArgumentNullException.ThrowIfNull(data);
        if (offset < 0 || offset >= data.Length)
            throw new ArgumentOutOfRangeException(nameof(offset));
        // Four bytes of whole seconds are followed by four of a fraction in units of 1/2^32
        // second. For 2 seconds and the fraction 0x80000000 this gives 2000 + 500 = 2500. The UL
        // makes the products 64 bits wide; in 32 bits they would overflow.
        return BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(offset)) * 1000UL
            + ((BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(offset + 4)) * 1000UL) >> 32);
    }
}
