namespace Corvel.Extensions;

public static class StreamExtensions
{
    /// <summary>Where the bytes first stand, or -1. Bytes of a match that broke off are not looked at again.</summary>
    public static long IndexOf(this Stream self, IList<byte> value)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(value);
        if (!self.CanRead)
            throw new NotSupportedException("The self does not support reading.");
        int length = value.Count;
        int k = 0;
        for (int next; (next = self.ReadByte()) >= 0; )
            if (next != value[k])
                k = 0;
            else if (++k == length)
                return self.Position - length;
        return -1;
    }
}
