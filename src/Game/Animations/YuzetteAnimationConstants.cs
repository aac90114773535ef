/*
 * Gives Yuzette's clips constant names for callers to share; the values mix capitals, spaces and
 * underscores, so copy them exactly and do not derive one from the name of its constant.
 */
namespace Corvel.QZB;

/// <summary>Yuzette's clips.</summary>
public static class YuzetteAnimationConstants
{
    public const string CAFETERIA_WALK_IN = "WalkIn";
    public const string CAFETERIA_AT_SHELF = "AtShelf";
    public const string CAFETERIA_WAITING_FOR_CHOICE = "idle_zoom";
    public const string PAYOFF_AT_GIFT = "AtGift";
    public const string CAFETERIA_GO_LUNCHBOX = "GrabLunchAndGo";
    public const string SCHOOLYARD_BUS = "bus";
    public const string SCHOOLYARD_BELL_RING = "ring";
    public const string SCHOOLYARD_ENTER_SCHOOL = "QZenterSchool";
    public const string SCHOOLYARD_SIT_WITH_LUNCHBOX = "sit on bench with lunchbox";
}
