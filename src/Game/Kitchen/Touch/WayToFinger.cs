namespace Corvel.QZB;

/// <summary>What is touched far from the point by which it is held does not leap under the finger: it glides there within a blink.</summary>
sealed class WayToFinger
{
    const float Seconds = 0.1f;
    Tween? _tween;

    /// <summary>From the finger to the thing.</summary>
    public Vector3 Left { get; private set; }

    public void Begin(Vector3 left, Component owner, Action follow)
    {
        End();
        Left = left;
        _tween = Tweens
            .Value(
                left,
                Vector3.Zero,
                Seconds,
                now =>
                {
                    Left = now;
                    follow();
                },
                owner
            )
            .Ease(Ease.OutQuad);
    }

    public void End()
    {
        _tween?.Kill();
        Left = default;
    }
}
