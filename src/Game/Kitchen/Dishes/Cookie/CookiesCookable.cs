/*
 * Shows cookies baking by fading between three versions of each one. AddCookieToAnchor puts the
 * cookie itself on an anchor as the baked version, with a raw and a burnt copy, and files each
 * material in the list of its stage. The Show overrides then change nothing but the alpha of those
 * lists. Clear empties anchors and lists together, so that no list keeps the material of a
 * destroyed cookie.
 */
using Corvel.QZB.Cookables;
using Corvel.QZB.Utilities;

namespace Corvel;

/// <summary>Three cookies on their sheet, each as dough, baked and burnt.</summary>
public class CookiesCookable : BurningCookable
{
    const string RawVisual = "RawCookieVisual";
    const string BurntVisual = "BurntCookieVisual";
    /// <summary>
    /// Keeps the copies apart in depth: the raw one lies at z 0.01 and the burnt one at -0.01 from
    /// the anchor.
    /// </summary>
    const float LayerDepth = 0.01f;

    public Transform? CookieAnchor1;
    public Transform? CookieAnchor2;
    public Transform? CookieAnchor3;

    [Authored]
    Transform? _cookieTransform;

    [Authored]
    StringToColorMap? _bakedColorMap;

    [Authored]
    StringToColorMap? _burntColorMap;

    readonly List<Material> _rawMaterials = [];
    readonly List<Material> _burntMaterials = [];
    readonly List<Material> _cookedMaterials = [];
    /// <summary>
    /// Read once on wake; ResetSprites puts the transform back here, which also happens after each
    /// added cookie.
    /// </summary>
    Vector3 _initialPosition;

    protected override void OnWake()
    {
        base.OnWake();
        if (_cookieTransform != null)
            _initialPosition = _cookieTransform.LocalPosition;
    }

    /// <summary>The dough keeps its colour; how it bakes and burns follows from its food colouring.</summary>
    public void AddCookieToAnchor(Transform cookie, Transform anchor, string foodColoring)
    {
        // Copied while the cookie still has the colour of the dough, for the baked colour goes
        // onto the cookie itself further down. The null leaves the raw copy as it is.
        Keep(CopyOf(cookie, anchor, RawVisual, LayerDepth), _rawMaterials, null);
        var burnt = CopyOf(cookie, anchor, BurntVisual, -LayerDepth);
        cookie.Owner.MoveUnder(anchor.Owner, keepWorld: false);
        Keep(cookie.Owner, _cookedMaterials, ColorIn(_bakedColorMap, foodColoring));
        Keep(burnt, _burntMaterials, ColorIn(_burntColorMap, foodColoring));
        ResetSprites();
    }

    /// <summary>Takes the cookies off, so that others can be baked.</summary>
    public void Clear()
    {
        // Takes everything under the anchors, copies included. ToArray makes a list of its own, so
        // that destroying a child cannot disturb the loop.
        foreach (var place in (Transform?[])[CookieAnchor1, CookieAnchor2, CookieAnchor3])
        foreach (var cookie in place?.Owner.Children.ToArray() ?? [])
            Destroy(cookie);
        foreach (var materials in (List<Material>[])[_rawMaterials, _cookedMaterials, _burntMaterials])
            materials.Clear();
    }

    /// <summary>
    /// Without a map this gives the default colour and not null, so Keep still recolours the
    /// material.
    /// </summary>
    static Color ColorIn(StringToColorMap? map, string key) => map?.Get(key) ?? default;

    static SceneObject CopyOf(Transform cookie, Transform anchor, string name, float depth)
    {
        var copy = Copy(cookie.Owner, anchor);
        copy.Name = name;
        copy.Transform.LocalPosition = new Vector3(0, 0, depth);
        return copy;
    }

    static void Keep(SceneObject cookie, List<Material> materials, Color? color)
    {
        // An object without a material is in no list, and so takes no part in the fading.
        if (cookie.Get<Renderer>()?.OwnMaterial is not { } material)
            return;
        if (color is { } wanted)
            material.Color = wanted;
        materials.Add(material);
    }

    static void SetMaterialListAlpha(List<Material> materials, float alpha)
    {
        foreach (var material in materials)
            material.Color = material.Color.WithAlpha(alpha);
    }

    protected override void Show(float raw, float cooked, float burnt)
    {
        SetMaterialListAlpha(_rawMaterials, raw);
        SetMaterialListAlpha(_cookedMaterials, cooked);
        SetMaterialListAlpha(_burntMaterials, burnt);
    }

    /// <summary>
    /// An alpha above 1 is cut down, so 1.3 shows as 1.
    /// </summary>
    protected override void ShowCooked(float alpha) => SetMaterialListAlpha(_cookedMaterials, MathF.Min(1, alpha));

    protected override void ShowBurnt(float alpha) => SetMaterialListAlpha(_burntMaterials, alpha);

    protected override void ResetSprites()
    {
        base.ResetSprites();
        _cookieTransform.Live?.LocalPosition = _initialPosition;
    }
}
