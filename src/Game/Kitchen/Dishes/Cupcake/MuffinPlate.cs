namespace Corvel.QZB;

/// <summary>The muffin tray: from above while it is filled, from the side in the oven.</summary>
public class MuffinPlate : Bowl, IRemembersState
{
    public enum eState
    {
        EMPTY_PLATE,
        CUP,
        OVEN,
    }

    public const string BACK = "Back";
    public const string FRONT = "Front";

    public SceneObject? m_SideView;
    public SceneObject? m_TopView;
    public List<CorvelSprite> m_SideViewCupsFront = [];
    public List<CorvelSprite> m_SideViewCupsBack = [];
    string m_MuffinCupPrefix = "";
    eState m_CurrentState;
    bool m_FoodColorAdded;

    public string MuffinCupPrefix => m_MuffinCupPrefix;

    /// <summary>A child who goes back finds the tray as it was.</summary>
    public object State
    {
        get => m_CurrentState;
        set => Show((eState)value);
    }

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    public override void Reset()
    {
        base.Reset();
        m_FoodColorAdded = false;
        SetState(eState.EMPTY_PLATE);
    }

    protected virtual void SetState(eState state)
    {
        Show(state);
        if (state == eState.CUP)
            SubContainerIndex++;
    }

    void Show(eState state)
    {
        m_CurrentState = state;
        m_SideView.Live?.Active = state == eState.OVEN;
        m_TopView.Live?.Active = state != eState.OVEN;
    }

    public override void UpdateState(int stateIndex)
    {
        if (!HasState(stateIndex, (int)eState.OVEN))
            return;
        base.UpdateState(stateIndex);
        if (m_CurrentState != eState.OVEN)
            SetState(m_CurrentState + 1);
    }

    /// <summary>Every cup in the side view gets the design that was put into the holes.</summary>
    public void UpdateCups(string cupId)
    {
        m_MuffinCupPrefix = cupId;
        foreach (var front in m_SideViewCupsFront)
            front.SwitchSprite(cupId + FRONT);
        foreach (var back in m_SideViewCupsBack)
            back.SwitchSprite(cupId + BACK);
    }

    /// <summary>Batter brings its colour once, however many portions it comes in; only what is taken back may follow.</summary>
    public override void AddFoodColoring(string ingredientName, float quantity)
    {
        if (m_FoodColorAdded && quantity >= 0)
            return;
        m_FoodColorAdded = quantity >= 0;
        base.AddFoodColoring(ingredientName, quantity);
    }

    public override void ClearFoodColoring()
    {
        m_FoodColorAdded = false;
        base.ClearFoodColoring();
    }
}
