/*
 * Packs a folder of pictures and Vorbis sounds into one .film file. In the file follow one another
 * the mark, the header's length in four bytes, a JSON header, a table with the eight-byte offset
 * of each picture, the pictures and the sounds. Write reads and checks all its input before it
 * creates the target, so faulty input leaves no half-written film. Encode gives it the bytes and
 * size of each picture, either unchanged or redrawn as JPEG.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Xml.Linq;
using NVorbis;
using SkiaSharp;

namespace Corvel.ContentTool;

/// <summary>
/// A film from a folder: its pictures in the natural order of their names, and `film.xml`, which says how many there are a second and
/// lists a sound for each language.
/// </summary>
static class FilmBuild
{
    public const string Document = "film.xml";
    /// <summary>
    /// Applies to pictures turned into JPEG here; finished ones keep the quality they came with.
    /// </summary>
    const int Quality = 88;

    /// <summary>
    /// The document comes first, then the other files of its folder in ordinal order, so that the
    /// list does not depend on how the file system enumerates them.
    /// </summary>
    public static string[] Inputs(string document) =>
        [document, .. Directory.EnumerateFiles(Path.GetDirectoryName(document)!).Where(f => f != document).Order(StringComparer.Ordinal)];

    /// <summary>
    /// Endings are compared with their case, so ".PNG" does not count as a picture.
    /// </summary>
    static bool IsPicture(string file) => Path.GetExtension(file) is ".svg" or ".png" or ".jpg" or ".webp";

    /// <summary>Stands in the film as it is.</summary>
    static bool IsFinished(string file) => Path.GetExtension(file) is ".jpg" or ".webp";

    public static (string, string, string) Write(string document, string to, string path)
    {
        var film = XDocument.Load(document, LoadOptions.SetLineInfo).Root!;
        // Read with the invariant culture, so that "23.976" means the same on each machine; a
        // missing rate is 24.
        if (!double.TryParse((string?)film.Attribute("rate") ?? "24", CultureInfo.InvariantCulture, out double rate) || rate <= 0)
            throw new InvalidDataException("the rate of a film is a number above 0");
        string folder = Path.GetDirectoryName(document)!;
        var files = Directory.GetFiles(folder).Where(IsPicture).ToArray();
        if (files.Length == 0)
            throw new InvalidDataException("a film needs pictures");
        // A picture's place in this array is its number in the film, and the first one settles
        // codec and size.
        Array.Sort(files, AtlasBuild.CompareNaturally);
        // The header names one codec for the whole film. JPEG, PNG and SVG may be mixed, since the
        // latter two become JPEG, but nothing here turns a picture into WebP or out of it.
        bool isWebp = files[0].EndsWith(".webp");
        if (files.Any(f => f.EndsWith(".webp") != isWebp))
            throw new InvalidDataException("either all pictures of a film are WebP or none");

        SKSizeI size = default;
        var pictures = new List<byte[]>(files.Length);
        foreach (string file in files)
        {
            pictures.Add(Encode(file, out var own));
            if (size.IsEmpty)
                size = own;
            else if (own != size)
                throw new InvalidDataException(
                    $"'{Path.GetFileName(file)}' is {own.Width} x {own.Height}, the first picture {size.Width} x {size.Height}"
                );
        }
        List<(string Language, int Channels, int Frequency, byte[] Bytes)> sounds = [];
        foreach (var sound in film.Elements("sound"))
        {
            // Without a file attribute this is the folder itself, which File.Exists denies, so
            // that case ends in the same exception.
            string file = Path.Combine(folder, (string?)sound.Attribute("file") ?? "");
            if (!File.Exists(file))
                throw new InvalidDataException($"there is no sound '{(string?)sound.Attribute("file")}'");
            // The reader is needed for channels and sample rate alone; the sound goes into the
            // film as the bytes of its file.
            using var reader = new VorbisReader(file);
            sounds.Add(((string?)sound.Attribute("language") ?? "", reader.Channels, reader.SampleRate, File.ReadAllBytes(file)));
        }

        // Sounds have no entry in the offset table. Their sizes stand here in the order in which
        // they are written, so each can be found by adding up.
        byte[] header = JsonSerializer.SerializeToUtf8Bytes(
            new
            {
                width = size.Width,
                height = size.Height,
                rate,
                pictures = pictures.Count,
                codec = isWebp ? "webp" : "jpeg",
                sounds = sounds.Select(static s => new
                {
                    language = s.Language,
                    channels = s.Channels,
                    frequency = s.Frequency,
                    size = s.Bytes.Length,
                }),
            }
        );

        string target = Path.Combine(to, path + ".film");
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        using var stream = File.Create(target);
        stream.Write(Encoding.ASCII.GetBytes(FilmClip.Mark));
        // One buffer serves twice: its first four bytes for the header's length, then all eight
        // for each offset.
        Span<byte> number = stackalloc byte[8];
        BinaryPrimitives.WriteInt32LittleEndian(number, header.Length);
        stream.Write(number[..4]);
        stream.Write(header);
        // The stream now stands where the table begins, and the first picture follows the table.
        // At position 200 with 3 pictures that is 200 + 24 = 224; if the first has 1000 bytes, the
        // second starts at 1224.
        long place = stream.Position + pictures.Count * 8L;
        foreach (byte[] picture in pictures)
        {
            BinaryPrimitives.WriteInt64LittleEndian(number, place);
            stream.Write(number);
            place += picture.Length;
        }
        foreach (byte[] picture in pictures)
            stream.Write(picture);
        foreach (var sound in sounds)
            stream.Write(sound.Bytes);
        // The length is in seconds: 100 pictures at 24 a second give "length=4.167".
        return (path, ".film", string.Create(CultureInfo.InvariantCulture, $"length={pictures.Count / rate:0.###}"));
    }

    static byte[] Encode(string file, out SKSizeI size)
    {
        // The codec is opened just to learn the size and to refuse what is no picture; encoding
        // again would cost quality.
        if (IsFinished(file))
        {
            using var codec = SKCodec.Create(file) ?? throw new InvalidDataException($"'{Path.GetFileName(file)}' is no picture");
            size = codec.Info.Size;
            return File.ReadAllBytes(file);
        }
        using var drawn = file.EndsWith(".svg")
            ? Drawing.Raster(file, 1, out _)
            : SKBitmap.Decode(file) ?? throw new InvalidDataException($"'{Path.GetFileName(file)}' is no picture");
        size = drawn.Info.Size;
        // JPEG has no transparency, so the picture is laid on white first; see-through places come
        // out white.
        using var solid = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using (var canvas = new SKCanvas(solid))
        {
            canvas.Clear(SKColors.White);
            canvas.DrawBitmap(drawn, 0, 0, SKSamplingOptions.Default);
        }
        using var image = SKImage.FromBitmap(solid);
        using var bytes = image.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return bytes.ToArray();
    }
}
