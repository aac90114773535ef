namespace QZB;

/// <summary>With a mouse there is no second finger: while it is held, the arrow keys size and turn it.</summary>
public class CustomTransformableController : TransformableController
{
    const float DegreesPerSecond = 30;

    static int Way(Key more, Key less) => (Inputs.Key(more).IsDown ? 1 : 0) - (Inputs.Key(less).IsDown ? 1 : 0);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (TouchComponent is not { TouchHandler.ClaimedTouches.Count: > 0 })
            return;
        if (Way(Key.Up, Key.Down) is not 0 and var growth)
            SetTransformableScale(CurrentScaleRatio + growth * Time.Delta);
        if (Way(Key.Left, Key.Right) is not 0 and var turn)
            Transform.LocalEuler = Transform.LocalEuler with { Z = Transform.LocalEuler.Z + turn * DegreesPerSecond * Time.Delta };
    }
}
