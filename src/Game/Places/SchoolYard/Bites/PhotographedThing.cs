namespace Corvel.QZB;

/// <summary>One thing that lies on a dish, as it looks alone: the places of its pixels in a photograph, and four bytes of colour for each.</summary>
public sealed record PhotographedThing(List<int> Places, List<byte> Colors)
{
    public void PaintOver(byte[] pixels)
    {
        for (int i = 0; i < Places.Count; i++)
            PaintOver(pixels.AsSpan(Places[i] * 4, 4), i);
    }

    /// <summary>False where the thing is not.</summary>
    public bool TryPaintOver(Span<byte> pixel, int place)
    {
        int at = Places.BinarySearch(place); // a photograph is read row by row
        if (at < 0)
            return false;
        PaintOver(pixel, at);
        return true;
    }

    void PaintOver(Span<byte> into, int at)
    {
        float alpha = Colors[at * 4 + 3] / 255f;
        float below = into[3] / 255f * (1 - alpha);
        for (int c = 0; c < 3; c++)
            into[c] = (byte)((Colors[at * 4 + c] * alpha + into[c] * below) / (alpha + below));
        into[3] = (byte)((alpha + below) * 255);
    }
}
