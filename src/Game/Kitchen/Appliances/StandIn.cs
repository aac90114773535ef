namespace Corvel.QZB;

/// <summary>Shows baked food in its tin, until the food itself is lifted out of here.</summary>
public class StandIn : Component
{
    /// <summary>How many times as large as this object the food is; 0 when another part of the tin says where it stands.</summary>
    [Authored]
    float _foodSize;

    public bool IsPlace => _foodSize > 0;

    public void GiveWayTo(Transform food)
    {
        food.Position = Transform.Position;
        food.LocalScale = (Transform.WorldScale * _foodSize).WithZ(1);
    }
}
