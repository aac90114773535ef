/*
 * Names the engine counters that can be watched, one class for each. The base class decides how
 * the average is shown: memory recorders convert bytes to MiB, render recorders give the number as
 * it is. Statistics creates them by reflection, so each needs its constructor without parameters.
 * A class's full name is its id: after a rename or a move to another namespace, a saved choice no
 * longer finds it and passes it over.
 */
namespace Corvel.Debugging.Dashboard.Statistics.Profilers;

// The statistics tab lists them in this order, and keeps a choice by their names.

public sealed class AudioReservedMemoryRecorder() : MemoryRecorder("Audio Reserved Memory");

/// <summary>
/// An average of 3145728 bytes is shown as 3.
/// </summary>
public sealed class AudioUsedMemoryRecorder() : MemoryRecorder("Audio Used Memory");

/// <summary>
/// Being an average, a count can have a fraction: 100, 101 and 101 calls give 100.67.
/// </summary>
public sealed class DrawCallsCountRecorder() : RenderRecorder("Draw Calls Count");

public sealed class GcReservedMemoryRecorder() : MemoryRecorder("GC Reserved Memory");

public sealed class GcUsedMemoryRecorder() : MemoryRecorder("GC Used Memory");

public sealed class GfxReservedMemoryRecorder() : MemoryRecorder("Gfx Reserved Memory");

public sealed class GfxUsedMemoryRecorder() : MemoryRecorder("Gfx Used Memory");

/// <summary>
/// Bytes, but a render recorder: an average of 2097152 is shown as that number, not as 2.
/// </summary>
public sealed class IndexBufferUploadInFrameBytesRecorder() : RenderRecorder("Index Buffer Upload In Frame Bytes");

public sealed class IndexBufferUploadInFrameCountRecorder() : RenderRecorder("Index Buffer Upload In Frame Count");

public sealed class ProfilerReservedMemoryRecorder() : MemoryRecorder("Profiler Reserved Memory");

public sealed class ProfilerUsedMemoryRecorder() : MemoryRecorder("Profiler Used Memory");

public sealed class RenderTexturesBytesRecorder() : RenderRecorder("Render Textures Bytes");

public sealed class RenderTexturesChangesCountRecorder() : RenderRecorder("Render Textures Changes Count");

public sealed class RenderTexturesCountRecorder() : RenderRecorder("Render Textures Count");

/// <summary>
/// The string goes to the counter exactly as written, with "SetPass" in one word; the id comes from
/// the class name and does not depend on it.
/// </summary>
public sealed class SetPassCallsCountRecorder() : RenderRecorder("SetPass Calls Count");

public sealed class ShadowCastersCountRecorder() : RenderRecorder("Shadow Casters Count");

public sealed class SystemUsedMemoryRecorder() : MemoryRecorder("System Used Memory");

public sealed class TotalBatchesCountRecorder() : RenderRecorder("Total Batches Count");

public sealed class TotalReservedMemoryRecorder() : MemoryRecorder("Total Reserved Memory");

/// <summary>
/// One of the three counters that Statistics watches by default, with the triangles and vertices.
/// </summary>
public sealed class TotalUsedMemoryRecorder() : MemoryRecorder("Total Used Memory");

public sealed class TrianglesCountRecorder() : RenderRecorder("Triangles Count");

public sealed class UsedBuffersBytesRecorder() : RenderRecorder("Used Buffers Bytes");

public sealed class UsedBuffersCountRecorder() : RenderRecorder("Used Buffers Count");

public sealed class UsedTexturesBytesRecorder() : RenderRecorder("Used Textures Bytes");

public sealed class UsedTexturesCountRecorder() : RenderRecorder("Used Textures Count");

public sealed class VertexBufferUploadInFrameBytesRecorder() : RenderRecorder("Vertex Buffer Upload In Frame Bytes");

public sealed class VertexBufferUploadInFrameCountRecorder() : RenderRecorder("Vertex Buffer Upload In Frame Count");

public sealed class VerticesCountRecorder() : RenderRecorder("Vertices Count");

public sealed class VideoReservedMemoryRecorder() : MemoryRecorder("Video Reserved Memory");

public sealed class VideoUsedMemoryRecorder() : MemoryRecorder("Video Used Memory");
