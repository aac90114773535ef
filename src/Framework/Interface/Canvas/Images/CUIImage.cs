namespace Corvel.UI;

public class CUIImage : WidgetImage, ICUIElement
{
    /// <summary>The whole texture; none leaves the picture as it is.</summary>
    public void SetTexture(Texture? texture)
    {
        if (texture != null)
            Texture = texture;
    }
}

public static class BuildInfo
{
    public static bool IsCorvelGames => false;
}

/// <summary>Shows the maker's other name where the program is sold under it.</summary>
public class CorvelGamesImage : Component
{
    [Authored]
    CUIImage? _image;

    [Authored]
    Texture? _texture;

    protected override void OnWake()
    {
        if (BuildInfo.IsCorvelGames)
            SetTexture(_image, _texture);
    }

    public static void SetTexture(CUIImage? image, Texture? texture) => image.Live?.SetTexture(texture);
}

/// <summary>Shows one picture of several.</summary>
public class SpriteSwapper : Component
{
    [Authored]
    WidgetImage? _image;

    [Authored]
    Sprite?[] _sprites = [];

    [Authored]
    int _index;

    public static int Modulo(int x, int n) => n == 0 ? x : (x % n + n) % n;

    public void Next() => Step(1);

    public void Previous() => Step(-1);

    void Step(int by)
    {
        _index = Modulo(_index + by, _sprites.Length);
        UpdateImage();
    }

    public void UpdateImage() => UpdateImage(_image, _sprites, _index);

    public static void UpdateImage(WidgetImage? image, Sprite?[]? sprites, int index)
    {
        if (image != null && sprites is not null && (uint)index < sprites.Length && sprites[index] is { } sprite)
            image.Sprite = sprite;
    }
}
