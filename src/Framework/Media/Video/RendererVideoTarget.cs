/*
 * Base for targets that show a film through a renderer's material: it keeps the renderer and the
 * property name, and leaves sizing to subclasses.
 */
namespace Corvel.Video;

public abstract class RendererVideoTarget : VideoTarget
{
    public Renderer? Renderer;

    [Authored]
    string _propertyName = "_MainTex";

    public override FilmPicture RenderMode => FilmPicture.Material;
    public Renderer? TargetMaterialRenderer => GetRenderer();
    public string TargetMaterialProperty
    {
        get => _propertyName;
        set => _propertyName = value;
    }

    public Renderer? GetRenderer() => Renderer;
}
