namespace Corvel.Ratings;

/// <summary>How the question with the two faces was answered so far.</summary>
public sealed class RateThisAppTracking
{
    public int CloseButtonPopupCount { get; set; }
    public int HappyFacePopupCount { get; set; }
    public int NeutralFacePopupCount { get; set; }
}
