/// <summary>Cuts a picture out by a mask that has its own place in the world.</summary>
public class WorldSpaceMaskApplianceIcons : Component
{
    static readonly int s_texture = Shaders.Property("_MaskTex");
    static readonly int s_center = Shaders.Property("_MaskCenter");
    static readonly int s_turn = Shaders.Property("_MaskRotationMatrix");
    static readonly int s_size = Shaders.Property("_MaskSize");

    public Transform? m_MaskAnchor;
    public Texture? m_MaskTexture;
    Material? _material;

    protected override void OnWake() => SetMask(m_MaskAnchor, m_MaskTexture);

    protected override void OnDestroyed()
    {
        m_MaskAnchor = null;
        m_MaskTexture = null;
    }

    /// <summary>Whether the picture has a material that can be masked.</summary>
    public static bool Mask(CorvelSprite? sprite, Shader shader, Transform anchor, Texture? texture)
    {
        if (sprite?.Get<Renderer>()?.OwnMaterial is not { } material)
            return false;
        material.Shader = shader;
        (sprite.Get<WorldSpaceMaskApplianceIcons>() ?? sprite.Owner.Add<WorldSpaceMaskApplianceIcons>()).SetMask(anchor, texture);
        return true;
    }

    public void SetMask(Transform? anchor, Texture? texture)
    {
        m_MaskAnchor = anchor;
        if (Get<Renderer>()?.OwnMaterial is not { } material)
            return;
        _material = material;
        m_MaskTexture = texture;
        material.SetTexture(s_texture, texture);
    }

    protected override void OnLateFrame()
    {
        if (_material is null || m_MaskAnchor == null || m_MaskTexture is not { } picture)
            return;
        var scale = BakingUtils.GetWorldScale(m_MaskAnchor); // a picture that is made smaller keeps its whole window
        var (at, turn) = (m_MaskAnchor.Position, m_MaskAnchor.Rotation);
        if (scale.X < 0 != scale.Y < 0)
            turn = turn with { Z = -turn.Z }; // in a mirror everything turns the other way
        _material.SetVector(s_center, new Vector4(at.X, at.Y, at.Z, 0));
        _material.SetMatrix(s_turn, Matrix.Rotate(turn));
        _material.SetVector(s_size, new Vector4(scale.X * picture.Width, scale.Y * picture.Height));
    }
}
