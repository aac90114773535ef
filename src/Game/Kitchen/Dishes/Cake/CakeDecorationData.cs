namespace Corvel.QZB.Desserts.Cake;

/// <summary>Where decorations may go on one shape of cake, and what lies around it.</summary>
[Authored]
public class CakeDecorationData
{
    [Authored]
    string _shadow = "";

    [Authored]
    List<Vector2> _points = [];

    /// <summary>As a share of a round cake's.</summary>
    [Authored]
    float _height = 1;

    public void ApplyTo(Cake cake)
    {
        cake.Ground?.SwitchSprite(_shadow);
        cake.DecorationCollider?.SetPath(0, [.. _points]);
        cake.Inside?.LocalScale = new Vector3(1, _height, 1);
    }
}
