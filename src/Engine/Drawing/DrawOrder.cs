namespace Corvel.Engine;

/// <summary>All running renderers, far to near; equal depth in tree order.</summary>
/// <remarks>
/// Transforms, meshes and materials report their changes; nothing else is looked at between two pictures. What a sprite
/// needs for its four corners stands in one array in drawing order: walking over scattered objects costs more than the arithmetic.
/// </remarks>
static class DrawOrder
{
    struct Item
    {
        public Renderer Renderer;
        public Transform Transform;
        public Material? Material;
        public uint Layer;
        public bool IsSprite, HasNext; // another renderer of the same object follows
        public Rectangle Sprite;
        public Place Place;
    }

    [Flags] public enum News : byte { None, Moved = 1, Looks = 2 }

    static Item[] items = [], found = new Item[256];
    static News[] news = [];
    static int[] depths = [], waiting = [], tree = [], order = [], spare = []; // by slot; slots with news, in tree order, in drawing order
    static int count, waitingCount, treeVersion = -1;
    static bool unsorted;

    static DrawOrder() => Statics.OnReset(() =>
    {
        foreach (ref var item in items.AsSpan(0, count)) item.Renderer.Slot = item.Transform.Slot = -1;
        Array.Clear(items);
        (count, waitingCount, treeVersion, unsorted) = (0, 0, -1, false);
    });

    public static int Count => count;

    public static void Report(int slot, News what)
    {
        if (slot < 0) return;
        if (news[slot] == News.None) waiting[waitingCount++] = slot;
        news[slot] |= what;
    }

    /// <summary>Brings everything up to date; several cameras then draw from it.</summary>
    public static void Refresh()
    {
        if (treeVersion != Scenes.TreeVersion) Collect();
        for (int i = 0; i < waitingCount; i++)
            for (int slot = waiting[i]; ; slot++)
            {
                ref var item = ref items[slot];
                if ((news[slot] & News.Looks) != 0)
                {
                    item.Material = item.Renderer.Drawn;
                    item.IsSprite = item.Renderer.IsSprite(out item.Sprite);
                }
                news[slot] = News.None;
                ref readonly var world = ref item.Transform.World;
                item.Place = new Place(in world);
                int depth = DepthOf(item.IsSprite ? world.Z : item.Renderer.Depth);
                unsorted |= depth != depths[slot];
                depths[slot] = depth;
                if (!item.HasNext) break;
            }
        waitingCount = 0;
        if (unsorted) Sort();
    }

    public static unsafe void Draw(int mask, Batch batch)
    {
        Refresh();
        for (int i = 0; i < count; i++)
        {
            ref readonly var item = ref items[order[i]];
            if ((item.Layer & mask) == 0) continue;
            if (!item.IsSprite) item.Renderer.Write(batch);
            else if (item.Sprite.Color != 0) item.Sprite.Write(batch.Take(1, item.Material!), in item.Place); // 0: faded out
        }
        batch.Flush();
    }

    /// <summary>Steps of 0.0005, so that sums of floats that mean the same depth are equal. Near things come last.</summary>
    static int DepthOf(float z) => -(int)MathF.Round(Numbers.Clamp(z, -1e5f, 1e5f) * 2000);

    /// <summary>After a change of the tree all slots are given anew, in drawing order.</summary>
    static void Collect()
    {
        treeVersion = Scenes.TreeVersion;
        foreach (ref var item in items.AsSpan(0, count)) item.Renderer.Slot = item.Transform.Slot = -1;
        count = waitingCount = 0;
        foreach (var scene in Scenes.Loaded) foreach (var root in scene.roots) Collect(root);
        foreach (var root in Scenes.Kept.roots) Collect(root);
        if (items.Length < found.Length)
        {
            int size = found.Length;
            (items, news, depths, waiting, tree, order, spare) = (new Item[size], new News[size], new int[size], new int[size], new int[size], new int[size], new int[size]);
        }
        else Array.Clear(items);
        for (int i = 0; i < count; i++) (tree[i], depths[i]) = (i, DepthOf(found[i].Renderer.Depth));
        Sort();
        Array.Clear(news);
        for (int i = 0; i < count; i++)
        {
            items[i] = found[order[i]];
            items[i].Renderer.Slot = i;
            tree[order[i]] = i;
        }
        // renderers of one object stand beside each other in tree order, not always in drawing order: the transform reports the
        // first, which leads to the next as long as they are neighbours; else each has to be looked up through its own renderer
        for (int i = 0; i < count; i++)
        {
            var transform = items[i].Transform;
            if (transform.Slot < 0) transform.Slot = i;
            else if (i > 0 && ReferenceEquals(items[i - 1].Transform, transform)) items[i - 1].HasNext = true;
            Report(i, News.Looks);
        }
        Array.Clear(found, 0, count); // keeps nothing alive
        unsorted = true;
    }

    static void Collect(SceneObject o)
    {
        if (!o.Active) return;
        var components = o.components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is Renderer { IsRunning: true } renderer)
            {
                if (count == found.Length) Array.Resize(ref found, count * 2);
                found[count++] = new Item { Renderer = renderer, Transform = o.transform, Layer = 1u << o.Layer };
            }
        var children = o.children;
        for (int i = 0; i < children.Count; i++) Collect(children[i]);
    }

    /// <summary>Radix sort of the tree order: stable, 0.1 ms for 8,000.</summary>
    static void Sort()
    {
        unsorted = false;
        Span<int> sums = stackalloc int[2048];
        tree.AsSpan(0, count).CopyTo(order);
        for (int shift = 0; shift < 32; shift += 11)
        {
            sums.Clear();
            foreach (int depth in depths.AsSpan(0, count)) sums[Digit(depth, shift)]++;
            if (sums.Contains(count)) continue; // all the same
            int total = 0;
            foreach (ref int sum in sums) (sum, total) = (total, total + sum);
            foreach (int slot in order.AsSpan(0, count)) spare[sums[Digit(depths[slot], shift)]++] = slot;
            (order, spare) = (spare, order);
        }
    }

    static int Digit(int depth, int shift) => (int)((uint)(depth ^ int.MinValue) >> shift & 2047);
}
