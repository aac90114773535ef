namespace Corvel.QZB;

/// <summary>Shows where the ice cream belongs.</summary>
public class MilkshakeBlenderTransferController : BowlTransferController
{
    public HintAnimation? AddIceCreamHint;
}
