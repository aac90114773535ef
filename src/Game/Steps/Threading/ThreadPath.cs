namespace Corvel.Gameplay.Beading;

public enum ThreadAlignment
{
    LeftOrTop,
    Middle,
    RightOrBottom,
}

/// <summary>The way of one thread: where its pieces gather, how far they may go, and how near a finger has to be.</summary>
public class ThreadPath : Component
{
    public CorvelSprite? Sprite;
    public FlatCollider? SafeZone;
    public CubicBezierCurve? Bezier;
    public CubicBezierCurve? DecorationRailBezier;
    public Transform? DecorationAnchor;
    public ThreadAlignment Alignment = ThreadAlignment.Middle;
    public float MaxRatio = 1;
    public float MinRatio;
    public float ThreadableObjectSpeedModifier = 1;
    public new string Id = "";

    protected override void OnDestroyed()
    {
        Bezier = null;
        SafeZone = null;
        Sprite = null;
    }

    public virtual void BuildBezier() => Bezier.Live?.BuildBezier();

    public virtual bool IsInSafeZone(Vector2 position) => SafeZone != null && SafeZone.Contains((Vector3)position);

    /// <summary>The strand is drawn in another way, with the same picture.</summary>
    public virtual void SetMaterial(string materialPath)
    {
        if (Sprite?.MeshRenderer is not { } strand || materialPath.Length == 0 || Assets.ByPath<Material>(materialPath) is not { } material)
            return;
        var picture = strand.SharedMaterial?.MainTexture;
        strand.SharedMaterial = material;
        strand.OwnMaterial?.MainTexture = picture;
    }
}
