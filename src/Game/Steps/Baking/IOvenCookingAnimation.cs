namespace Corvel;

/// <summary>Shows how far the food in an oven is.</summary>
public interface IOvenCookingAnimation
{
    void Cook(float ratio);
    void Burn();
    void ResetCooking();
}
