/*
 * Loads a template or scene into an offscreen window, draws it through a camera of its own and
 * puts the pictures on one sheet, saved as PNG. Without a clip there is one picture; with one, the
 * player is posed and drawn at each time step. A missing scene, template or clip ends it with 1
 * before a sheet is written.
 */
using System.Globalization;
using SkiaSharp;

namespace Corvel.ContentTool;

/// <summary>Draws a template or a scene as the game does: once, or one picture for each step of a clip.</summary>
static class FilmStrip
{
    public static int Draw(string content, string path, string clip, float every, string view, string hidden, string to)
    {
        // Set before anything loads, so that errors of loading reach the console too.
        Log.Written += (text, _, level) =>
        {
            if (level is LogLevel.Error or LogLevel.Exception)
                Console.Error.WriteLine(text);
        };
        using var window = new GameWindow("Sheet", 1366, 768, 16 / 9f, offscreen: true);
        Assets.AddRoot(content);
        ContentRules.ReadLayers();
        // Four numbers are needed: "0 190 230 1" shows 460 by 460 around (0, 190), so heights from
        // -40 to 420.
        float[] at = [.. view.Split(' ').Select(v => float.Parse(v, CultureInfo.InvariantCulture))]; // middle, half height, width by height
        SceneObject root;
        if (path.StartsWith("Scenes/"))
        {
            Scenes.Source ??= new SceneFiles();
            if (Scenes.Load(path[7..]) is not { } scene)
                return 1;
            root = scene.Roots[0];
        }
        else if (Assets.ByPath<SceneObject>(path) is { } template)
            root = EngineObject.Copy(template);
        else
        {
            Console.Error.WriteLine($"There is no template '{path}'.");
            return 1;
        }
        foreach (string part in hidden.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            root.Child(part)?.Active = false;
        Sprites.CorvelSprite.ScreenScale = 2;
        int high = path.StartsWith("Scenes/") && clip.Length == 0 ? 768 : 240;
        int wide = (int)(high * at[3]);
        var target = new TargetTexture(wide, high);
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Target = target;
        camera.OrthographicSize = at[2];
        camera.Background = new Color(1, 0.945f, 0.863f);
        camera.Enabled = false;
        camera.Transform.Position = new Vector3(at[0], at[1], -500);
        FrameLoop.Run(false);
        List<SKBitmap> pictures = [];
        // The root's own player comes before one in its children; without a clip it stays null,
        // which means a single picture.
        var player = clip.Length > 0 ? root.Get<ClipPlayer>() ?? root.GetInChildren<ClipPlayer>() : null;
        if (clip.Length > 0 && player?[clip] is null)
        {
            Console.Error.WriteLine($"'{path}' has no clip '{clip}'.");
            return 1;
        }
        // The small margin keeps the last picture when the summed steps land just past the clip's
        // length. Each step must be above zero, or the time would stand still.
        for (float time = 0; time <= (player?[clip]!.Length ?? 0) + 0.001f; time += every)
        {
            player?.Pose(clip, time);
            // The camera goes along with a walking figure, which could leave the picture
            // otherwise.
            if (root.Child("Root") is { } walker)
                camera.Transform.Position = new Vector3(walker.Transform.Position.X + at[0], at[1], -500);
            camera.Draw();
            var picture = target.Read();
            pictures.Add(SKBitmap.Decode(picture.ToPng()));
            EngineObject.DestroyNow(picture);
            if (player is null)
                break;
        }
        // Rows are at most 1680 wide unless one picture is wider: ten pictures of 240 give 7
        // columns and, rounded up, 2 rows.
        int columns = Math.Min(pictures.Count, Math.Max(1, 1680 / wide));
        int rows = (pictures.Count + columns - 1) / columns;
        using var sheet = new SKBitmap(columns * wide, rows * high);
        using (var canvas = new SKCanvas(sheet))
        using (var font = new SKFont(SKTypeface.FromFile(Path.Combine(content, "Fonts/Nunito-Bold.ttf")) ?? SKTypeface.Default, 14))
        using (var paint = new SKPaint { Color = new SKColor(0x4A, 0x23, 0x13) })
            for (int i = 0; i < pictures.Count; i++)
            {
                canvas.DrawBitmap(pictures[i], i % columns * wide, i / columns * high, SKSamplingOptions.Default);
                if (player is not null)
                    canvas.DrawText(
                        (i * every).ToString("0.00", CultureInfo.InvariantCulture),
                        i % columns * wide + 4,
                        i / columns * high + 16,
                        SKTextAlign.Left,
                        font,
                        paint
                    );
            }
        using var image = SKImage.FromBitmap(sheet);
        File.WriteAllBytes(to, image.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        return 0;
    }
}
