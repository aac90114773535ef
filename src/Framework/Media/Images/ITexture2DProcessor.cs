namespace Corvel.Images;

/// <summary>Makes a new picture of one that stays as it is.</summary>
public interface ITexture2DProcessor
{
    Texture Process(Texture texture);
}
