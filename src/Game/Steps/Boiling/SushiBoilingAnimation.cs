namespace Corvel;

/// <summary>Shows the rice pot from the side, in the colours that the child gave it.</summary>
public class SushiBoilingAnimation : BoilingAnimation
{
    [Authored]
    SharedColorRampSelector? _riceColorRampSelector;

    [Authored]
    SharedColorRampSelector? _waterColorRampSelector;

    SushiPot? _pot;

    protected override void OnWake()
    {
        if (Pot is not SushiPot pot)
            return;
        _pot = pot;
        pot.IsPictureShown = false;
        _riceColorRampSelector.Live?.Select(pot.RiceColorRampIndex);
        _waterColorRampSelector.Live?.Select(pot.WaterColorRampIndex);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _pot.Live?.IsPictureShown = true;
    }
}
