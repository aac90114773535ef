namespace Corvel.Configurations;

/// <summary>Takes a configuration.</summary>
public interface IConfigurable<T>
{
    T? Configuration { set; }
}
