namespace Corvel;

/// <summary>The grain of the wood turns as the pin moves.</summary>
public class MaskedTextureRolling : Component
{
    static readonly int s_maskCenter = Shaders.Property("_MaskCenter");
    static readonly int s_mask = Shaders.Property("_MaskTex");

    [Authored]
    Transform? _maskAnchor;

    [Authored]
    Renderer? _maskedRenderer;

    [Authored]
    float _textureRollingCoefficiant;

    Material? _maskedMaterial;
    float _textureXOffset;

    protected override void OnWake()
    {
        _maskedMaterial = _maskedRenderer?.OwnMaterial;
        _textureXOffset = _maskedMaterial?.MainOffset.X ?? 0;
    }

    protected override void OnLateFrame()
    {
        if (_maskedMaterial is null || _maskAnchor == null)
            return;
        var at = _maskAnchor.Position;
        _maskedMaterial.SetVector(s_maskCenter, new Vector4(at.X, at.Y, at.Z, 0));
        var size = _maskAnchor.WorldScale; // on some tables the pin is larger than its drawing
        _maskedMaterial.SetVector(s_mask, new Vector4(1 / size.X, 1 / size.Y));
        _maskedMaterial.MainOffset = new Vector2(_textureXOffset, at.Y * _textureRollingCoefficiant);
    }
}
