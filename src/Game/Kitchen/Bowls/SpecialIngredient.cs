namespace Corvel.QZB;

public class SpecialIngredientInfo
{
    public Vector3 m_InitialLocalScale;
    public Vector3 InitialLocalScale => m_InitialLocalScale;
}

/// <summary>A piece that lies in a bowl and shrinks away while it is stirred in.</summary>
public class SpecialIngredient : MixtureLayer, IMixingHandler, IMixedIngredient
{
    const float Apart = 0.02f;

    protected float m_MixedRatio;
    protected bool m_IsLiquidAdded;
    protected readonly Dictionary<SceneObject, SpecialIngredientInfo> m_SpecialIngredientVisual = [];
    public bool m_TransferBowls;

    public virtual float MixedRatio
    {
        get => m_MixedRatio;
        set => m_MixedRatio = value;
    }
    public bool IsLiquidAdded => m_IsLiquidAdded;
    public bool CanTransferBowls => m_TransferBowls;

    /// <summary>A lump that the spoon has yet to melt.</summary>
    public virtual bool IsStillToMelt => false;

    /// <summary>All that lies there of it, without the shadows below.</summary>
    public List<CorvelSprite> Pieces =>
        GetAllInChildren<CorvelSprite>(true).FindAll(static picture => picture.Owner.Parent?.Get<CorvelSprite>() is null);

    /// <summary>Other than its drawing's, once it is cooked.</summary>
    public Color Colour
    {
        get => Pieces is [var piece, ..] ? piece.Color.WithAlpha(1) : Color.White;
        set
        {
            foreach (var picture in GetAllInChildren<CorvelSprite>(true))
                picture.Color = value.WithAlpha(picture.Color.A);
        }
    }

    public virtual void Initialize() { }

    public virtual void OnDropped() { }

    public virtual void OnLiquidAdded() => m_IsLiquidAdded = true;

    public virtual void OnRemove() { }

    public new virtual void Reset()
    {
        m_MixedRatio = 0;
        m_IsLiquidAdded = false;
        OnMixed(0);
    }

    public virtual void OnMixed(float ratio)
    {
        m_MixedRatio = MathF.Max(ratio, m_MixedRatio);
        foreach (var (visual, info) in m_SpecialIngredientVisual)
            if (visual != null)
                visual.Transform.LocalScale = new Vector3(
                    info.InitialLocalScale.X * (1 - m_MixedRatio),
                    info.InitialLocalScale.Y * (1 - m_MixedRatio),
                    visual.Transform.LocalScale.Z
                );
    }

    /// <summary>It fell in from before the bowl; now it lies there, behind the spoon.</summary>
    protected void TakeIn(SceneObject part, int behindIt)
    {
        part.MoveUnder(Owner);
        part.Transform.LocalPosition = part.Transform.LocalPosition.WithZ(-Apart * behindIt);
    }

    public virtual void AddIngredientVisual(SceneObject? visual)
    {
        if (visual == null)
            return;
        TakeIn(visual, m_SpecialIngredientVisual.Count);
        visual.Active = true;
        m_SpecialIngredientVisual.Add(visual, new SpecialIngredientInfo { m_InitialLocalScale = visual.Transform.LocalScale });
    }
}
