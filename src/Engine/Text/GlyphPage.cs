namespace Corvel.Engine;

/// <summary>A texture full of white glyphs. Only new ones are sent to the card.</summary>
sealed unsafe class GlyphPage() : Texture(Side, Side)
{
    public const int Side = 1024;

    int x = 1;
    int y = 1;
    int row;

    /// <summary>What texts without a material of their own use.</summary>
    public Material Plain => field ??= new Material { Name = "Glyphs", MainTexture = this };

    /// <summary>Without pixels: each glyph brings the clear ones around it.</summary>
    private protected override uint Create() => Graphics.Device.CreateTexture(Side, Side, null, false, false);

    /// <summary>A free place with a pixel around it; false when the page is full.</summary>
    public bool TryReserve(int width, int height, out int left, out int bottom)
    {
        if (x + width + 1 > Side)
        {
            x = 1;
            y = y + row + 1;
            row = 0;
        }
        left = x;
        bottom = y;
        if (y + height + 1 > Side)
            return false;
        x = x + width + 1;
        row = Math.Max(row, height);
        return true;
    }

    public void Write(int left, int bottom, int width, int height, byte[] pixels)
    {
        int row = (width + 2) * 4;
        var framed = new byte[row * (height + 2)];
        for (int y = 0; y < height; y++)
            pixels.AsSpan(y * width * 4, width * 4).CopyTo(framed.AsSpan((y + 1) * row + 4));
        fixed (byte* p = framed)
            Graphics.Device.UpdateTexture(Handle, new AreaInt(left - 1, bottom - 1, width + 2, height + 2), p, false);
        Graphics.Now.TextureUploads++;
        Graphics.Now.TextureBytes += framed.Length;
    }
}
