namespace Corvel.QZB;

/// <summary>A thing for playtests: those to be shown there are hidden in the game, and the other way round.</summary>
public class PlaytestOnly : Component
{
    public enum eVisibleState
    {
        HIDE,
        SHOW,
    }

    public eVisibleState m_PlaytestVisibleState = eVisibleState.SHOW;

    [Authored]
    bool m_IsPlaytestActive = true;

    public bool IsPlaytestActive
    {
        get => m_IsPlaytestActive;
        set
        {
            m_IsPlaytestActive = value;
            Reset();
        }
    }

    protected override void OnStart() => Reset();

    void Reset()
    {
        if (m_PlaytestVisibleState == eVisibleState.SHOW)
            Hide();
        else
            Show();
    }

    void Hide() => Owner.Active = false;

    void Show() => Owner.Active = true;
}
