/*
 * Offers a choice of tools and hands the chosen name to the flow. OnViewLoaded takes the tool
 * names and voice lists from the parameters, and a button is loaded, observed and placed for each
 * name. A tap comes back through OnNotify, which closes the menu with the tool's name as a
 * parameter. The voice lines wait until the view has opened.
 */
namespace Corvel.QZB;

/// <summary>Over a step: which tool shall it be?</summary>
public class ApplianceMenu : View, IApplianceMenu
{
    public enum eScreenRatio
    {
        iPhone_16_9,
        iPhone_3_2,
        iPad_4_3,
    }

    public const string APPLIANCE_LIST_KEY = "ApplianceList";
    public const string APPLIANCE_VO_LIST_KEY = "ApplianceVOList";
    public const string SELECTED_APPLIANCE_KEY = "SelectedAppliance";
    public const string APPLIANCE_BUTTON_PREFAB_NAME = "ApplianceButton";
    public const string APPLIANCE_BUTTON_PREFAB_NAME_ENHANCED_EXTENSION = "Enhanced";
    public const string EXIT_KEY = "CLOSE";
    public const float PERCENTAGE_TO_PLAY_PROMO_VO = 1;

    public Vector3 m_OffSet;
    public Vector3 m_ApplianceButtonOffset;
    public float m_OffsetBetweenIcons = 200;
    public float m_ButtonScale = 1;
    public string m_ApplianceButtonPrefabName = APPLIANCE_BUTTON_PREFAB_NAME;

    [Authored]
    SceneObject? _board;
    protected List<List<BakingVOController.sVOInfo>> m_PromoVOs = [];

    public Vector3 OffSet
    {
        get => m_OffSet;
        set => m_OffSet = value;
    }
    /// <summary>
    /// The bounds lie at or just under the true ratios: 1920 by 1080 gives 1.778 and passes 1.775,
    /// 960 by 640 gives 1.5, and 1024 by 768 gives 1.33 and falls to the last case. Wider screens
    /// count as 16 by 9.
    /// </summary>
    public static eScreenRatio ScreenRatio =>
        ((float)Window.Width / Window.Height) switch
        {
            >= 1.775f => eScreenRatio.iPhone_16_9,
            >= 1.5f => eScreenRatio.iPhone_3_2,
            _ => eScreenRatio.iPad_4_3,
        };

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        // A missing list is logged only; the menu still opens, but with no button to tap.
        if (parameters?.GetValueOrDefault(APPLIANCE_LIST_KEY) is List<string> appliances)
            InitApplianceMenu(appliances);
        else
            Log.Error("No Appliance List specified", Owner);
        if (parameters?.GetValueOrDefault(APPLIANCE_VO_LIST_KEY) is List<List<BakingVOController.sVOInfo>> voices)
            m_PromoVOs = voices;
        BakingPausePanelController.Present?.Hide();
    }

    protected virtual void InitApplianceMenu(List<string> appliances)
    {
        // With fewer than two tools there is nothing to choose, so no button is made.
        if (appliances.Count >= 2)
            LoadApplianceButtons(appliances);
        else
            Log.Error("Appliance Menu shouldnt be loaded if the number of appliances is under 2", Owner);
    }

    protected virtual void LoadApplianceButtons(List<string> appliances)
    {
        for (int i = 0; i < appliances.Count; i++)
        {
            // The first tool uses the plain prefab and each later one the enhanced,
            // "ApplianceButtonEnhanced" by default, so the order of the list matters. A prefab
            // that does not load is skipped, but its place in the row stays empty.
            if (
                RecipeAssetsLoader.LoadAssetItem<ApplianceButton>(
                    m_ApplianceButtonPrefabName + (i == 0 ? "" : APPLIANCE_BUTTON_PREFAB_NAME_ENHANCED_EXTENSION)
                )
                is not { } button
            )
                continue;
            button.Transform.LocalScale = new Vector3(m_ButtonScale, m_ButtonScale, m_ButtonScale);
            // Without this the button's taps would not reach OnNotify.
            button.RegisterObserver(this);
            button.Init(appliances[i]);
            OnApplianceButtonLoaded(button, i, appliances.Count);
        }
    }

    protected virtual void OnApplianceButtonLoaded(ApplianceButton button, int index, int count)
    {
        button.Owner.MoveUnder(_board ?? Owner, keepWorld: false);
        // Centres the row on the offsets: with 200 between icons, three buttons stand at -200, 0
        // and 200, and two at -100 and 100.
        button.Transform.LocalPosition =
            m_ApplianceButtonOffset + m_OffSet + new Vector3(m_OffsetBetweenIcons * (index - (count - 1) / 2f), 0);
    }

    public override void StartOpeningSequence()
    {
        if (_board != null)
            Moves.Appear(_board);
        base.StartOpeningSequence();
    }

    /// <summary>The tool comes at once, while the board still leaves.</summary>
    public override void StartClosingSequence()
    {
        if (_board != null)
        {
            // Hung under the flow manager, the board can finish its move after this view has gone.
            _board.MoveUnder(FlowManager.Instance.Owner);
            Moves.Leave(_board, isHeard: false);
        }
        base.StartClosingSequence();
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        PlayPromoVOs();
    }

    protected virtual void PlayPromoVOs()
    {
        // Each list draws for itself, so several may speak; at 1, each of them does.
        foreach (var voices in m_PromoVOs)
            if (Random.Value <= PERCENTAGE_TO_PLAY_PROMO_VO)
                BakingVOController.Instance.PlayRandomVO(voices);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Other notices from a button, such as a press or a release, choose nothing.
        if (subject is ApplianceButton button && argument is ButtonComponentState.ButtonFire)
            OnValidApplianceButtonClicked(button);
    }

    protected virtual void OnValidApplianceButtonClicked(ApplianceButton button)
    {
        BakingVOController.Instance.ForgetInstructions();
        // Whoever handles the action finds the tool under SELECTED_APPLIANCE_KEY.
        FlowManager.Instance.TriggerAction(EXIT_KEY, new() { [SELECTED_APPLIANCE_KEY] = button.m_ApplianceName });
    }
}
