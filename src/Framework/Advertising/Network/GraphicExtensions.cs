namespace Corvel.CorvelNetwork;

public static class GraphicExtensions
{
    /// <summary>The whole texture, held at its centre.</summary>
    public static Sprite SpriteFromTexture(Texture texture) => new(texture);
}
