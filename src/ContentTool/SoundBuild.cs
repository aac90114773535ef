/*
 * Copies a sound unchanged to the output folder and returns its name without extension, the
 * extension and an options text, which is filled only for a non-empty .ogg by decoding it once.
 */
using System.Globalization;
using NVorbis;

namespace Corvel.ContentTool;

/// <summary>Sounds are shipped as they are; the catalogue tells their length and loudest sample.</summary>
static class SoundBuild
{
    public static (string, string, string) Write(string file, string to, string name)
    {
        string target = Path.Combine(to, name);
        string options = "";
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.Copy(file, target, true);
        if (name.EndsWith(".ogg") && new FileInfo(file).Length > 0)
        {
            using var reader = new VorbisReader(file);
            var piece = new float[16384];
            float peak = 0;
            int n;
            // Only the first n floats are fresh; the rest of the buffer may still hold the read
            // before.
            while ((n = reader.ReadSamples(piece, 0, piece.Length)) > 0)
                for (int i = 0; i < n; i++)
                    peak = MathF.Max(peak, MathF.Abs(piece[i]));
            // The invariant culture keeps a point as decimal sign; 66150 samples at 44100 a second
            // give length=1.5.
            options = string.Create(
                CultureInfo.InvariantCulture,
                $"length={reader.TotalSamples / (double)reader.SampleRate:0.###} peak={peak:0.##}"
            );
        }
        // Cuts off four characters, so the name needs a three-letter extension: "a/hit.ogg" gives
        // "a/hit" and ".ogg".
        return (name[..^4], name[^4..], options);
    }
}
