using System.Text;
using Corvel.Downloads.Extensions;

namespace Corvel.Downloads;

/// <summary>Tells from a bundle's header whether the file is whole.</summary>
public class AssetBundleInfo
{
    const string Tag = "AssetBundleInfo";
    const int SignatureLength = 8;

    public static class FileSignatures
    {
        public static readonly byte[] Streamed = Bundle.Signature;
        public static readonly byte[] Raw = "CorvelRw"u8.ToArray();
    }

    readonly string _filePath;

    public AssetBundleInfo(string filePath)
    {
        _filePath = filePath;
        ReadHeader();
    }

    public AssetBundleFormat Format { get; set; }

    /// <summary>A known kind of bundle, as long as its header says.</summary>
    public bool IsValid { get; set; }

    void ReadHeader()
    {
        if (!File.Exists(_filePath))
            return;
        using var stream = File.OpenRead(_filePath);
        using var reader = new BinaryReader(stream, Encoding.Latin1);
        byte[] signature = reader.ReadBytes(SignatureLength);
        stream.Position = 0;
        if (signature.AsSpan().SequenceEqual(FileSignatures.Streamed))
        {
            var header = reader.ReadStructure<StreamedHeader>();
            Apply(header.Format, header.FileSize, stream.Length);
        }
        else if (signature.AsSpan().SequenceEqual(FileSignatures.Raw))
        {
            Zizorada.LogErrorFormat(
                Tag,
                "The bundle '{0}' has the old raw format: build it again with engine version 5.3 or later.",
                _filePath
            );
            var header = reader.ReadStructure<RawHeader>();
            Apply(header.Format, header.FileSize, stream.Length);
        }
    }

    void Apply(int format, long declared, long length)
    {
        Format = (AssetBundleFormat)format;
        IsValid = declared == length;
    }
}
