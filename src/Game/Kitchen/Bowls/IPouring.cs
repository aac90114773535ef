namespace Corvel.QZB;

/// <summary>What pours as long as the device is tilted or the button is pressed.</summary>
public interface IPouring
{
    void BeginPouring();
    void PausePouring();
    bool IsPouring();
}
