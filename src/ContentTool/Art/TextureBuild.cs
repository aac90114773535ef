/*
 * Rasters one SVG drawing, writes it as a PNG or a packed picture and answers path, ending and
 * options for the catalogue. Whether the path has an extension and which words occur in marks
 * decide format, density and alpha.
 */
namespace Corvel.ContentTool;

/// <summary>A single picture: of exactly the drawn size for code that reads it, else stored denser.</summary>
static class TextureBuild
{
    public static (string, string, string) Write(string drawing, string to, string path, string marks)
    {
        bool readable = marks.Contains("readable");
        bool isFile = Path.HasExtension(path);
        int density = readable || isFile || marks.Contains("single") ? 1 : 2;
        using var bitmap = Drawing.Raster(drawing, density, out var size);
        string name = isFile ? path : path + Engine.PackedPicture.Ending;
        string target = Path.Combine(to, name);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        bool premultiplied = !readable && !isFile;
        File.WriteAllBytes(target, isFile ? Drawing.ToPng(bitmap) : Drawing.Pack(bitmap, premultiplied));
        List<string> options = [];
        if (premultiplied)
            options.Add("premultiplied=true");
        if (readable)
            options.Add("readable=true");
        if (density > 1)
            options.Add($"density={density}");
        // In drawing units: 63.5 x 40 is stored as 127 x 80 pixels at density 2 and listed as
        // width=64 height=40.
        if (!isFile)
            options.Add($"width={MathF.Ceiling(size.Width)} height={MathF.Ceiling(size.Height)}");
        if (Drawing.IsOpaque(bitmap))
            options.Add("opaque=true");
        if (drawing.EndsWith("-tint.svg"))
            options.Add("tinted=true");
        if (marks.Contains("repeat"))
            options.Add("wrap=repeat");
        // Path and ending joined must give the name of the written file, as ContentBuild finds it
        // again that way.
        return isFile
            ? (path[..path.LastIndexOf('.')], Path.GetExtension(path), string.Join(' ', options))
            : (path, Engine.PackedPicture.Ending, string.Join(' ', options));
    }
}
