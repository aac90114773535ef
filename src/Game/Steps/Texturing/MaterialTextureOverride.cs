namespace Corvel.QZB.Common;

/// <summary>Gives one thing a picture of its own in a material that many share.</summary>
public class MaterialTextureOverride : Component
{
    [Authored(Find = FindIn.Self)]
    Renderer? _renderer;

    [Authored]
    Texture? _texture;

    [Authored]
    string _property = "_MainTex";

    protected override void OnWake()
    {
        if (_renderer != null && _texture is not null)
            _renderer.OwnMaterial?.SetTexture(_property, _texture);
    }
}
