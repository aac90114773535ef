namespace Corvel.QZB;

/// <summary>A dish that shows how far it is baked.</summary>
public interface IBakingItem
{
    /// <summary>How large it stands in the oven.</summary>
    Vector3 ScaleInOven { get; }
    void Reset();
    void OnBaking(float ratio);
    void OnBaked();
}
