/*
 * Checks when textures and their memory go away: on destruction, on ReleaseUnused, and when a
 * destroyed tree is still partly referenced. The constructor puts one small picture into an asset
 * root. The tests of memory depend on the garbage collector, so they create their objects in
 * separate methods and keep a strict order of collecting, waiting for finalizers and running a
 * frame.
 */
using System.Runtime.CompilerServices;

namespace Corvel.Engine.Tests.Content;

public sealed class ReleaseTests : IDisposable
{
    readonly TestHost host = new();
    readonly string folder;

    public ReleaseTests()
    {
        folder = Path.Combine(host.DataFolder, "res");
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, "Plum.png"), new Texture(2, 1, [1, 2, 3, 255, 4, 5, 6, 255]).ToPng());
        Assets.AddRoot(folder);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Destroying_a_shared_picture_frees_only_its_data()
    {
        var plum = Assets.ByPath<Texture>("Plum")!;
        // Four bytes make a pixel, so index 4 is the first byte of the second one.
        Assert.Equal(4, plum.Pixels[4]);
        EngineObject.DestroyNow(plum);
        EngineObject.Destroy(plum);
        host.Frame();
        Assert.True(plum != null);
        // The shared asset survives both calls, and its pixels are there again when asked for.
        Assert.Equal(4, plum!.Pixels[4]);
        Assert.Same(plum, Assets.ByPath<Texture>("Plum"));
        var own = EngineObject.Copy(plum);
        EngineObject.DestroyNow(own);
        Assert.True(own == null);
    }

    [Fact]
    public void What_nobody_holds_gives_its_memory_back()
    {
        GC.Collect(); // what earlier tests left
        GC.WaitForPendingFinalizers();
        host.Frame();
        int before = Graphics.TextureCount;
        // Reading Handle in there creates the graphics texture that raises the count by one.
        UseAndForget();
        Assert.Equal(before + 1, Graphics.TextureCount);
        var release = Assets.ReleaseUnused();
        Assert.Same(release, Assets.ReleaseUnused());
        host.Frame();
        Assert.True(release.IsDone);
        GC.WaitForPendingFinalizers();
        // The count is back only after the finalizers have run and another frame has passed.
        host.Frame();
        Assert.Equal(before, Graphics.TextureCount);
    }

    [Fact]
    public void Who_still_holds_a_part_of_a_destroyed_tree_holds_none_of_its_pictures()
    {
        var (held, picture) = ShowAndDestroy();
        host.Frame();
        GC.Collect();
        Assert.False(picture.IsAlive);
        Assert.True(held == null);
        // Keeps the lamp reachable during the collection; without it the picture could vanish for
        // the wrong reason.
        GC.KeepAlive(held);
    }

    /// <summary>
    /// Inlined, its locals could live on in the caller and keep the picture reachable.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static (Component, WeakReference) ShowAndDestroy()
    {
        var room = new SceneObject("Room");
        var wall = new SceneObject("Wall", room).Add<MeshPainter>();
        var lamp = new SceneObject("Lamp", room).Add<MeshPainter>();
        var picture = new Texture(1, 1);
        wall.SharedMaterial = new Material { MainTexture = picture };
        EngineObject.Destroy(room);
        return (lamp, new WeakReference(picture));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void UseAndForget() => Assert.NotEqual(0u, Assets.ByPath<Texture>("Plum")!.Handle);
}
