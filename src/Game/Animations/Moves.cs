namespace Corvel.QZB;

/// <summary>The few ways in which things of the kitchen come and land.</summary>
public static class Moves
{
    const float ArriveTime = 0.3f;
    const float ArriveHeight = 70;
    const float ArriveSquash = 0.14f;
    const float SettleTime = 0.16f;
    const float SettleSquash = 0.09f;
    static readonly object s_arriving = new();

    /// <summary>Something is still falling onto its place: no moment for a photograph.</summary>
    public static bool IsAnythingArriving => Tweens.IsTweening(s_arriving);

    /// <summary>Falls a hand's breadth onto the place where it is, and gives way a little.</summary>
    public static void Arrive(SceneObject thing)
    {
        var at = thing.Transform;
        Tweens.Kill(at);
        var (place, size) = (at.LocalPosition, at.LocalScale);
        void Show(float time)
        {
            float fall = MathF.Min(1, 2 * time);
            at.LocalPosition = place + new Vector3(0, ArriveHeight * (1 - fall * fall));
            at.LocalScale = Squashed(size, MathF.Max(0, 2 * time - 1), ArriveSquash);
        }
        Show(0);
        Tweens.Value(0f, 1f, ArriveTime, Show, at).Ease(Ease.Linear).Id(s_arriving);
    }

    /// <summary>What has slid to its place rocks to rest.</summary>
    public static Tween Settle(Transform at, Vector3 size) =>
        Tweens.Value(0f, 1f, SettleTime, t => at.LocalScale = Squashed(size, t, SettleSquash), at).Ease(Ease.Linear);

    /// <summary>Wider and lower, then as it was; the time runs from 0 to 1.</summary>
    static Vector3 Squashed(Vector3 size, float time, float amount)
    {
        float squash = MathF.Sin(time * MathF.PI) * (1 - time) * amount;
        return new Vector3(size.X * (1 + squash), size.Y * (1 - squash), size.Z);
    }
}
