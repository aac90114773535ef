/*
 * Tints the sprites of a tray item with the palette that its ItemID leads to. PaletteNameOf
 * reduces the ID to a colour name, ApplyColor copies the palette found under it into the colour
 * fields, and Tint writes these into a sprite's material. If no palette matches, the fields keep
 * their present values, at first the authored ones, and are applied all the same. ShowOn tints a
 * foreign sprite from the same fields, so ApplyColor has to run before it.
 */
namespace Corvel.QZB;

/// <summary>Shows the colour that its name says: "Blue", "BlueGlitter" and "FoodColoringBlue" are the same blue.</summary>
public class ColorScrollDataItem : IcingScrollDataItem
{
    public enum eNailPolishType
    {
        MATTE,
        GLITTER,
        HEART,
    }

    const string Glitter = "Glitter";
    const string FoodColoring = "FoodColoring";
    static readonly int s_highlight = Shaders.Property("_HighlightColor");
    static readonly int s_base = Shaders.Property("_BaseColor");
    static readonly int s_outline = Shaders.Property("_OutlineColor");

    public CorvelSprite[] m_SpritesToTint = [];
    public string m_ColorShader = "Corvel Studios/GiftBoxColouring";
    public bool m_ApplyColorOnStart = true;

    [Authored]
    eNailPolishType m_NailPolishType;

    [Authored]
    Color m_MainColor = Color.White;

    [Authored]
    Color m_ShaderHighlightColor = Color.White;

    [Authored]
    Color m_ShaderBaseColor = new(0.5f, 0.5f, 0.5f);

    [Authored]
    Color m_ShaderOutlineColor = Color.Black;

    bool m_IsDataInitialized;

    public eNailPolishType NailPolishType => m_NailPolishType;
    public Color MainColor => m_MainColor;
    public Color ShaderHighlightColor => m_ShaderHighlightColor;
    public Color ShaderBaseColor => m_ShaderBaseColor;
    public Color ShaderOutlineColor => m_ShaderOutlineColor;
    public bool IsDataInitialized => m_IsDataInitialized;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_ApplyColorOnStart)
            ApplyColor("");
    }

    public override void HandOverTo(SceneObject? copy)
    {
        // From here on the sprites of the copy are tinted; one without a twin there stays in the
        // array.
        m_SpritesToTint = Array.ConvertAll(m_SpritesToTint, sprite => Twin(sprite, copy) ?? sprite);
        base.HandOverTo(copy);
    }

    public static string PaletteNameOf(string itemId)
    {
        // "BlueGlitter" is cut at 4 and leaves "Blue".
        if (itemId.IndexOf(Glitter, StringComparison.Ordinal) is >= 0 and var end)
            itemId = itemId[..end];
        // The word is expected at the front, as the first 12 characters are dropped:
        // "FoodColoringBlue" gives "Blue".
        return itemId.Contains(FoodColoring, StringComparison.Ordinal) ? itemId[FoodColoring.Length..] : itemId;
    }

    public virtual void ApplyColor(string color)
    {
        // The lookup goes by ItemID, which is why OnStart can pass an empty string.
        if (GameConstants.GAME_COLORS.TryGetValue(PaletteNameOf(ItemID), out var palette))
        {
            m_MainColor = palette.m_ColourBase;
            m_ShaderHighlightColor = palette.m_ColourHighlight;
            m_ShaderBaseColor = palette.m_ColourBase;
            m_ShaderOutlineColor = palette.m_ColourOutline;
            m_InlineColor = m_OutlineColor = palette.m_ColourBase;
        }
        if (ToBeDisplayed != null)
            foreach (var sprite in m_SpritesToTint)
                if (sprite != null)
                    Tint(sprite);
        // Set even if no palette was found: it says that this method ran, not that the colours
        // came from a palette.
        m_IsDataInitialized = true;
    }

    /// <summary>Another picture looks like this thing.</summary>
    public void ShowOn(CorvelSprite picture)
    {
        // Only the first sprite lends its picture. If there is none, or it is destroyed, the other
        // picture keeps its own and is merely tinted.
        if (m_SpritesToTint is [{ IsDestroyed: false } own, ..])
            picture.CurrentSprite = own.CurrentSprite;
        Tint(picture);
    }

    void Tint(CorvelSprite sprite)
    {
        if (sprite.Get<Renderer>()?.OwnMaterial is not { } material)
            return;
        if (Shaders.ByName(m_ColorShader) is { } shader)
            material.Shader = shader;
        // Tested after the shader was set. A material without this property gets the base colour
        // as its one plain colour.
        if (!material.Has(s_base))
        {
            material.Color = m_ShaderBaseColor;
            return;
        }
        material.SetColor(s_highlight, m_ShaderHighlightColor);
        material.SetColor(s_base, m_ShaderBaseColor);
        material.SetColor(s_outline, m_ShaderOutlineColor);
    }
}
