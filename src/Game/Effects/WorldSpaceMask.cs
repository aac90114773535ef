namespace Corvel.QZB;

/// <summary>Draws an object only where a picture that lies in the world lets it: what decorates a surface must not spill over its edge.</summary>
public class WorldSpaceMask : Component
{
    const string MaskShader = "Corvel Studios/World Space Mask";
    static readonly int MaskTexture = Shaders.Property("_MaskTex");
    static readonly int MaskCenter = Shaders.Property("_MaskCenter");
    static readonly int MaskRotation = Shaders.Property("_MaskRotationMatrix");
    static readonly int MaskSize = Shaders.Property("_MaskSize");
    static readonly int MaskAlpha = Shaders.Property("_MaskAlpha");
    static readonly int MaskSharpness = Shaders.Property("_MaskSharpness");
    static readonly int MaskRim = Shaders.Property("_MaskRim");

    /// <summary>Any alpha above 0 counts as 1.</summary>
    public bool m_UseBinaryAlpha;
    public Transform? m_MaskAnchor;
    public Texture? m_MaskTexture;

    [Authored]
    bool m_IsActive = true;

    /// <summary>Above 1 for pictures that lie on each other in pieces: where a soft edge meets the next piece, the picture below shines through.</summary>
    [Authored]
    float _sharpness = 1;

    /// <summary>How much the mask's picture covers, in world units. 0: as much as it does at the anchor, which may grow.</summary>
    public Vector2 m_RawMaskTextureSize;
    Shader? m_PreviousShader;

    Material? Material => Get<Renderer>()?.OwnMaterial;

    public bool IsActive
    {
        get => m_IsActive;
        set
        {
            m_IsActive = value;
            if (value)
                Apply();
            else if (m_PreviousShader is not null)
                RevertShader();
        }
    }

    protected override void OnWake()
    {
        m_PreviousShader = Material?.Shader;
        if (m_IsActive)
            Apply();
    }

    protected override void OnLateFrame() => UpdateMask();

    protected override void OnDestroyed()
    {
        m_MaskAnchor = null;
        m_MaskTexture = null;
    }

    void Apply()
    {
        ApplyShader();
        Material?.SetFloat(MaskSharpness, _sharpness);
        if (m_MaskTexture != null)
            Material?.SetTexture(MaskTexture, m_MaskTexture);
    }

    public void SetMask(Transform? maskAnchor, Texture? maskTexture, Vector2 rawMaskTextureSize = default)
    {
        m_MaskAnchor = maskAnchor;
        m_MaskTexture = maskTexture;
        m_RawMaskTextureSize = rawMaskTextureSize;
        Material?.SetTexture(MaskTexture, maskTexture);
        UpdateMask();
    }

    public void SetAlpha(float alpha) => Material?.SetFloat(MaskAlpha, m_UseBinaryAlpha && alpha > 0 ? 1 : alpha);

    /// <summary>A line where the mask ends to the left and right; its width is a share of the mask, 0 is none.</summary>
    public void SetRim(Color color, float width) => Material?.SetVector(MaskRim, new Vector4(color.R, color.G, color.B, width));

    public void ApplyShader()
    {
        if (Material is { } material && Shaders.ByName(MaskShader) is { } shader)
            material.Shader = shader;
    }

    public void RevertShader()
    {
        if (Material is { } material && m_PreviousShader is { } shader)
            material.Shader = shader;
    }

    public void UpdateMask()
    {
        if (m_MaskAnchor == null || m_MaskTexture == null || Material is not { } material)
            return;
        var (at, turn, scale) = (m_MaskAnchor.Position, m_MaskAnchor.Rotation, GetWorldScale(Transform));
        if (scale.X < 0 != scale.Y < 0)
            turn.Z = -turn.Z; // a mirrored object turns its mask the other way
        material.SetVector(MaskCenter, new Vector4(at.X, at.Y, at.Z, 0));
        material.SetMatrix(MaskRotation, Matrix.Rotate(turn));
        var size = m_RawMaskTextureSize;
        if (size == default)
        {
            var anchor = GetWorldScale(m_MaskAnchor);
            size = new(m_MaskTexture.Width * anchor.X, m_MaskTexture.Height * anchor.Y);
        }
        material.SetVector(MaskSize, new Vector4(size.X, size.Y, 0, 0));
    }

    public static Vector3 GetWorldScale(Transform? objectTransform) => BakingUtils.GetWorldScale(objectTransform);
}
