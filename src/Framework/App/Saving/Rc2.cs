/*
 * Encrypts and decrypts bytes in blocks of eight, each worked on as four 16-bit words. `Expand`
 * makes 64 key words from the key once for each call, and `EncryptBlock` and `DecryptBlock` change
 * a block in place with them. `Encrypt` and `Decrypt` go through the blocks in order, tie each to
 * the cipher block before it and add or remove the padding. Nothing is kept between calls.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Corvel.Saving;

/// <summary>The cipher of RFC 2268, in CBC mode. Some systems come without it, and a value must be read on all of them.</summary>
static class Rc2
{
    const int BlockLength = 8;
    /// <summary>
    /// Bytes of the expanded key, not of the given one: 128 bytes make 64 words, four for each of
    /// the 16 rounds.
    /// </summary>
    const int KeyLength = 128;
    const int Rounds = 16;

    /// <summary>
    /// The number of bits by which each of the four words is rotated in a round.
    /// </summary>
    static readonly int[] s_turns = [1, 2, 3, 5];
    /// <summary>
    /// A single changed entry would give other key words, and values already stored could no longer
    /// be read.
    /// </summary>
    static readonly byte[] s_permutation = Convert.FromHexString(
        "D978F9C419DDB5ED28E9FD794AA0D89DC67E37832B76538E624C6488448BFBA2"
            + "179A59F587B34F1361456D8D09817D32BD8F40EB86B77B0BF09521225C6B4E82"
            + "54D66593CE60B21C7356C014A78CF1DC1275CA1F3BBEE4D1423DD430A33CB626"
            + "6FBF0EDA4669075727F21D9BBC944303F811C7F690EF3EE706C3D52FC8661ED7"
            + "08E8EADE8052EEF784AA72AC354D6A2A961AD2715A1549744B9FD05E0418A4EC"
            + "C2E0416E0F51CBCC2491AF50A1F47039997C3A8523B8B47AFC02365B25559731"
            + "2D5DFA98E38A92AE05DF2910676CBAC9D300E6CFE19EA82C6316013F58E289A9"
            + "0D38341BAB33FFB0BB480C5FB9B1CD2EC5F3DB47E5A59C770AA62068FE7FC1AD"
    );

    static ushort[] Expand(ReadOnlySpan<byte> key)
    {
        var bytes = new byte[KeyLength];
        // The key must have 1 to 128 bytes: a longer one does not fit, and an empty one fails in
        // the loop below.
        key.CopyTo(bytes);
        // Each new byte is looked up from the one before it and the one a key's length back, their
        // sum cut to eight bits: with a key of ten bytes, byte 10 comes from bytes 9 and 0.
        for (int i = key.Length; i < KeyLength; i++)
            bytes[i] = s_permutation[(byte)(bytes[i - 1] + bytes[i - key.Length])];
        // The second pass runs downwards, as each byte needs the one above it already replaced.
        // With ten bytes `last` is 118: byte 118 is replaced by itself, then 117 to 0 each from
        // the next byte and the one ten further on.
        int last = KeyLength - key.Length;
        bytes[last] = s_permutation[bytes[last]];
        for (int i = last - 1; i >= 0; i--)
            bytes[i] = s_permutation[bytes[i + 1] ^ bytes[i + key.Length]];
        return Words(bytes);
    }

    static ushort[] Words(ReadOnlySpan<byte> bytes)
    {
        var words = new ushort[bytes.Length / 2];
        // The byte order is fixed, so the bytes 01 02 give 0x0201 on each processor and the
        // results agree.
        for (int i = 0; i < words.Length; i++)
            words[i] = BinaryPrimitives.ReadUInt16LittleEndian(bytes[(2 * i)..]);
        return words;
    }

    static void Write(ushort[] words, Span<byte> to)
    {
        for (int i = 0; i < words.Length; i++)
            BinaryPrimitives.WriteUInt16LittleEndian(to[(2 * i)..], words[i]);
    }

    /// <summary>What a word gets from the three before it.</summary>
    static int Mix(ushort[] r, int i) => (r[(i + 3) % 4] & r[(i + 2) % 4]) + (~r[(i + 3) % 4] & r[(i + 1) % 4]);

    /// <summary>
    /// Rounds count from 0, so these are the fifth and the eleventh. Both directions ask here and
    /// so stay in step.
    /// </summary>
    static bool IsMashedAfter(int round) => round is 4 or 10;

    static void EncryptBlock(ushort[] key, ushort[] r)
    {
        for (int round = 0; round < Rounds; round++)
        {
            for (int i = 0; i < 4; i++)
            {
                // Cut to 16 bits before the rotation, or higher bits would be shifted down into
                // the word. Turned left by 1, 0x8001 gives 0x0003.
                int sum = (ushort)(r[i] + key[4 * round + i] + Mix(r, i));
                r[i] = (ushort)(sum << s_turns[i] | sum >> 16 - s_turns[i]);
            }
            // `(i + 3) % 4` is the word before this one, and its value modulo 64 picks the key
            // word to add.
            for (int i = 0; i < 4 && IsMashedAfter(round); i++)
                r[i] += key[r[(i + 3) % 4] % key.Length];
        }
    }

    static void DecryptBlock(ushort[] key, ushort[] r)
    {
        // Undoes encryption backwards: last round first, word 3 before word 0, and mashing before
        // mixing. Only so does each word meet the neighbours it had when it was changed.
        for (int round = Rounds - 1; round >= 0; round--)
        {
            for (int i = 3; i >= 0 && IsMashedAfter(round); i--)
                r[i] -= key[r[(i + 3) % 4] % key.Length];
            for (int i = 3; i >= 0; i--)
            {
                // Rotates to the right; bits above the sixteenth fall away in the cast below, so
                // 0x0003 turned by 1 gives 0x8001 again.
                int turned = r[i] >> s_turns[i] | r[i] << 16 - s_turns[i];
                r[i] = (ushort)(turned - key[4 * round + i] - Mix(r, i));
            }
        }
    }

    public static byte[] Encrypt(ReadOnlySpan<byte> text, ReadOnlySpan<byte> key, ReadOnlySpan<byte> start)
    {
        // One to eight bytes are added, each holding their number: five bytes get three 3s, and a
        // full eight get eight 8s, so there is a padding to read in each case.
        int padding = BlockLength - text.Length % BlockLength;
        var bytes = new byte[text.Length + padding];
        text.CopyTo(bytes);
        bytes.AsSpan(text.Length).Fill((byte)padding);
        var expanded = Expand(key);
        var last = Words(start);
        for (int at = 0; at < bytes.Length; at += BlockLength)
        {
            var block = Words(bytes.AsSpan(at, BlockLength));
            // The block takes in the cipher block before it, or `start` for the first, which
            // therefore needs at least eight bytes.
            for (int i = 0; i < 4; i++)
                block[i] ^= last[i];
            EncryptBlock(expanded, block);
            Write(block, bytes.AsSpan(at));
            last = block;
        }
        return bytes;
    }

    public static byte[] Decrypt(ReadOnlySpan<byte> cipher, ReadOnlySpan<byte> key, ReadOnlySpan<byte> start)
    {
        // `Encrypt` gives at least one block and only whole ones, so another length cannot be
        // complete.
        if (cipher.Length == 0 || cipher.Length % BlockLength != 0)
            throw new CryptographicException("The text has been cut off.");
        var bytes = new byte[cipher.Length];
        var expanded = Expand(key);
        var last = Words(start);
        for (int at = 0; at < bytes.Length; at += BlockLength)
        {
            var read = Words(cipher.Slice(at, BlockLength));
            // A copy, because `DecryptBlock` works in place and the untouched cipher words are
            // needed for the next block.
            ushort[] block = [.. read];
            DecryptBlock(expanded, block);
            for (int i = 0; i < 4; i++)
                block[i] ^= last[i];
            Write(block, bytes.AsSpan(at));
            last = read;
        }
        int padding = bytes[^1];
        // The last byte must be 1 to 8, and as many bytes at the end must equal it. Another key
        // seldom leaves such an ending, hence the message.
        if (padding is 0 or > BlockLength || bytes.AsSpan(bytes.Length - padding).ContainsAnyExcept((byte)padding))
            throw new CryptographicException("The text belongs to another key.");
        return bytes[..^padding];
    }
}
