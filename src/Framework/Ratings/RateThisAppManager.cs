namespace Corvel.Ratings;

/// <summary>Asks parents for an opinion. On the desktop there is no shop to send them to, so it never asks.</summary>
public static class RateThisAppManager
{
    /// <summary>Whether it asked.</summary>
    public static bool TriggerPopup() => false;
}
