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
        public int Next; // slot of another renderer of the same object, or -1
        public bool IsSprite;
        public bool IsSolid;
        public bool MayBeDivided;
        public Rectangle Sprite;
        public Place Place;
    }

    [Flags]
    public enum News : byte
    {
        None,
        Moved = 1,
        Looks = 2,
    }

    const float LeastDivided = 128 * 128; // units; smaller ones are drawn faster whole

    static Item[] items = [];
    static Item[] found = new Item[256];
    static News[] news = [];
    static Coverage.Parts?[] divided = []; // apart, because few have any
    static int[] depths = [];
    static int[] waiting = [];
    static int[] tree = [];
    static int[] order = [];
    static int[] spare = []; // by slot; slots with news, in tree order, in drawing order
    static int count;
    static int waitingCount;
    static int treeVersion = -1;
    static bool unsorted;

    static DrawOrder() =>
        Statics.OnReset(() =>
        {
            Forget();
            Array.Clear(items);
            Array.Clear(divided);
            count = 0;
            waitingCount = 0;
            treeVersion = -1;
            unsorted = false;
        });

    public static int Count => count;

    public static void Report(int slot, News what)
    {
        if (slot < 0)
            return;
        if (news[slot] == News.None)
            waiting[waitingCount++] = slot;
        news[slot] |= what;
    }

    /// <summary>Brings everything up to date; several cameras then draw from it.</summary>
    static void Refresh()
    {
        if (treeVersion != Scenes.TreeVersion)
            Collect();
        for (int i = 0; i < waitingCount; i++)
        for (int slot = waiting[i]; slot >= 0; )
        {
            ref var item = ref items[slot];
            if ((news[slot] & News.Looks) != 0)
            {
                item.Material = item.Renderer.Drawn;
                item.IsSprite = item.Renderer.IsSprite(out item.Sprite);
                item.IsSolid = item.IsSprite && item.Sprite.Color >> 24 == 255 && item.Material!.IsSolid;
                item.MayBeDivided =
                    item.IsSprite && item.Sprite.Area >= LeastDivided && item.Sprite.IsOfPicture && item.Material!.IsEmptyWithPicture;
                divided[slot] = null;
            }
            news[slot] = News.None;
            ref readonly var world = ref item.Transform.World;
            item.Place = new Place(in world);
            int depth = DepthOf(item.IsSprite ? world.Z : item.Renderer.Depth);
            unsorted |= depth != depths[slot];
            depths[slot] = depth;
            slot = item.Next;
        }
        waitingCount = 0;
        if (unsorted)
            Sort();
    }

    public static unsafe void Draw(int mask, Batch batch)
    {
        Refresh();
        for (int i = 0; i < count; i++)
        {
            ref readonly var item = ref items[order[i]];
            if ((item.Layer & mask) == 0)
                continue;
            if (!item.IsSprite)
                Write(item.Renderer, batch);
            else if (item.Sprite.Color == 0 || item.Material!.IsInvisible)
                continue; // faded out, or empty
            else if (item.MayBeDivided && item.Place.IsUpright && PartsOf(order[i]) is { IsWhole: false } parts)
                WriteParts(batch, in item, parts);
            else
                item.Sprite.Write(batch.Take(1, item.Material!, item.IsSolid), in item.Place);
        }
        batch.Flush();
    }

    /// <summary>None before the picture was read.</summary>
    static Coverage.Parts? PartsOf(int slot)
    {
        ref readonly var item = ref items[slot];
        ref var parts = ref divided[slot];
        var coverage = item.Material!.MainTexture?.Coverage;
        if (!ReferenceEquals(parts?.Of, coverage))
            parts = coverage?.Of(in item.Sprite);
        return parts;
    }

    static unsafe void WriteParts(Batch batch, in Item item, Coverage.Parts parts)
    {
        Write(batch, in item, parts.Mixed, false);
        if (parts.Opaque.Length == 0)
            return;
        bool isSolid = item.Sprite.Color >> 24 == 255 && item.Material!.Shader.IsPlain;
        if (isSolid)
            batch.EndRun();
        Write(batch, in item, parts.Opaque, isSolid);
        if (isSolid)
            batch.EndRun();
    }

    static unsafe void Write(Batch batch, in Item item, Coverage.Part[] parts, bool areSolid)
    {
        var to = batch.Take(parts.Length, item.Material!, areSolid);
        foreach (ref readonly var part in parts.AsSpan())
        {
            item.Sprite.Cut(in part).Write(to, in item.Place);
            to += 4;
        }
    }

    /// <summary>One that fails is missing from the picture, the others are not.</summary>
    static void Write(Renderer renderer, Batch batch)
    {
        try
        {
            renderer.Write(batch);
        }
        catch (Exception e)
        {
            Log.Exception(e, renderer);
        }
    }

    /// <summary>Steps of 0.0005, so that sums of floats that mean the same depth are equal. Near things come last.</summary>
    static int DepthOf(float z) => -(int)MathF.Round(z * 2000);

    static void Forget()
    {
        foreach (ref var item in items.AsSpan(0, count))
            item.Renderer.Slot = item.Transform.Slot = -1;
    }

    /// <summary>After a change of the tree all slots are given anew, in drawing order.</summary>
    static void Collect()
    {
        treeVersion = Scenes.TreeVersion;
        Forget();
        count = waitingCount = 0;
        var scenes = Scenes.Loaded;
        for (int i = 0; i < scenes.Count; i++)
            foreach (var root in scenes[i].roots)
                Collect(root);
        foreach (var root in Scenes.Kept.roots)
            Collect(root);
        if (items.Length < found.Length)
        {
            int size = found.Length;
            items = new Item[size];
            news = new News[size];
            divided = new Coverage.Parts?[size];
            depths = new int[size];
            waiting = new int[size];
            tree = new int[size];
            order = new int[size];
            spare = new int[size];
        }
        for (int i = 0; i < count; i++)
            (tree[i], depths[i]) = (i, DepthOf(found[i].Renderer.Depth));
        Sort();
        Array.Clear(news);
        for (int i = 0; i < count; i++)
        {
            items[i] = found[order[i]];
            items[i].Renderer.Slot = i;
            tree[order[i]] = i;
        }
        Array.Clear(items, count, items.Length - count); // keeps nothing alive
        Array.Clear(found, 0, count);
        for (int i = count - 1; i >= 0; i--) // the transform reports one of its renderers, which leads to the others
        {
            var transform = items[i].Transform;
            items[i].Next = transform.Slot;
            transform.Slot = i;
            Report(i, News.Looks);
        }
        unsorted = true;
    }

    static void Collect(SceneObject o)
    {
        if (!o.Active)
            return;
        var components = o.components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is Renderer { IsRunning: true } renderer)
            {
                if (count == found.Length)
                    Array.Resize(ref found, count * 2);
                found[count++] = new Item
                {
                    Renderer = renderer,
                    Transform = o.transform,
                    Layer = 1u << o.Layer,
                };
            }
        var children = o.children;
        for (int i = 0; i < children.Count; i++)
            Collect(children[i]);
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
            foreach (int depth in depths.AsSpan(0, count))
                sums[Digit(depth, shift)]++;
            if (sums.Contains(count))
                continue; // all the same
            int total = 0;
            foreach (ref int sum in sums)
                (sum, total) = (total, total + sum);
            foreach (int slot in order.AsSpan(0, count))
                spare[sums[Digit(depths[slot], shift)]++] = slot;
            (order, spare) = (spare, order);
        }
    }

    static int Digit(int depth, int shift) => (int)((uint)(depth ^ int.MinValue) >> shift & 2047);
}
