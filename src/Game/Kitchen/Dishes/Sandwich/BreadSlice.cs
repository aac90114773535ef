using System.Globalization;

namespace Corvel.QZB;

/// <summary>A slice in four pieces of one kind of bread, with the masks of its cuts.</summary>
public class BreadSlice : Component
{
    public const string BOTTOM_BREAD_SUFFIX = "Bottom";
    public const string RIGHT_BREAD_SUFFIX = "Right";
    public const string TOP_BREAD_SUFFIX = "Top";
    public const string LEFT_BREAD_SUFFIX = "Left";
    public const string BREAD_ASSET_PATH = "SpriteCollections/Ingredients/Bread/";
    public const string LEFT_OVERLAY = "left";
    public const string RIGHT_OVERLAY = "right";
    public const string DefaultBreadKey = "Default";
    internal const string ClipWidth = "Corvel Studios/Clip Width";
    internal const string ClipHeight = "Corvel Studios/Clip Height";
    const string WorldMask = "Corvel Studios/World Space Mask";
    const float Near = -0.001f;

    public static readonly Dictionary<string, Vector3[]> BREAD_OVERLAY_POSITIONS = new()
    {
        [DefaultBreadKey] = [new(0, 0, -0.01f), new(0, 0, -0.01f), new(0, 0, -0.01f), new(0, 0, Near)],
        ["BrownBread"] = [new(5.5f, 23, Near), new(1.5f, 20, Near), new(-113, -52, Near), new(118.5f, 92, Near)],
        ["CashewBread"] = [new(4, 23.5f, Near), new(0.7f, 21, Near), new(-114, -51, Near), new(115.8f, 93.4f, Near)],
        ["CheeseBread"] = [new(1.5f, 24.7f, Near), new(-1.4f, 19.8f, Near), new(-114.8f, -50.4f, Near), new(114.9f, 92.3f, Near)],
        ["MultigrainBread"] = [new(5, 23, Near), new(1.1f, 19, Near), new(-112.6f, -53.3f, Near), new(117.2f, 90.7f, Near)],
        ["NutBread"] = [new(6, 23, Near), new(3.3f, 21, Near), new(-113.1f, -51.3f, Near), new(118.2f, 92.4f, Near)],
        ["OliveBread"] = [new(4.5f, 24, Near), new(2, 21, Near), new(-114.8f, -51.9f, Near), new(116.8f, 92.7f, Near)],
        ["PumpkinBread"] = [new(5.5f, 23, Near), new(1, 20.5f, Near), new(-113, -51.2f, Near), new(117, 92, Near)],
        ["SunflowerBread"] = [new(4.5f, 23.5f, Near), new(1, 20.5f, Near), new(-112, -51, Near), new(115.7f, 93, Near)],
        ["SwirlBread"] = [new(5, 21.9f, Near), new(0.5f, 19.4f, Near), new(-114.5f, -52.8f, Near), new(116.7f, 90.5f, Near)],
        ["WhiteBread"] = [new(5.6f, 23, Near), new(2.1f, 19.4f, Near), new(-111.9f, -51.5f, Near), new(117.2f, 91.5f, Near)],
    };

    [Authored]
    string m_BreadType = "";

    public CorvelSprite? m_BottomPiece;
    public CorvelSprite? m_LeftPiece;
    public CorvelSprite? m_RightPiece;
    public CorvelSprite? m_TopPiece;
    public CorvelSprite[] m_Masks = [];
    public CorvelSprite? m_OverlayLeft;
    public CorvelSprite? m_OverlayRight;

    /// <summary>What a bite will show.</summary>
    [Authored("_crumb")]
    public CorvelSprite? Crumb { get; private set; }

    public CorvelSprite? Bottom => m_BottomPiece;
    public CorvelSprite? Left => m_LeftPiece;
    public CorvelSprite? Right => m_RightPiece;
    public CorvelSprite? Top => m_TopPiece;
    public Renderer? OverlayLeft => m_OverlayLeft.Live?.Get<Renderer>();
    public Renderer? OverlayRight => m_OverlayRight.Live?.Get<Renderer>();

    internal static SceneObject? LoadMasks(string bread) => Assets.ByPath<SceneObject>($"{BREAD_ASSET_PATH}{bread}Masks/{bread}MasksData");

    internal static string MaskName(string bread, int number) => string.Create(CultureInfo.InvariantCulture, $"{bread}Mask000{number}");

    internal static void SetShader(CorvelSprite? sprite, string name)
    {
        if (sprite?.Get<Renderer>()?.OwnMaterial is { } material && Shaders.ByName(name) is { } shader)
            material.Shader = shader;
    }

    /// <summary>A slice from the tray is of one kind for good.</summary>
    protected override void OnWake()
    {
        if (m_BreadType.Length == 0)
            return;
        SetBreadType(m_BreadType);
        ToggleCutMaskVisibility(false, 3, 4);
        if (LoadMasks(m_BreadType)?.Get<CorvelSpriteAtlasData>() is not { } cuts)
            return;
        m_OverlayRight?.SwitchCollectionAndSprite(cuts, MaskName(m_BreadType, 1));
        m_OverlayLeft?.SwitchCollectionAndSprite(cuts, MaskName(m_BreadType, 2));
        SetOverlayPositions(1, m_OverlayRight?.Transform);
        SetOverlayPositions(2, m_OverlayLeft?.Transform);
    }

    public virtual void SetBreadType(string breadType)
    {
        if (
            Assets.ByPath<SceneObject>($"{BREAD_ASSET_PATH}{breadType}/{breadType}Data") is not { } pieces
            || LoadMasks(breadType) is not { } masks
        )
            return;
        if (pieces.Get<CorvelSpriteAtlasData>() is { } atlas)
        {
            m_BreadType = breadType;
            m_TopPiece?.SwitchCollectionAndSprite(atlas, breadType + TOP_BREAD_SUFFIX);
            m_BottomPiece?.SwitchCollectionAndSprite(atlas, breadType + BOTTOM_BREAD_SUFFIX);
            m_LeftPiece?.SwitchCollectionAndSprite(atlas, breadType + LEFT_BREAD_SUFFIX);
            m_RightPiece?.SwitchCollectionAndSprite(atlas, breadType + RIGHT_BREAD_SUFFIX);
        }
        if (masks.Get<CorvelSpriteAtlasData>() is not { } cuts)
            return;
        for (int n = 1; n <= m_Masks.Length; n++)
        {
            var mask = m_Masks[n - 1];
            string name = MaskName(breadType, n);
            if (GenericFunctions.SpriteExistsInAtlasData(cuts, name))
            {
                mask.SwitchCollectionAndSprite(cuts, name);
                SetShader(mask, WorldMask);
            }
            else
                mask.SwitchCollection(null);
            SetMaskPosition(n, mask.Transform);
        }
    }

    public void SetMaskPosition(int maskID, Transform? mask)
    {
        if (m_BreadType.Length == 0 || mask is null)
            return;
        var places = BREAD_OVERLAY_POSITIONS.GetValueOrDefault(m_BreadType) ?? BREAD_OVERLAY_POSITIONS[DefaultBreadKey];
        if (maskID >= 1 && maskID <= places.Length)
            mask.LocalPosition = places[maskID - 1];
    }

    public SceneObject? GetBreadMask(int maskNumber) =>
        maskNumber >= 1 && maskNumber <= m_Masks.Length ? m_Masks[maskNumber - 1].Owner : null;

    public void ToggleCutMaskVisibility(bool visible, params int[] maskNumbers)
    {
        foreach (int number in maskNumbers)
            GetBreadMask(number)?.Active = visible;
    }

    public void ToggleOverlayMaskVisibility(bool visible, string overlay)
    {
        if (m_OverlayLeft == null || m_OverlayRight == null)
            return;
        if (overlay != RIGHT_OVERLAY)
            m_OverlayLeft.Owner.Active = visible;
        if (overlay != LEFT_OVERLAY)
            m_OverlayRight.Owner.Active = visible;
    }

    public void SetShadersForMasksAndOverlays()
    {
        SetShader(m_OverlayLeft, ClipWidth);
        SetShader(m_OverlayRight, ClipHeight);
    }

    public void SetOverlayPositions(int referenceMaskID, Transform? overlay)
    {
        if (m_BreadType.Length == 0 || overlay is null || GetBreadMask(referenceMaskID) is not { } mask)
            return;
        overlay.Position = mask.Transform.Position.WithZ(overlay.Position.Z);
    }
}
