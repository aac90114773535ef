/*
 * Gives a cookie its look by putting textures and a colour on the materials of its renderers.
 * OnWake has to fetch those materials first, because the setters pass over a missing one without a
 * word. InitializeCookie then fills them for a shape, a mix-in and a colour, TakeMixIns lines the
 * pattern up with the dough, and Serve brings out the decoration. The dough calls ShowMixIns as
 * well, so dough and cookie take their pattern from the same textures.
 */
namespace Corvel.QZB.Desserts.Cookie;

/// <summary>One cookie: the drawings of its shape in the colour of the dough, what was mixed in, and room for icing and sprinkles.</summary>
public class CookieVisual : Component
{
    /// <summary>
    /// Each value is an index into s_shaderProperties, so both must keep the same order.
    /// </summary>
    public enum CookieTexture
    {
        Shape,
        Thickness,
        TopDetails,
        Outline,
        MixIns,
        Sprinkles,
        Icing,
        IcingHint,
    }

    const string Layers = "Textures/CookieLayers/";
    /// <summary>
    /// One property for each CookieTexture, in its order: MixIns is 4 and gives _MixInsTex. Shape
    /// and IcingHint share _MainTex without a clash, as they are set on different materials.
    /// </summary>
    static readonly int[] s_shaderProperties =
    [
        .. new[] { "_MainTex", "_ThickTex", "_DetailsTex", "_OutlineTex", "_MixInsTex", "_MaskTex", "_SrcTex", "_MainTex" }.Select(
            Shaders.Property
        ),
    ];
    /// <summary>
    /// Has to stand below s_shaderProperties, because static fields are initialised in the order
    /// they are written.
    /// </summary>
    static readonly int s_mixIns = s_shaderProperties[(int)CookieTexture.MixIns];
    /// <summary>
    /// How the file names begin for each shape. A new shape gets its own name unless it is listed
    /// here.
    /// </summary>
    static readonly Dictionary<Cookie.CookieShape, string> s_cookieFilePathTable = Enum.GetValues<Cookie.CookieShape>()
        .ToDictionary(
            static s => s,
            static s =>
                s switch
                {
                    Cookie.CookieShape.Yuzette => "QZ",
                    Cookie.CookieShape.YuzetteFace => "QZHead",
                    Cookie.CookieShape.YuzetteBow => "Bow",
                    _ => s.ToString(),
                }
        );

    [Authored]
    Renderer? _renderer;

    [Authored]
    Renderer? _icingRenderer;

    [Authored]
    Renderer? _icingAutofillRenderer;

    [Authored]
    Renderer? _icingHintRenderer;

    [Authored]
    Renderer? _sprinklesRenderer;

    [Authored]
    Renderer? _sprinklesHintRenderer;

    [Authored]
    SceneObject? _decoration;

    Material? _material;
    Material? _icingMaterial;
    Material? _icingAutofillMaterial;
    Material? _icingHintMaterial;
    Material? _sprinklesMaterial;
    Material? _sprinklesHintMaterial;

    /// <summary>Shows where it may lie.</summary>
    public string PlaceSprite { get; private set; } = "";
    public Material? Material => _material;
    public Color Color
    {
        get => _material?.Color ?? Color.White;
        set => _material?.Color = value;
    }

    /// <summary>Which part of the pattern of mixed-in pieces it has: scale and offset.</summary>
    public Vector4 MixInsPlace
    {
        get => _material?.GetVector(s_mixIns) ?? default;
        set => _material?.SetVector(s_mixIns, value);
    }

    protected override void OnWake()
    {
        // An authored renderer goes before one found on the object, and it must be settled before
        // its material is read below.
        _renderer ??= Get<Renderer>();
        (_material, _icingMaterial, _icingAutofillMaterial) = (
            _renderer?.OwnMaterial,
            _icingRenderer?.OwnMaterial,
            _icingAutofillRenderer?.OwnMaterial
        );
        (_icingHintMaterial, _sprinklesMaterial, _sprinklesHintMaterial) = (
            _icingHintRenderer?.OwnMaterial,
            _sprinklesRenderer?.OwnMaterial,
            _sprinklesHintRenderer?.OwnMaterial
        );
    }

    /// <summary>None when nothing was mixed in.</summary>
    internal static void ShowMixIns(Material? material, string mixinType) =>
        Set(material, CookieTexture.MixIns, mixinType.Length == 0 ? null : Assets.ByPath<Texture>($"{Layers}Mixins/{mixinType}_Pattern"));

    /// <summary>
    /// A null texture is passed on and not skipped; that is how ShowMixIns takes an earlier pattern
    /// away.
    /// </summary>
    static void Set(Material? material, CookieTexture what, Texture? texture) =>
        material?.SetTexture(s_shaderProperties[(int)what], texture);

    public void InitializeCookie(Cookie.CookieShape shape, string mixinType, Color color)
    {
        PlaceSprite = $"Cookie{shape}Place";
        // The folder has the name of the shape, the files the name from the table: Yuzette leads
        // to Yuzette/QZ_Cookie_Outline, Heart to Heart/Heart_Cookie_Outline.
        string drawing = $"{Layers}{shape}/{s_cookieFilePathTable[shape]}";
        Texture? Drawing(string part) => Assets.ByPath<Texture>(drawing + part);
        Set(_material, CookieTexture.Outline, Drawing("_Cookie_Outline"));
        Set(_material, CookieTexture.Thickness, Drawing("_Thickness_Detail"));
        Set(_material, CookieTexture.TopDetails, Drawing("_Detail"));
        Set(_material, CookieTexture.Shape, Drawing("_Cookie_Mask"));
        // One mask serves icing, autofill, sprinkles and both hints, so they all keep to the same
        // area of the cookie.
        var icing = Drawing("_Icing_Mask");
        Set(_sprinklesMaterial, CookieTexture.Sprinkles, icing);
        Set(_sprinklesHintMaterial, CookieTexture.Sprinkles, icing);
        Set(_icingMaterial, CookieTexture.Icing, icing);
        Set(_icingAutofillMaterial, CookieTexture.Icing, icing);
        Set(_icingHintMaterial, CookieTexture.IcingHint, icing);
        ShowMixIns(_material, mixinType);
        Color = color;
    }

    /// <summary>The pieces that lie where it is cut out of the dough are its own from then on.</summary>
    public void TakeMixIns(Renderer dough)
    {
        if (_renderer == null || dough.SharedMaterial is not { } pattern)
            return;
        // Bounds are read as they are now, so the cookie must already lie over the dough. Cut
        // calls Lift before this, which puts it under the cutter.
        var (here, all) = (_renderer.Bounds, dough.Bounds);
        var whole = pattern.GetVector(s_mixIns);
        // Scale shrinks by the share of the dough that the cookie covers, and the offset moves by
        // the old scale times its distance from the dough's lower edge. With a dough 8 wide from
        // 0, a cookie 2 wide from 4, scale 1 and offset 0, the new scale is 2 / 8 = 0.25 and the
        // offset 4 / 8 = 0.5.
        MixInsPlace = new Vector4(
            whole.X * here.Size.X / all.Size.X,
            whole.Y * here.Size.Y / all.Size.Y,
            whole.Z + whole.X * (here.Min.X - all.Min.X) / all.Size.X,
            whole.W + whole.Y * (here.Min.Y - all.Min.Y) / all.Size.Y
        );
    }

    /// <summary>Baked, however little the oven has shown of it, and ready to be decorated. Sprinkles wait for their turn.</summary>
    public void Serve()
    {
        // The alpha of this material is what CookiesCookable fades while baking, so it can be
        // below 1 here.
        Color = Color.WithAlpha(1);
        if (_decoration == null)
            return;
        _decoration.Active = true;
        foreach (var canvas in _decoration.GetAllInChildren<Gameplay.Drawing.TouchableCanvas>(true))
            canvas.IsEnabled = false;
    }
}
