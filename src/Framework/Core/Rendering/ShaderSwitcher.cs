/*
 * Swaps shaders and sets a colour on the materials of a whole tree of transforms. OnStart looks up
 * both shaders and the object's own renderer, and without that renderer nothing is applied, not
 * even to the children. OnLateFrame compares the object's own material with the wanted state and
 * applies everything again when it differs. Walk is the shared descent behind both static methods,
 * which other code can call as well.
 */
namespace Corvel.Rendering;

/// <summary>Exchanges one shader for another on its object and all below, and holds their main colour.</summary>
public class ShaderSwitcher : Component
{
    public string OriginalShaderName = "";
    public string NewShaderName = "";
    public Color MainColor = Color.White;
    Renderer? _renderer;
    Shader? _oldShader;
    Shader? _newShader;

    protected override void OnStart()
    {
        (_oldShader, _newShader, _renderer) = (Shaders.ByName(OriginalShaderName), Shaders.ByName(NewShaderName), Get<Renderer>());
        if (_renderer != null)
            Apply();
    }

    void Apply()
    {
        ReplaceShader(Transform, _oldShader, _newShader);
        ChangeShaderMainColor(Transform, MainColor);
    }

    protected override void OnLateFrame()
    {
        if (_renderer == null || _renderer.OwnMaterial is not { } material)
            return;
        // This one material decides for the whole tree, which spares a walk through all children
        // in each frame.
        if (material.Color == MainColor && material.Shader.Name.Equals(NewShaderName, StringComparison.OrdinalIgnoreCase))
            return;
        Apply();
    }

    /// <summary>
    /// Visits children before the transform itself and skips objects without a renderer and empty
    /// material slots.
    /// </summary>
    static void Walk(Transform transform, Action<Material> change)
    {
        if (transform == null)
            throw new ArgumentNullException(nameof(transform));
        for (int i = 0; i < transform.ChildCount; i++)
            Walk(transform.Child(i), change);
        if (transform.Get<Renderer>() is { } renderer)
            foreach (var material in renderer.OwnMaterials)
                if (material != null)
                    change(material);
    }

    public static void ReplaceShader(Transform transform, Shader? oldShader, Shader? newShader) => Walk(transform, m =>
        {
            // Materials with some other shader are left as they are, and without a new shader
            // nothing changes.
            if (ReferenceEquals(m.Shader, oldShader) && newShader is not null)
                m.Shader = newShader;
        });

    public static void ChangeShaderMainColor(Transform transform, Color color) => Walk(transform, m =>
        {
            // Depends on the property and not on the shader, so materials that were not switched
            // are coloured too.
            if (m.Has("_Color"))
                m.Color = color;
        });
}
