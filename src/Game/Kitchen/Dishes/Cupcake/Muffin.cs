namespace Corvel.QZB;

/// <summary>Rises in its paper cup and browns from above.</summary>
public class Muffin : Dessert, IBakingItem
{
    const float RawHeight = 0.72f;

    [Authored]
    Transform? _cake;

    [Authored]
    CorvelSprite? _crust;

    [Authored("_scaleInOven")]
    public Vector3 ScaleInOven { get; private set; } = Vector3.One;

    protected override void OnWake() => OnBaking(0);

    public override void Reset()
    {
        base.Reset();
        OnBaking(0);
    }

    public void OnBaking(float ratio)
    {
        _cake.Live?.LocalScale = new Vector3(1, Numbers.Lerp(RawHeight, 1, ratio), 1);
        _crust.Live?.Alpha = ratio;
    }

    public void OnBaked() => OnBaking(1);
}
