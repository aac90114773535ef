using System.Text.Json;

namespace Corvel.Downloads.Manifest;

/// <summary>What the host offers.</summary>
public sealed class ServerManifest : Manifest
{
    public const string Filename = "Manifest.json";
    const long LargestFile = 64 << 20;

    static readonly JsonDocumentOptions s_lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    public override string LocalFileName => Filename;

    /// <summary>Not, for example, the page by which a hotel's network answers every address.</summary>
    public static bool IsManifest(string file)
    {
        try
        {
            if (new FileInfo(file).Length > LargestFile)
                return false;
            using var stream = File.OpenRead(file);
            using var document = JsonDocument.Parse(stream, s_lenient);
            return document.RootElement.ValueKind == JsonValueKind.Object;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
