namespace Corvel.QZB;

/// <summary>Jumps in, and lets everybody go on while it still fades.</summary>
public class QuickCheckmark : Checkmark
{
    const float JumpTime = 0.18f;
    const float TellTime = 0.6f;
    const float LeaveTime = 0.3f;
    float _time;
    bool _isLeft;

    public override void Show(OnCheckMarkDisappeared? onCheckMarkDisappeared)
    {
        base.Show(onCheckMarkDisappeared);
        _time = 0;
        _isLeft = false;
        Transform.LocalScale = default;
        Moves.Spark(Transform.Position.WithZ(1));
    }

    /// <summary>Goes when it has faded.</summary>
    public override void Leave() => _isLeft = true;

    protected override void OnFrame()
    {
        if (!m_IsShowing || PauseManager.Instance.IsPaused)
            return;
        _time += Time.Delta;
        Transform.LocalScale = Vector3.One * Ease.OutBack.At(Numbers.Clamp01(_time / JumpTime));
        SetAlpha(1 - Numbers.Clamp01((_time - TellTime) / LeaveTime));
        if (_time >= TellTime)
            Tell();
        if (_time < TellTime + LeaveTime)
            return;
        m_IsShowing = false;
        if (_isLeft)
            Destroy(Owner);
    }
}
