namespace Corvel.UI;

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
