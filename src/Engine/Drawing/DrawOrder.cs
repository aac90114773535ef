namespace Corvel.Engine;

/// <summary>All running renderers, far to near; equal depth in tree order.</summary>
/// <remarks>
/// Transforms, meshes and materials report their changes; nothing else is looked at between two pictures. What a picture needs of
/// each sprite stands in one array in drawing order: walking over scattered objects costs more than the arithmetic.
/// </remarks>
static class DrawOrder
{
    /// <summary>What each picture reads.</summary>
    struct Item
    {
        public Material? Material;
        public uint Layer;
        public uint Color;
        public bool IsPlain; // a sprite that is drawn as it stands, without a question
        public bool IsSolid;
        public Corners Corners;
    }

    /// <summary>Where it stands: all that most moves change.</summary>
    struct Spot
    {
        public float X;
        public float Y;
        public float Z;
        public bool IsAll; // nothing else hangs at the place of its object
    }

    /// <summary>Where it comes from, for when something has changed.</summary>
    struct Source
    {
        public Renderer Renderer;
        public Transform Transform;
        public Coverage.Parts? Parts;
        public int Next; // slot of another renderer of the same object, or -1
        public bool IsSprite;
        public bool MayBeDivided;
        public Rectangle Sprite;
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
    static Spot[] spots = [];
    static Source[] sources = [];
    static Source[] found = new Source[256];
    static News[] news = [];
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
            Array.Clear(sources);
            count = 0;
            waitingCount = 0;
            treeVersion = -1;
            unsorted = false;
        });

    public static void Report(int slot, News what)
    {
        if (slot < 0)
            return;
        if (news[slot] == News.None)
            waiting[waitingCount++] = slot;
        news[slot] |= what;
    }

    /// <summary>The object stands elsewhere, turned and sized as before.</summary>
    public static void Move(int slot, in Affine world)
    {
        if (slot < 0)
            return;
        ref var spot = ref spots[slot];
        if (!spot.IsAll || spot.Z != world.Z)
        {
            Report(slot, News.Moved);
            return;
        }
        spot.X = world.X;
        spot.Y = world.Y;
    }

    /// <summary>Brings everything up to date; several cameras then draw from it.</summary>
    static void Refresh()
    {
        if (treeVersion != Scenes.TreeVersion)
            Collect();
        for (int i = 0; i < waitingCount; i++)
        for (int slot = waiting[i]; slot >= 0; slot = sources[slot].Next)
        {
            if ((news[slot] & News.Looks) != 0)
                Look(slot);
            news[slot] = News.None;
            Place(slot);
        }
        waitingCount = 0;
        if (unsorted)
            Sort();
    }

    static void Look(int slot)
    {
        ref var source = ref sources[slot];
        ref var item = ref items[slot];
        var material = source.Renderer.Drawn;
        source.IsSprite = source.Renderer.IsSprite(out source.Sprite);
        source.MayBeDivided =
            source.IsSprite && source.Sprite.Area >= LeastDivided && source.Sprite.IsOfPicture && material!.IsEmptyWithPicture;
        source.Parts = null;
        item.Material = material;
        item.Color = source.Sprite.Color;
        item.IsPlain = source.IsSprite && !source.MayBeDivided && item.Color != 0 && material!.MainTexture is not TargetTexture;
        item.IsSolid = source.IsSprite && item.Color >> 24 == 255 && material!.IsSolid;
    }

    static void Place(int slot)
    {
        ref var source = ref sources[slot];
        ref readonly var world = ref source.Transform.World;
        items[slot].Corners = new Corners(in source.Sprite, in world);
        spots[slot] = new Spot
        {
            X = world.X,
            Y = world.Y,
            Z = world.Z,
            IsAll = source.IsSprite && source.Next < 0,
        };
        int depth = DepthOf(source.IsSprite ? world.Z : source.Renderer.Depth);
        unsorted |= depth != depths[slot];
        depths[slot] = depth;
    }

    public static unsafe void Draw(int mask, Batch batch)
    {
        Refresh();
        for (int i = 0; i < count; i++)
        {
            int slot = order[i];
            ref readonly var item = ref items[slot];
            if ((item.Layer & mask) == 0)
                continue;
            if (item.IsPlain)
                item.Corners.Write(batch.Take(1, item.Material!, item.IsSolid), spots[slot].X, spots[slot].Y, item.Color);
            else if (!sources[slot].IsSprite)
                Write(sources[slot].Renderer, batch);
            else if (item.Color != 0 && !item.Material!.IsInvisible) // else faded out, or empty
                WriteSprite(slot, batch);
        }
        batch.Flush();
    }

    /// <summary>In parts where that is less work.</summary>
    static unsafe void WriteSprite(int slot, Batch batch)
    {
        ref var source = ref sources[slot];
        var material = items[slot].Material!;
        ref readonly var world = ref source.Transform.World;
        if (!source.MayBeDivided || world.XY != 0 || world.YX != 0 || PartsOf(ref source, material) is not { IsWhole: false } parts)
        {
            source.Sprite.Write(batch.Take(1, material, items[slot].IsSolid), in world);
            return;
        }
        Write(batch, material, in source, parts.Mixed, false);
        if (parts.Opaque.Length == 0)
            return;
        bool isSolid = source.Sprite.Color >> 24 == 255 && material.Shader.IsPlain;
        if (isSolid)
            batch.EndRun();
        Write(batch, material, in source, parts.Opaque, isSolid);
        if (isSolid)
            batch.EndRun();
    }

    /// <summary>None before the picture was read.</summary>
    static Coverage.Parts? PartsOf(ref Source source, Material material)
    {
        var coverage = material.MainTexture?.Coverage;
        if (!ReferenceEquals(source.Parts?.Of, coverage))
            source.Parts = coverage?.Of(in source.Sprite);
        return source.Parts;
    }

    static unsafe void Write(Batch batch, Material material, in Source source, Coverage.Part[] parts, bool areSolid)
    {
        var to = batch.Take(parts.Length, material, areSolid);
        foreach (ref readonly var part in parts.AsSpan())
        {
            source.Sprite.Cut(in part).Write(to, in source.Transform.World);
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
        foreach (ref var source in sources.AsSpan(0, count))
            source.Renderer.Slot = source.Transform.Slot = -1;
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
            spots = new Spot[size];
            sources = new Source[size];
            news = new News[size];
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
            sources[i] = found[order[i]];
            sources[i].Renderer.Slot = i;
            items[i].Layer = 1u << sources[i].Transform.owner.Layer;
            tree[order[i]] = i;
        }
        Array.Clear(items, count, items.Length - count); // keeps nothing alive
        Array.Clear(sources, count, sources.Length - count);
        Array.Clear(found, 0, count);
        for (int i = count - 1; i >= 0; i--) // the transform reports one of its renderers, which leads to the others
        {
            var transform = sources[i].Transform;
            sources[i].Next = transform.Slot;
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
                found[count++] = new Source { Renderer = renderer, Transform = o.transform };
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
