namespace Corvel;

/// <summary>Has the colour of the soup.</summary>
public class SoupBoilingAnimation : BoilingAnimation
{
    protected override void OnStart()
    {
        if (Pot is not { } pot)
            return;
        var soup = pot.GetAverageTint();
        foreach (var own in Materials)
            own.Color = soup.WithAlpha(own.Color.A);
    }
}
