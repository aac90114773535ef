namespace Corvel.QZB;

/// <summary>A box as others carry it. It takes the look, the lid and the sizes of its shape.</summary>
public class SmallLunchbox : Component
{
    const float HalfOfHandle = 7;

    [Authored]
    QZLunchbox? _pictures;

    [Authored]
    CorvelSprite? _back;

    [Authored]
    CorvelSprite? _front;

    /// <summary>What its drawings are called after the shape.</summary>
    [Authored]
    string _drawing = "";

    bool IsInHand => _pictures!.m_MaskType == QZLunchbox.eMaskType.schoolRoom;

    public void Become(LunchboxShape shape)
    {
        if (_pictures is not { SurfaceTexture: { } surface } || shape.QZLunchBoxTextures is not { SurfaceMask: { } mask } large)
            return;
        Owner.Name = shape.Name;
        _back?.SwitchSprite(shape.Name + _drawing);
        _front?.SwitchSprite(shape.Name + _drawing + "Front");
        if (_back?.SpriteMesh is { Bounds: var seen })
        {
            surface.Transform.Parent!.LocalPosition = new Vector3(0, -seen.Min.Y);
            _pictures.HandleAnchor?.LocalPosition = new Vector3(0, seen.Max.Y - HalfOfHandle);
        }
        var maskSize = new Vector2(mask.Width, mask.Height);
        var size = SizeOf(shape, large, maskSize);
        _pictures.m_lunchboxTransform?.LocalScale = IsInHand ? Vector3.One * shape.SizeInHand : new Vector3(size.X, size.Y, 1);
        var lid = new Vector2(0, shape.StickerOnTapPosition?.LocalPosition.Y ?? 0) * size;
        var lidSize = (Vector2)large.SurfaceTexture!.Transform.LocalScale * size;
        Lay(surface, lid, lidSize);
        Lay(_pictures.SurfaceTextureStickers, lid, lidSize);
        Lay(_pictures.GlitterTexture, lid, maskSize * size);
        _pictures.TakeMasks(large);
    }

    Vector2 SizeOf(LunchboxShape shape, QZLunchbox large, Vector2 maskSize)
    {
        int place = (int)_pictures!.m_MaskType;
        if (place >= large.m_SurfaceMaskScales.Length)
            return Vector2.One * shape.SizeOnShelf;
        var size = large.m_SurfaceMaskScales[place] / maskSize;
        return IsInHand ? size * shape.SizeInHand : size;
    }

    static void Lay(Renderer? picture, Vector2 at, Vector2 size)
    {
        if (picture == null)
            return;
        var place = picture.Transform;
        place.LocalPosition = new Vector3(at.X, at.Y, place.LocalPosition.Z);
        place.LocalScale = new Vector3(size.X, size.Y, 1);
    }
}
