namespace Corvel.QZB;

/// <summary>A hand rubs to and fro where it stands, or where something is still bare. Not every dish knows where that is.</summary>
public class RubbingHint : PulsingHintAnimation
{
    public const string TemplateName = "RubbingHand";
    Func<Vector2?>? _findGap;

    public void ShowWhile(Func<bool> isWanted, Func<Vector2?> findGap)
    {
        _findGap = findGap;
        ShowWhile(isWanted);
    }

    public override void ShowItems()
    {
        if (_findGap != null)
        {
            if (_findGap() is not { } gap)
                return;
            Transform.Position = ((Vector3)gap).WithZ(Transform.Position.Z);
        }
        base.ShowItems();
    }
}
