namespace Corvel.QZB;

/// <summary>First only its plate shows, then the cake to ice, then the sprinkles on it.</summary>
public class Cupcake : Dessert, IRemembersState
{
    public enum eState
    {
        EMPTY_PLATE,
        ICING,
        SPRINKLES,
    }

    public const string CUPS_ASSET_PATH = "SpriteCollections/Dessert/Cupcake/MuffinCups/";
    public const string BACK = "Back";
    public const string FRONT = "Front";

    public RevealingCanvas? m_Icing;
    public SprinklesCanvas? m_Sprinkles;
    public SceneObject? m_CupcakeSprites;
    public CorvelSprite? m_CupsFront;
    public CorvelSprite? m_CupsBack;
    eState m_CurrentState;

    /// <summary>A child who goes back finds the dish as it was.</summary>
    public object State
    {
        get => m_CurrentState;
        set => SetState((eState)value);
    }

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    public override void Reset()
    {
        base.Reset();
        SetState(eState.EMPTY_PLATE);
    }

    static void Show(Component? part, bool visible) => part.Live?.Owner.Active = visible;

    public void SetState(eState state)
    {
        m_CurrentState = state;
        m_Icing.Live?.IsEnabled = state == eState.ICING; // else sprinkles would be rubbed in with more icing
        Show(m_Icing, state != eState.EMPTY_PLATE);
        Show(m_Sprinkles, state == eState.SPRINKLES);
        m_CupcakeSprites.Live?.Active = state != eState.EMPTY_PLATE;
    }

    public override void UpdateState(int stateIndex)
    {
        if (!HasState(stateIndex, (int)eState.SPRINKLES))
            return;
        base.UpdateState(stateIndex);
        if (m_CurrentState != eState.SPRINKLES)
            SetState(m_CurrentState + 1);
        if (m_CurrentState == eState.ICING && m_CupcakeSprites is { IsDestroyed: false, ActiveInScene: true } cake)
            Moves.Arrive(cake);
    }

    /// <summary>Takes the batter's colour and the paper cup from the muffin tray.</summary>
    public override void Copy()
    {
        base.Copy();
        if (MadeFrom is not MuffinPlate { MuffinCupPrefix: { Length: > 0 } cup })
            return;
        if (Assets.ByPath<SceneObject>($"{CUPS_ASSET_PATH}{cup}/{cup}Data")?.Get<CorvelSpriteAtlasData>() is not { } atlas)
            return;
        m_CupsBack?.SwitchCollectionAndSprite(atlas, cup + BACK);
        m_CupsFront?.SwitchCollectionAndSprite(atlas, cup + FRONT);
    }
}
