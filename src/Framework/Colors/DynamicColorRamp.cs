/*
 * Shows a colour ramp on one renderer without changing the material it may share with others. The
 * first update copies the shared material and installs the copy, and later updates reuse it.
 * Disabling puts the source back, so enabling again starts from a new copy. Waking, enabling and
 * assigning Resource all lead to UpdateMaterial.
 */
namespace Corvel.Colors;

/// <summary>Gives a renderer a material of its own with the ramp in it.</summary>
public sealed class DynamicColorRamp : Component
{
    [Authored]
    ColorRampResource? _resource;

    [Authored]
    string _texturePropertyName = "_RampTex";

    [Authored]
    Renderer? _renderer;

    Material? _newMaterial;
    Material? _sourceMaterial;

    public ColorRampResource? Resource
    {
        get => _resource;
        set
        {
            _resource = value;
            UpdateMaterial();
        }
    }
    public Texture? Texture => GetTexture(_resource);

    public static Texture? GetTexture(ColorRampResource? resource) => resource.Live?.GetTexture();

    protected override void OnWake() => Initialize();

    protected override void OnEnabled() => UpdateMaterial();

    public void Initialize()
    {
        _renderer ??= Get<Renderer>();
        UpdateMaterial();
    }

    public void UpdateMaterial()
    {
        // Reading Texture redraws the ramp, so calling this is also how gradient edits reach the
        // renderer.
        if (Enabled && _renderer is not null && _texturePropertyName.Length > 0)
            SetMaterialTexture(_renderer, _texturePropertyName, Texture);
    }

    public void SetMaterialTexture(Renderer? renderer, string name, Texture? texture)
    {
        if (renderer is null)
            return;
        if (_newMaterial is null)
        {
            _sourceMaterial = renderer.SharedMaterial;
            // Without a material to copy, _newMaterial stays null and the next update tries again.
            if (_sourceMaterial is null)
                return;
            renderer.SharedMaterial = _newMaterial = new Material(_sourceMaterial);
        }
        if (_newMaterial.Has(name))
            _newMaterial.SetTexture(name, texture);
    }

    protected override void OnDisabled()
    {
        if (_renderer is null || _sourceMaterial is null)
            return;
        _renderer.SharedMaterial = _sourceMaterial;
        // A copy left here would keep receiving textures without being on the renderer.
        _newMaterial = null;
        _sourceMaterial = null;
    }
}
