namespace Corvel.QZB;

public class ShapeLayer : LunchboxLayer
{
    public const string ShapesPath = "Prefabs/LunchboxCustomization/LunchboxShapes/";

    public SoundClip? m_ShapeSelectedSFX;

    [NotAuthored]
    public string m_LunchboxName = "";

    [NotAuthored]
    public LunchboxShape? m_LunchboxShape;

    [NotAuthored]
    public FlatPolygon? m_StickerCollider;

    public string LunchboxName => m_LunchboxName;
    public LunchboxShape? LunchboxShape => m_LunchboxShape;
    public FlatPolygon? StickerCollider => m_StickerCollider;

    public void SwitchLunchboxShape(string newShape)
    {
        if (string.IsNullOrEmpty(newShape) || newShape == m_LunchboxName || GenericFunctions.IsRecipe(newShape))
            return;
        AudioManager.Instance?.PlaySFX(m_ShapeSelectedSFX);
        m_LunchboxManagerParent?.ClaimLayers();
        m_LunchboxName = newShape;
        if (m_LunchboxShape is { IsDestroyed: false } old)
        {
            m_LunchboxShape = null;
            old.Owner.MoveUnder(null); // the new one changes place and size of all around it
            Moves.Leave(old.Owner);
        }
        CreateLunchbox();
        m_LunchboxManagerParent?.OnShapeSet(GetShapeMask(), GetStickerMask());
    }

    public void CreateLunchbox()
    {
        if (m_LunchboxName.Length == 0 || m_LunchboxManagerParent is not { } manager)
            return;
        DestroyNow(m_LunchboxShape.Live?.Owner);
        m_LunchboxShape = null;
        m_StickerCollider = null;
        if (LunchboxBuilder.Template(ShapesPath, m_LunchboxName) is not { } template)
        {
            Log.Error($"There is no lunchbox shape '{m_LunchboxName}'");
            return;
        }
        var made = Copy(template, Transform);
        made.Name = m_LunchboxName = template.Name; // one that this version does not know is a plain box
        m_LunchboxShape = made.Get<LunchboxShape>()!;
        m_LunchboxShape.Initialize(manager);
        manager.Transform.Position = m_LunchboxShape.GetShapePosition(true);
        Transform.LocalScale = m_LunchboxShape.GetShapeScale(true);
        m_StickerCollider = m_LunchboxShape.StickerCollider;
        m_LunchboxShape.TransferLayers();
    }

    public Texture? GetShapeMask() => m_LunchboxShape?.QZLunchBoxTextures?.SurfaceMask;

    public Texture? GetStickerMask() => m_LunchboxShape?.QZLunchBoxTextures?.StickerMask;
}
