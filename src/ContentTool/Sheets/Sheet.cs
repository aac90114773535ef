/*
 * Draws SVG files into one PNG contact sheet, up to eight in a row. Paths come from the arguments,
 * where a directory stands for its *.svg files in ordinal order. It returns 1, and writes nothing,
 * when no path was given, otherwise 0.
 */
using SkiaSharp;

namespace Corvel.ContentTool;

/// <summary>Many drawings side by side, to be looked at.</summary>
static class Sheet
{
    public static int Draw(string[] args, string to)
    {
        const int Cell = 180;
        List<string> files = [];
        for (int i = 0; i < args.Length; i++)
        {
            if (args[i].StartsWith('-'))
            {
                // An argument with a leading dash is skipped together with the one after it, as an
                // option and its value.
                i++;
                continue;
            }
            if (Directory.Exists(args[i]))
                files.AddRange(Directory.GetFiles(args[i], "*.svg").Order(StringComparer.Ordinal));
            else
                files.Add(args[i]);
        }
        if (files.Count == 0)
        {
            Console.Error.WriteLine("No drawings given.");
            return 1;
        }
        int columns = Math.Min(files.Count, 8);
        // Rounds up, so a part-filled last row gets its space: 9 files give 8 columns and (9 + 7)
        // / 8 = 2 rows.
        int rows = (files.Count + columns - 1) / columns;
        using var sheet = new SKBitmap(columns * Cell, rows * Cell);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(0xFF, 0xF1, 0xDC));
        for (int i = 0; i < files.Count; i++)
        {
            using var svg = Drawing.Load(files[i]);
            var bounds = svg.Picture!.CullRect;
            // Leaves 6 pixels free on either side and only shrinks: a drawing 336 wide gets 168 /
            // 336 = 0.5, one 100 wide stays at 1.
            float scale = Math.Min(1, (Cell - 12) / Math.Max(bounds.Width, bounds.Height));
            canvas.Save();
            // The steps act on the picture in reverse order: its middle goes to the origin, is
            // scaled there, then moves to the middle of the cell.
            canvas.Translate(i % columns * Cell + Cell / 2f, i / columns * Cell + Cell / 2f);
            canvas.Scale(scale);
            canvas.Translate(-bounds.MidX, -bounds.MidY);
            canvas.DrawPicture(svg.Picture);
            canvas.Restore();
        }
        using var image = SKImage.FromBitmap(sheet);
        File.WriteAllBytes(to, image.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        return 0;
    }
}
