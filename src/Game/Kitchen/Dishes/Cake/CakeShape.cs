namespace Corvel.QZB.Desserts.Cake;

/// <summary>Names the moulds, and with them all drawings of a cake.</summary>
public enum CakeShape
{
    Circle,
    Square,
    Bow,
    Yuzette,
    HeartValentine,
    BunnyEaster,
    BatHalloween,
    TreeChristmas,
}
