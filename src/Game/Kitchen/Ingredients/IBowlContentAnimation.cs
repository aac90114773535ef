namespace Corvel;

/// <summary>A bowl whose content moves while something is poured in.</summary>
public interface IBowlContentAnimation
{
    void Initialize(float duration);
    void UpdateContent();
}
