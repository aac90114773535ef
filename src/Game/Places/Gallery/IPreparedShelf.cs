namespace Corvel.QZB;

/// <summary>A state of the gallery that has its first picture ready before the curtain opens.</summary>
public interface IPreparedShelf
{
    void Prepare();
}
