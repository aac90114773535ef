namespace Corvel.QZB;

/// <summary>A few drops, one by one.</summary>
public class LiquidDropsAnimation : TippingAnimation
{
    protected readonly float MOVE_PIECE_ANIMTIME = 0.5f;
    public Transform? m_DropsContainer;
    public SoundClip[] m_DropsSFX = [];
    public int m_DropNb = 3;
    public float m_DropFrequence = 0.25f;
    public string m_Drops_Prefab_Path = "Prefabs/GameScene/Ingredients/OilDrop";
    protected bool m_IsDropping;
    protected float m_DropTimer;
    protected int m_CurrentDropIndex;
    protected readonly List<SceneObject> m_DropObjects = [];

    protected override void OnWake()
    {
        base.OnWake();
        InitDrops();
    }

    protected virtual void InitDrops()
    {
        if (Assets.ByPath<SceneObject>(m_Drops_Prefab_Path) is not { } template)
            return;
        for (int i = 0; i < m_DropNb; i++)
        {
            var drop = Copy(template, m_DropsContainer == null ? Transform : m_DropsContainer);
            drop.Transform.LocalPosition = default;
            drop.Active = false;
            m_DropObjects.Add(drop);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var drop in m_DropObjects)
            Destroy(drop);
        m_DropObjects.Clear();
    }

    public override void StopAnimation()
    {
        m_IsDropping = false;
        base.StopAnimation();
    }

    protected override void OnAddAnimationStarted()
    {
        base.OnAddAnimationStarted();
        m_IsDropping = true;
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        IsAddingCompleted = true; // no further drop will come
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!m_IsDropping || PauseManager.Instance.IsPaused)
            return;
        while (m_CurrentDropIndex < m_DropObjects.Count && m_DropTimer >= m_DropFrequence)
        {
            m_DropTimer -= m_DropFrequence;
            MoveDrops(
                m_DropObjects[m_CurrentDropIndex++],
                m_Bowl?.BowlContentController?.CurrentBowlContent?.Transform.Position ?? Transform.Position
            );
        }
        m_DropTimer += Time.Delta;
        if (m_CurrentDropIndex < m_DropObjects.Count)
            return;
        m_IsDropping = false;
        UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
    }

    protected virtual void MoveDrops(SceneObject drop, Vector3 targetPosition)
    {
        drop.Active = true;
        drop.Transform.Euler = default;
        Moves.Glide(
            drop,
            targetPosition.WithX(drop.Transform.Position.X),
            default,
            Transform.LocalScale,
            MOVE_PIECE_ANIMTIME,
            MoveAnimEnded
        );
    }

    protected virtual void MoveAnimEnded(SceneObject drop)
    {
        PlayRandom(m_DropsSFX);
        drop.Active = false;
    }
}
