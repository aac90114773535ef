namespace Corvel.QZB;

/// <summary>Shows how cold it is.</summary>
public interface IFreezable
{
    void OnFreezing(float ratio);
}
