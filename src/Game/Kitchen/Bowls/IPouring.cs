namespace Corvel.QZB;

public interface IPouring
{
    void BeginPouring();
    void PausePouring();
    bool IsPouring();
}
