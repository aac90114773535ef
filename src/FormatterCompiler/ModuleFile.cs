/*
 * Writes a persisted assembly to disk, along with its symbols when asked. The image is first built
 * in memory, and then the module's identity in it is replaced by a hash of the image. Symbols are
 * written before that, because the image's debug directory has to name them.
 */
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Security.Cryptography;

namespace Corvel.FormatterCompiler;

/// <summary>Writes a module whose identity follows from its content.</summary>
static class ModuleFile
{
    const int IdentityLength = 16;

    public static void Write(PersistedAssemblyBuilder assembly, string filePath, bool writeSymbols)
    {
        var metadata = assembly.GenerateMetadata(out var code, out var fieldData, out var symbols);
        var debug = writeSymbols ? WriteSymbols(symbols, metadata, Path.ChangeExtension(filePath, ".pdb")) : null;
        var builder = new ManagedPEBuilder(
            new PEHeaderBuilder(imageCharacteristics: Characteristics.Dll | Characteristics.ExecutableImage),
            new MetadataRootBuilder(metadata),
            code,
            fieldData,
            debugDirectoryBuilder: debug,
            deterministicIdProvider: _ => new BlobContentId(Guid.AllBitsSet, 0) // only its time stamp is used
        );
        var content = new BlobBuilder();
        builder.Serialize(content);
        byte[] bytes = content.ToArray();
        var identity = FindIdentity(bytes);
        identity.Clear(); // the builder has drawn a random one
        // The hash covers the image with a zeroed identity, and its first 16 of 32 bytes fill the
        // place of the GUID. The span is a window into bytes, so this changes what is written
        // below.
        SHA256.HashData(bytes).AsSpan(0, IdentityLength).CopyTo(identity);
        File.WriteAllBytes(filePath, bytes);
    }

    static Span<byte> FindIdentity(byte[] bytes)
    {
        using var file = new PEReader(new MemoryStream(bytes));
        var metadata = file.GetMetadataReader();
        int heap = file.PEHeaders.MetadataStartOffset + metadata.GetHeapMetadataOffset(HeapIndex.Guid);
        int number = metadata.GetHeapOffset(metadata.GetModuleDefinition().Mvid); // this heap counts its entries, from 1
        // Entry 1 starts at the heap itself and entry 2 starts 16 bytes further on.
        return bytes.AsSpan(heap + (number - 1) * IdentityLength, IdentityLength);
    }

    static DebugDirectoryBuilder WriteSymbols(MetadataBuilder symbols, MetadataBuilder metadata, string filePath)
    {
        // The symbols refer to rows of the assembly's metadata tables, hence the row counts; the
        // default handle means that there is no entry point.
        var builder = new PortablePdbBuilder(symbols, metadata.GetRowCounts(), default, blobs =>
        {
            using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
            foreach (var blob in blobs)
                hash.AppendData(blob.GetBytes());
            return BlobContentId.FromHash(hash.GetHashAndReset());
        });
        var content = new BlobBuilder();
        var identity = builder.Serialize(content);
        File.WriteAllBytes(filePath, content.ToArray());
        var debug = new DebugDirectoryBuilder();
        // Ties the image to its symbols by their identity; only the file name is recorded, without
        // the folder.
        debug.AddCodeViewEntry(Path.GetFileName(filePath), identity, builder.FormatVersion);
        return debug;
    }
}
