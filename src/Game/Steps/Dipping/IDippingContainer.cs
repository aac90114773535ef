namespace Corvel;

/// <summary>A bowl that does something when a thing was dipped into it.</summary>
public interface IDippingContainer
{
    void OnObjectDipped();
}
