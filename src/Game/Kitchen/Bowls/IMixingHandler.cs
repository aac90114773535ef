namespace Corvel;

/// <summary>A thing in a bowl that is told how much of it is stirred in by now.</summary>
public interface IMixingHandler
{
    float MixedRatio { get; }
    void OnMixed(float ratio);
    void Reset();
}
