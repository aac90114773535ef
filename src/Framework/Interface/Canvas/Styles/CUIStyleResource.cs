/*
 * Holds the colours that stylers read through ICUIStylable, and owns the material for grey
 * pictures. The material lives from OnEnabled to OnDisabled and takes its shader and tones from
 * the fields at the moment it is made. The other part of the class fills the same fields from the
 * primary, neutral and disabled colours.
 */
namespace Corvel.UI;

/// <summary>
/// Has no members, so that stylable things can be found and held together whatever their style type
/// is.
/// </summary>
public interface ICUIStylable;

public interface ICUIStylable<T> : ICUIStylable
{
    /// <summary>
    /// Write only: setting it is the act of applying the style, and nothing can be read back.
    /// </summary>
    T Style { set; }
}

/// <summary>The colours of a screen: for buttons, switches, texts and grey pictures.</summary>
public partial class CUIStyleResource : DataAsset
{
    /// <summary>
    /// These must equal the property names in the shader. SetColor silently passes over a name that
    /// the material lacks, so a misspelt one shows only as a missing colour.
    /// </summary>
    public static class PropertyNames
    {
        public const string GrayscaleBaseColor = "_GrayscaleBaseColor";
        public const string GrayscaleHighlightColor = "_GrayscaleHighlightColor";
        public const string GrayscaleOutlineColor = "_GrayscaleOutlineColor";
    }

    public static class ShaderKeywords
    {
        public const string UseGrayscaleColoring = "USE_GRAYSCALE_COLORING";
        public const string UseCanvasUI = "USE_CANVAS_UI";
        public const string UseVertexColors = "USE_VERTEX_COLORS";
    }

    public static class MaterialNames
    {
        public const string Grayscale = "Grayscale";
    }

    public static class Defaults
    {
        public static readonly Color32 BackgroundColor = Color.Black;
        public static readonly Color32 DisabledColor = Color.Gray;
        public static readonly Color32 NeutralColor = Color.White;
        public static readonly Color32 PrimaryColor = Color.Black;
        /// <summary>
        /// Builds a new object at each read, and so do the properties below that lead here. Set in
        /// the scheme code writes into these objects in place, so one shared default would let a
        /// style recolour all others.
        /// </summary>
        public static ControlColours ButtonColors => new();
        /// <summary>
        /// Starts with each colour at its zero value, alpha included, and no transition time; real
        /// text colours come from an author or a generated scheme.
        /// </summary>
        public static ControlColours ButtonTextColors =>
            new()
            {
                Normal = default,
                Highlighted = default,
                Pressed = default,
                Selected = default,
                Disabled = default,
                Factor = 0,
                Seconds = 0,
            };
        public static ControlColours ToggleButtonColors => ButtonColors;
        public static ControlColours ToggleButtonTextColors => ButtonTextColors;
        public static ControlColours ToggleSwitchColors => ToggleButtonColors;
    }

    [Authored]
    Color32 _primaryColor = Defaults.PrimaryColor;

    [Authored]
    Color32 _neutralColor = Defaults.NeutralColor;

    [Authored]
    Color32 _disabledColor = Defaults.DisabledColor;

    /// <summary>
    /// Starts as the default primary, black, to be readable on the white neutral. Both scheme
    /// methods replace it with the inverse of the neutral colour.
    /// </summary>
    [Authored]
    Color32 _textColor = Defaults.PrimaryColor;

    /// <summary>
    /// How far the schemes darken the primary: in full for the outline of grey pictures and for
    /// pressed buttons on a remote control, by a quarter for highlighted ones.
    /// </summary>
    public float DarkeningFactor = 0.5f;

    [Authored]
    Color32 _backgroundColor = Defaults.BackgroundColor;

    [Authored]
    ControlColours _buttonColors = Defaults.ButtonColors;

    [Authored]
    ControlColours _buttonTextColors = Defaults.ButtonTextColors;

    [Authored]
    ControlColours _toggleButtonColors = Defaults.ToggleButtonColors;

    [Authored]
    ControlColours _toggleButtonTextColors = Defaults.ToggleButtonTextColors;

    [Authored]
    ControlColours _toggleSwitchColors = Defaults.ToggleSwitchColors;

    /// <summary>
    /// This and the inactive colour are only input for the schemes; a change reaches
    /// ToggleSwitchColors when a scheme is generated again.
    /// </summary>
    public Color32 ToggleSwitchActiveColor = new(57, 185, 126);
    public Color32 ToggleSwitchInactiveColor = new(213, 217, 218);

    [Authored]
    GrayscaleColorBlock _grayscaleColors = GrayscaleColorBlock.DefaultColorBlock;

    public Shader? GrayscaleShader;
    /// <summary>
    /// Owned here: made in CreateMaterials, destroyed in DestroyMaterials. Users of
    /// GrayscaleMaterial should not hold on to it past OnDisabled.
    /// </summary>
    Material? _grayscaleMaterial;

    public Color32 PrimaryColor
    {
        get => _primaryColor;
        set => _primaryColor = value;
    }
    public Color32 NeutralColor
    {
        get => _neutralColor;
        set => _neutralColor = value;
    }
    public Color32 DisabledColor
    {
        get => _disabledColor;
        set => _disabledColor = value;
    }
    public Color32 TextColor
    {
        get => _textColor;
        set => _textColor = value;
    }
    public Color32 BackgroundColor
    {
        get => _backgroundColor;
        set => _backgroundColor = value;
    }
    public ControlColours ButtonColors
    {
        get => _buttonColors;
        set => _buttonColors = value;
    }
    public ControlColours ButtonTextColors
    {
        get => _buttonTextColors;
        set => _buttonTextColors = value;
    }
    public ControlColours ToggleButtonColors
    {
        get => _toggleButtonColors;
        set => _toggleButtonColors = value;
    }
    public ControlColours ToggleButtonTextColors
    {
        get => _toggleButtonTextColors;
        set => _toggleButtonTextColors = value;
    }
    public ControlColours ToggleSwitchColors
    {
        get => _toggleSwitchColors;
        set => _toggleSwitchColors = value;
    }
    /// <summary>
    /// The block is a struct, so the getter returns a copy. To change one tone, alter the copy and
    /// assign it back.
    /// </summary>
    public GrayscaleColorBlock GrayscaleColors
    {
        get => _grayscaleColors;
        set => _grayscaleColors = value;
    }
    public Material? GrayscaleMaterial => _grayscaleMaterial;

    protected override void OnEnabled() => CreateMaterials();

    protected override void OnDisabled() => DestroyMaterials();

    void CreateMaterials()
    {
        // Drops the material of an earlier run first; otherwise a second call would overwrite the
        // only reference to it and leak it.
        DestroyMaterials();
        // Without a shader GrayscaleMaterial stays null, which readers must expect.
        if (GrayscaleShader is null)
            return;
        _grayscaleMaterial = new Material(GrayscaleShader) { Name = MaterialNames.Grayscale };
        foreach (
            string keyword in (string[])[ShaderKeywords.UseGrayscaleColoring, ShaderKeywords.UseCanvasUI, ShaderKeywords.UseVertexColors]
        )
            _grayscaleMaterial.SetKeyword(keyword, true);
        // The tones are copied into the material here, so a later change of the block shows once
        // the material is made anew.
        SetColor(_grayscaleMaterial, PropertyNames.GrayscaleBaseColor, _grayscaleColors.BaseColor);
        SetColor(_grayscaleMaterial, PropertyNames.GrayscaleHighlightColor, _grayscaleColors.HighlightColor);
        SetColor(_grayscaleMaterial, PropertyNames.GrayscaleOutlineColor, _grayscaleColors.OutlineColor);
    }

    void DestroyMaterials()
    {
        DestroyNow(_grayscaleMaterial);
        // Cleared so that the property does not hand out a destroyed material.
        _grayscaleMaterial = null;
    }

    public static void SetColor(Material? material, string propertyName, Color color)
    {
        if (material != null && material.Has(propertyName))
            material.SetColor(propertyName, color);
    }
}
