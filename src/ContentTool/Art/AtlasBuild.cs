/*
 * Parses an atlas document into sprite items and, for each of two densities, rasters the SVG
 * drawings, packs them onto pages and writes page pictures, materials and one template that
 * describes the sprites. Read has to run first: it fills the item list, sorted by name, and
 * settles the path and page size that Write works with. Write goes group by group through
 * WriteGroup, or takes over the old records and catalogue lines of a group whose drawings are
 * unchanged. A sprite's index in the sorted list ties its name, its record and its old record
 * together.
 */
using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Corvel.ContentTool;

/// <summary>One atlas document: its drawings become pages in two densities, with materials and a template that names the sprites.</summary>
sealed class AtlasBuild(string file, Action<object?, string> fault)
{
    const int Edge = 2; // repeated pixels around each sprite

    sealed class Item
    {
        public required string Name;
        public required string File;
        public required string Group;
        /// <summary>
        /// Pixels per drawing unit at the plain density. The vertices are divided by it again, so
        /// it changes the sharpness of a sprite and not its size.
        /// </summary>
        public float Zoom;
        public SKPoint? Pivot;
        public required XElement Element;
        public bool IsShadow;
        /// <summary>
        /// Set on the first item of those that share file, zoom and shadow, used again for the
        /// second density and disposed at the end of Write.
        /// </summary>
        public SKSvg? Drawing; // while the atlas is made
        public bool IsTinted => !IsShadow && File.EndsWith("-tint.svg");
    }

    /// <summary>
    /// Visible is in pixels of the bitmap, Size in drawing units; Scale, which is zoom times
    /// density, converts between them.
    /// </summary>
    readonly record struct Cut(SKBitmap Bitmap, SKRectI Visible, SKSize Size, float Scale, bool IsOpaque);

    readonly List<Item> items = [];
    int side = 2048;

    public string Path { get; private set; } = "";
    public IEnumerable<string> Files => items.Select(i => i.File);

    public bool Read()
    {
        XElement root;
        try
        {
            root = XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            fault(e, e.Message);
            return false;
        }
        string name = System.IO.Path.GetFileName(file).Replace(".atlas.xml", "");
        Path = (string?)root.Attribute("path") ?? "Sprites/" + name;
        side = (int?)root.Attribute("page") ?? 2048;
        Collect(root, "", (float?)root.Attribute("zoom") ?? 1);
        items.Sort((a, b) => CompareNaturally(a.Name, b.Name));
        foreach (var twice in items.GroupBy(i => i.Name).Where(g => g.Count() > 1))
            fault(twice.Last().Element, $"two sprites are named '{twice.Key}'");
        return items.Count > 0;
    }

    void Collect(XElement parent, string group, float zoom)
    {
        // A nested group inherits the zoom but not the name: without one of its own, its sprites
        // go to the unnamed group.
        foreach (var e in parent.Elements())
            if (e.Name == "group")
                Collect(e, (string?)e.Attribute("name") ?? "", (float?)e.Attribute("zoom") ?? zoom);
            else if (e.Name != "sprite")
                fault(e, $"an atlas has no '{e.Name}'");
            else
            {
                string drawing = System.IO.Path.GetFullPath(
                    System.IO.Path.Combine(System.IO.Path.GetDirectoryName(file)!, (string?)e.Attribute("file") ?? "")
                );
                if (!File.Exists(drawing))
                {
                    fault(e, $"there is no drawing '{(string?)e.Attribute("file")}'");
                    continue;
                }
                SKPoint? pivot = null;
                // Two numbers parted by one blank, such as "12 40.5"; any other count of parts
                // leaves the pivot null, which later means the centre.
                if (((string?)e.Attribute("pivot"))?.Split(' ') is [var x, var y])
                    pivot = new SKPoint(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture));
                items.Add(
                    new Item
                    {
                        Name = (string?)e.Attribute("name") ?? System.IO.Path.GetFileNameWithoutExtension(drawing),
                        File = drawing,
                        Group = group,
                        Zoom = (float?)e.Attribute("zoom") ?? zoom,
                        IsShadow = (bool?)e.Attribute("shadow") ?? false,
                        Pivot = pivot,
                        Element = e,
                    }
                );
            }
    }

    /// <summary>tile2 before tile10.</summary>
    public static int CompareNaturally(string a, string b)
    {
        // Runs of digits are filled up with zeros to ten places, so tile2 and tile10 compare as
        // tile0000000002 and tile0000000010.
        static string Padded(string s) => System.Text.RegularExpressions.Regex.Replace(s, "[0-9]+", m => m.Value.PadLeft(10, '0'));
        // a01 and a1 are equal once padded; the plain comparison then decides, which keeps the
        // order the same from run to run.
        return string.CompareOrdinal(Padded(a), Padded(b)) is not 0 and var order ? order : string.CompareOrdinal(a, b);
    }

    /// <summary>
    /// Answers all files with their options. Groups have pages of their own: one without a changed drawing stays as the last build
    /// made it, whose lines of the catalogue these are.
    /// </summary>
    public List<(string Path, string Ending, string Options)> Write(string to, string[] before, IReadOnlySet<string> changed)
    {
        List<(string, string, string)> written = [];
        // Has to be read before Save replaces the template further down.
        string[] made = RecordsOf(to, before);
        var template = new StringBuilder();
        template.Append(
            $"<object name=\"{System.IO.Path.GetFileName(Path)}\"><CorvelSpriteAtlasData _atlasName=\"{System.IO.Path.GetFileName(Path)}\" _sprites=\"{string.Join(";", items.Select(i => i.Name))}\"><_resolutions>\n"
        );
        foreach (int scale in (int[])[2, 1])
        {
            var records = new string[items.Count];
            foreach (var group in items.GroupBy(i => i.Group).OrderBy(g => g.Key, StringComparer.Ordinal))
                if (made.Length == 0 || group.Any(i => changed.Contains(i.File)))
                    WriteGroup(to, group.Key, [.. group], scale, records, written);
                else
                {
                    // The old records hold density 2 first, then density 1. With five sprites, the
                    // item at index 3 finds its record at 3 for density 2 and at 3 + 5 = 8 for
                    // density 1.
                    foreach (var item in group)
                        records[items.IndexOf(item)] = made[items.IndexOf(item) + (scale == 2 ? 0 : items.Count)];
                    written.AddRange(PagesOf(group.Key, scale, before));
                }
            template
                .Append($"<item _scale=\"{scale}\"><_spriteDataList _keys=\"{string.Join(";", items.Select(i => i.Name))}\"><_values>\n")
                .AppendJoin('\n', records)
                .Append("\n</_values></_spriteDataList></item>\n");
        }
        template.Append("</_resolutions></CorvelSpriteAtlasData></object>\n");
        foreach (var item in items)
            item.Drawing?.Dispose();
        Save(to, Path + ".template.xml", Encoding.UTF8.GetBytes(template.ToString()));
        written.Add((Path, ".template.xml", ""));
        return written;
    }

    const string Record = "<item Name=";

    /// <summary>The sprites of the template that stands there, first all of the denser ones; none when it names others.</summary>
    string[] RecordsOf(string to, string[] before)
    {
        if (before.Length == 0)
            return [];
        string[] records = [.. File.ReadLines(System.IO.Path.Combine(to, Path + ".template.xml")).Where(l => l.StartsWith(Record))];
        // Seven sprites in two densities need 14 records. If a drawing has vanished since, there
        // are fewer items, the old records no longer line up with them and the whole atlas is made
        // anew.
        return records.Length == items.Count * 2 ? records : [];
    }

    /// <summary>
    /// Picks a group's pages and materials out of the old catalogue lines by name, such as
    /// Sprites/ui/icons@2x, Sprites/ui/icons-2@2x and Sprites/ui/icons-Tint@2x. The id column is
    /// dropped, as ContentBuild works it out again from the path.
    /// </summary>
    IEnumerable<(string, string, string)> PagesOf(string group, int scale, string[] before)
    {
        var page = new System.Text.RegularExpressions.Regex(
            $"^{System.Text.RegularExpressions.Regex.Escape($"{Path}/{NameOf(group)}")}(-[0-9]+)?(-Tint)?@{scale}x$"
        );
        foreach (string line in before)
            if (line.Split('\t') is [var path, var ending, _, var options] && page.IsMatch(path))
                yield return (path, ending, options);
    }

    string NameOf(string group) => group.Length > 0 ? group : System.IO.Path.GetFileName(Path);

    /// <summary>
    /// Makes the pages of one group at one density and puts a record for each member at its item's
    /// index. Drawing and page painting run in parallel; records and written are touched in the
    /// serial parts between, so they need no lock.
    /// </summary>
    void WriteGroup(string to, string group, Item[] members, int scale, string[] records, List<(string, string, string)> written)
    {
        var drawn = members.DistinctBy(static m => (m.File, m.Zoom, m.IsShadow)).ToArray(); // some sprites look the same
        var cuts = new Cut[drawn.Length];
        Parallel.For(0, drawn.Length, i =>
        {
            float density = drawn[i].Zoom * scale;
            var svg = drawn[i].Drawing ??= Drawing.Load(drawn[i].File);
            var bitmap = drawn[i].IsShadow ? Drawing.RasterShadow(svg, density, out var size) : Drawing.Raster(svg, density, out size);
            cuts[i] = new Cut(bitmap, Drawing.Visible(bitmap), size, density, Drawing.IsOpaque(bitmap));
        });
        // A page attribute of 2048 allows 2048 pixels at density 2 and 1024 at density 1. The
        // border on both sides is part of the packed size.
        var (spots, pages) = Packer.Pack(
            [.. cuts.Select(c => (c.Visible.Width + Edge * 2, c.Visible.Height + Edge * 2))],
            side * scale / 2
        );
        string folder = Path + "/";
        string name = NameOf(group);
        string PageName(int page, bool tinted) => $"{folder}{name}{(page > 0 ? "-" + (page + 1) : "")}{(tinted ? "-Tint" : "")}@{scale}x";
        var tints = new HashSet<int>();
        var plains = new HashSet<int>();
        foreach (var item in members)
        {
            int place = Array.FindIndex(drawn, d => d.File == item.File && d.Zoom == item.Zoom && d.IsShadow == item.IsShadow);
            var (cut, spot) = (cuts[place], spots[place]);
            (item.IsTinted ? tints : plains).Add(spot.Page);
            var (w, h) = pages[spot.Page];
            var pivot = item.Pivot ?? new SKPoint(cut.Size.Width / 2, cut.Size.Height / 2);
            // The raster of a shadow begins Penumbra units before the drawing, so a given pivot
            // moves along; the centre of the enlarged size is right already. The local is a copy,
            // so the second density does not shift the item's pivot twice.
            if (item is { IsShadow: true, Pivot: not null })
                pivot.Offset(Drawing.Penumbra, Drawing.Penumbra);
            // From pixels back to drawing units, relative to the pivot and with y pointing up. A
            // cut from 0, 0 to 200, 100 at scale 2 with its pivot at 50, 25 gives left -50, right
            // 50, top 25 and low -25.
            float left = cut.Visible.Left / cut.Scale - pivot.X;
            float right = cut.Visible.Right / cut.Scale - pivot.X;
            float top = pivot.Y - cut.Visible.Top / cut.Scale;
            float low = pivot.Y - cut.Visible.Bottom / cut.Scale;
            // The border is left out: for a spot at x 0 on a page 1024 wide, a cut of 200 pixels
            // runs from 2/1024 to 202/1024. v counts from the bottom because Drawing.Pack stores
            // the rows bottom first.
            float u0 = (spot.X + Edge) / (float)w;
            float u1 = (spot.X + Edge + cut.Visible.Width) / (float)w;
            float v1 = 1 - (spot.Y + Edge) / (float)h;
            float v0 = 1 - (spot.Y + Edge + cut.Visible.Height) / (float)h;
            records[items.IndexOf(item)] = string.Create(
                CultureInfo.InvariantCulture,
                $"{Record}\"{item.Name}\" Material=\"{PageName(spot.Page, item.IsTinted)}\" Vertices=\"{left:0.###} {low:0.###};{right:0.###} {low:0.###};{left:0.###} {top:0.###};{right:0.###} {top:0.###}\" Uvs=\"{u0:0.######} {v0:0.######};{u1:0.######} {v0:0.######};{u0:0.######} {v1:0.######};{u1:0.######} {v1:0.######}\"/>"
            );
        }
        Parallel.For(0, pages.Length, page =>
        {
            using var bitmap = new SKBitmap(
                new SKImageInfo(pages[page].Width, pages[page].Height, SKColorType.Rgba8888, SKAlphaType.Premul)
            );
            bitmap.Erase(SKColors.Empty);
            for (int i = 0; i < cuts.Length; i++)
                if (spots[i].Page == page)
                    Put(bitmap, cuts[i], spots[i]);
            // One picture serves plain and tinted sprites, and the materials make the difference.
            // So it bears the untinted name even when the page holds tinted ones alone.
            Save(to, PageName(page, false) + Engine.PackedPicture.Ending, Drawing.Pack(bitmap, true));
        });
        foreach (var cut in cuts)
            cut.Bitmap.Dispose();
        for (int page = 0; page < pages.Length; page++)
        {
            // Judged by the drawings and not by the page, whose gaps stay clear.
            bool isOpaque = cuts.Where((_, i) => spots[i].Page == page).All(c => c.IsOpaque);
            written.Add(
                (PageName(page, false), Engine.PackedPicture.Ending, $"premultiplied=true dense={scale}" + (isOpaque ? " opaque=true" : ""))
            );
            foreach (bool tinted in (bool[])[false, true])
            {
                if (!(tinted ? tints : plains).Contains(page))
                    continue;
                Save(
                    to,
                    PageName(page, tinted) + ".material.xml",
                    Encoding.UTF8.GetBytes(
                        $"<material shader=\"Corvel Studios/Unlit Transparent\" _MainTex=\"{PageName(page, false)}\"{(tinted ? " tinted=\"true\"" : "")}/>\n"
                    )
                );
                written.Add((PageName(page, tinted), ".material.xml", ""));
            }
        }
    }

    /// <summary>With its edge pixels repeated around it, so that nothing of a neighbour shines through.</summary>
    static unsafe void Put(SKBitmap page, Cut cut, Packer.Spot spot)
    {
        var from = (uint*)cut.Bitmap.GetPixels();
        var to = (uint*)page.GetPixels();
        int fromRow = cut.Bitmap.RowBytes / 4;
        int toRow = page.RowBytes / 4;
        int w = cut.Visible.Width;
        int h = cut.Visible.Height;
        // Runs Edge pixels past the cut on each side and clamps the source: with w = 10, x of -2
        // and -1 copies column 0, x of 10 and 11 copies column 9. The raw pointers rely on the
        // packer having reserved room for this border.
        for (int y = -Edge; y < h + Edge; y++)
        {
            int sy = cut.Visible.Top + Math.Clamp(y, 0, h - 1);
            for (int x = -Edge; x < w + Edge; x++)
                to[(spot.Y + Edge + y) * toRow + spot.X + Edge + x] = from[sy * fromRow + cut.Visible.Left + Math.Clamp(x, 0, w - 1)];
        }
    }

    static void Save(string to, string path, byte[] bytes)
    {
        string full = System.IO.Path.Combine(to, path);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(full)!);
        File.WriteAllBytes(full, bytes);
    }
}
