namespace Corvel.UI;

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
