namespace Corvel.QZB;

/// <summary>A thing that belongs somewhere else.</summary>
public interface ICarried
{
    bool TryFindWay(out Vector3 from, out Vector3 to);
}

/// <summary>A hand takes a thing and shows, without a word, where it belongs.</summary>
public class CarryingHint : Component
{
    public const string TemplateName = "CarryingHand";
    public const string TemplateFolder = "Hints/";
    const float Duration = 2;
    const float FadeTime = 0.25f;
    const float TakeTime = 0.4f;
    const float ArriveTime = 1.6f;
    const float Depth = -200;

    public CorvelSprite? m_Hand;
    Vector3 _from;
    Vector3 _to;
    float _time;

    public void Show(Vector3 from, Vector3 to)
    {
        _from = from;
        _to = to;
        _time = 0;
        Owner.Active = true;
        Place();
    }

    public void Hide() => Owner.Active = false;

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if ((_time += Time.Delta) >= Duration || Hand.IsBusy)
            Hide();
        else
            Place();
    }

    void Place()
    {
        float share = Numbers.Clamp01((_time - TakeTime) / (ArriveTime - TakeTime));
        Transform.Position = Vector3.Lerp(_from, _to, share * share * (3 - 2 * share)).WithZ(Depth);
        m_Hand.Live?.Alpha = Numbers.Clamp01(MathF.Min(_time, Duration - _time) / FadeTime);
    }
}
