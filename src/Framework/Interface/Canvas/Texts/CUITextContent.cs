/*
 * Builds a column of pooled pieces from one string. SetContent gives the old pieces back, splits
 * the text at line feeds, fetches an image or a text piece for each line and forces a new layout.
 * OnWake has to run before OnEnabled, since it provides the CanvasElementEvents whose
 * LayoutCompleted is passed on while the component is enabled.
 */
using System.Text.RegularExpressions;
using Corvel.Patterns.Pooling;

namespace Corvel.UI;

/// <summary>A block of lines and pictures, one below the other. A line with a picture's tag shows the picture only.</summary>
public partial class CUITextContent : Component
{
    public static class Patterns
    {
        public static class GroupNames
        {
            public const string Src = "src";
        }

        /// <summary>
        /// Takes either kind of quote, exactly one space before src and no other attribute; the tag
        /// must close itself. An empty path matches too, and such a line then shows nothing.
        /// </summary>
        public const string Img = $"""<img {GroupNames.Src}=['"](?<{GroupNames.Src}>[^"']*)?["']\s*/>""";
    }

    public static partial class Expressions
    {
        [GeneratedRegex(Patterns.Img, RegexOptions.IgnoreCase)]
        public static partial Regex Img { get; }
    }

    [Authored]
    TextAnchor _textAlignment = TextAnchor.MiddleCenter;

    [Authored]
    TextSettings _fontData = new();

    [Authored]
    CUIImagePool? _imagePool;

    [Authored]
    CUITextPool? _textPool;

    /// <summary>
    /// Found or added in OnWake, so it is null before that.
    /// </summary>
    CanvasElementEvents? _canvasElementEvents;

    public event Action? LayoutCompleted;
    public string Value
    {
        set => SetContent(value);
    }

    protected override void OnWake()
    {
        _canvasElementEvents = Get<CanvasElementEvents>() ?? Owner.Add<CanvasElementEvents>();
        SetFontData(_fontData);
    }

    protected override void OnEnabled() => _canvasElementEvents!.LayoutCompleted += OnLayoutCompleted;

    protected override void OnDisabled() => _canvasElementEvents!.LayoutCompleted -= OnLayoutCompleted;

    void OnLayoutCompleted() => LayoutCompleted?.Invoke();

    public void SetFontData(TextSettings fontData)
    {
        if (_textPool == null)
            return;
        // The anchor set by the author wins over the one in the settings passed in.
        fontData.Anchor = _textAlignment;
        _textPool.FontData = _fontData = fontData;
    }

    public void ResetFontAlignment() => _fontData.Anchor = _textAlignment;

    public void SetContent(string? text)
    {
        // Released before new pieces are fetched, so that the pools can hand the same ones out
        // again. For null or empty text this is all that happens, apart from the rebuild.
        foreach (var piece in GetAllInChildren<GameObjectPoolTag>(true))
            piece.Release();
        if (!string.IsNullOrEmpty(text))
            foreach (string line in text.Split('\n'))
                if (Expressions.Img.Match(line) is { Success: true } image)
                    AddImage(LoadSprite(image.Groups[Patterns.GroupNames.Src].Value));
                else
                    AddText(line);
        // Content may be set before OnWake, when there are no events yet; then the rebuild is
        // skipped.
        _canvasElementEvents?.ForceRebuild();
    }

    void AddImage(Sprite? sprite)
    {
        // A picture that cannot be loaded drops its whole line, including any words around the
        // tag.
        if (sprite is null || _imagePool == null)
            return;
        var piece = _imagePool.Get();
        piece.Name = sprite.Name;
        piece.MoveUnder(Owner, false);
        piece.Get<CUIImage>()!.Sprite = sprite;
    }

    void AddText(string line)
    {
        if (_textPool == null)
            return;
        var piece = _textPool.Get();
        piece.MoveUnder(Owner, false);
        piece.Get<CUIText>()!.SetValue(line.Length == 0 ? " " : line); // an empty line keeps its height
    }

    /// <summary>
    /// Makes a new Sprite at each call; nothing is cached here.
    /// </summary>
    public static Sprite? LoadSprite(string path) => LoadTexture(path) is { } texture ? new Sprite(texture) : null;

    /// <summary>The path may have the ending of a picture's file.</summary>
    public static Texture? LoadTexture(string filePath)
    {
        if (string.IsNullOrEmpty(filePath))
            return null;
        // Assets are looked up without a file ending: "Icons/star.png" becomes "Icons/star", and
        // "star.png" becomes "star".
        string name = Path.GetFileNameWithoutExtension(filePath);
        // GetDirectoryName may return backslashes on Windows, so they are turned back into the
        // slashes used in asset paths.
        return Assets.ByPath<Texture>(
            (Path.GetDirectoryName(filePath) is { Length: > 0 } folder ? folder.Replace('\\', '/') + "/" : "") + name
        );
    }
}
